import { inject, Injectable } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';

import { Texts } from '../../../services/texts';
import { Estanteria, Inventario, Pasillo } from '../inventario';

/** Asks which shelf of an inventory is to be counted. */
@Injectable({ providedIn: 'root' })
export class ShelfChoice {
  private readonly sheets = inject(ActionSheetController);
  private readonly texts = inject(Texts);

  /** Nothing when they think better of it. */
  async ask({ pasillos_estanterias }: Inventario): Promise<Estanteria | undefined> {
    const aisles = Object.values(pasillos_estanterias ?? {}).filter(({ estanterias }) => estanterias?.length);
    const aisle = await this.choose('Seleccione el pasillo', aisles, aisleText);
    return aisle && this.choose('Seleccione una estanteria', aisle.estanterias ?? [], shelfText);
  }

  private async choose<T>(
    header: string,
    options: readonly T[],
    text: (option: T) => string,
  ): Promise<T | undefined> {
    const sheet = await this.sheets.create({
      header,
      backdropDismiss: false, // the second tap on what asked would land there
      buttons: [
        ...options.map((option) => ({ text: text(option), data: option })),
        { text: this.texts.get('CANCEL'), role: 'cancel' },
      ],
    });
    await sheet.present();
    return (await sheet.onDidDismiss<T | undefined>()).data;
  }
}

const aisleText = ({ nombre, estanterias }: Pasillo): string =>
  `${nombre} (${estanterias?.length ?? 0} estanterías)`;
const shelfText = ({ nombre, codigo }: Estanteria): string => `${nombre} (${codigo})`;
