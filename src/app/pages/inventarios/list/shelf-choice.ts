/*
 * Narrows an inventory down to one shelf in two questions, first the aisle and then a shelf of it.
 * The second depends on the first answer, and giving up at either ends with undefined.
 */
import { inject, Injectable } from '@angular/core';

import { ChoiceSheet } from '../../../services/screen/choice-sheet';
import { Estanteria, Inventario, Pasillo } from '../inventario';

/** Asks which shelf of an inventory is to be counted. */
@Injectable({ providedIn: 'root' })
export class ShelfChoice {
  private readonly sheet = inject(ChoiceSheet);

  /** Nothing when they think better of it. */
  async ask({ pasillos_estanterias }: Inventario): Promise<Estanteria | undefined> {
    // An aisle without shelves would lead to an empty second question, so it isn't offered. An
    // inventory without aisles gives an empty list here.
    const aisles = Object.values(pasillos_estanterias ?? {}).filter(({ estanterias }) => estanterias?.length);
    const aisle = await this.sheet.ask('Seleccione el pasillo', aisles, aisleText);
    // Without an aisle the second sheet never opens, and undefined is passed on.
    return aisle && this.sheet.ask('Seleccione una estanteria', aisle.estanterias ?? [], shelfText);
  }
}

const aisleText = ({ nombre, estanterias }: Pasillo): string =>
  `${nombre} (${estanterias?.length ?? 0} estanterías)`;
const shelfText = ({ nombre, codigo }: Estanteria): string => `${nombre} (${codigo})`;
