/*
 * Takes a line from scale to order: it finds the line by its key, settles on a scale, opens the
 * weighing dialog and writes the result back through PickedOrder. Each step may end the run
 * without a change: no such line, no scale, or a dialog left without any label. How the weight and
 * pieces are merged into the line is left to withWeighing.
 */
import { inject, Injectable } from '@angular/core';

import { formatQuantity } from '../../../domain/formats';
import { chooseProductionScale } from '../../../modal/select-balanza/choose-scale';
import { PesajeAutonomoPage } from '../../../modal/weighing/pesaje-autonomo.page';
import { Balanza } from '../../../models/centro';
import { BalanzasService, WEIGH_ONLY } from '../../../services/equipment/balanzas.service';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { countedIn, nameOf } from '../order/line-rules';
import { PickedOrder } from '../order/picked-order';
import { PedidoCentralLinea } from '../pedido-venta';
import { withWeighing } from './weighed-line';

/** Weighs on a scale what is sold by weight. */
@Injectable({ providedIn: 'root' })
export class Weighing {
  private readonly balanzas = inject(BalanzasService);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly picked = inject(PickedOrder);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** By its key. */
  async pesarArticulo(key: string): Promise<void> {
    const line = this.picked.line(key);
    // For a key without a line nobody is asked for a scale.
    const balanza = line && (await this.selectBalanza());
    if (!balanza) return;
    const weighing = await this.overlays.open(PesajeAutonomoPage, { about: this.about(line), balanza });
    if (!weighing?.cant_etiquetas) return;
    // The number of labels counts as the pieces weighed. The change starts from the line handed in
    // here, not from the one read before the dialogs opened.
    this.picked.change(key, (line) => withWeighing(line, weighing.peso_total, weighing.cant_etiquetas));
  }

  /** With how much of it is to be picked. */
  private about(line: PedidoCentralLinea): string {
    // The unit is the one that withWeighing will count in, so the text and the result speak of the
    // same amount.
    const { datos_articulo, cajasPedidasServidas, unidPedidasServidas } = line;
    const wanted =
      countedIn(line) === 'cajasValidadas'
        ? `${formatQuantity(cajasPedidasServidas)} ${this.texts.get('BOXES')}`
        : `${formatQuantity(unidPedidasServidas)} ${this.helper.getUnidadMedidaBase(datos_articulo?.umb ?? '')}`;
    return `${nameOf(line)} · ${wanted}`;
  }

  private async selectBalanza(): Promise<Balanza | undefined> {
    // A single scale is taken without asking, two or more are offered for choice, and none gives a
    // message and undefined, which ends pesarArticulo.
    const [only, ...others] = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY).balanzas_validas ?? [];
    if (!only) this.helper.displayToast('NO_SCALES');
    return only && others.length
      ? chooseProductionScale(this.overlays, this.settings, [only, ...others])
      : only;
  }
}
