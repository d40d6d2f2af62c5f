import { Directive, inject, input, linkedSignal } from '@angular/core';

import { chooseProductionScale } from '../../../../modal/select-balanza/choose-scale';
import { Balanza } from '../../../../models/centro';
import { Dialog, InputsOf } from '../../../../services/screen/dialog';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { PesarArticuloBalanzaPage } from '../../weigh/pesar-articulo-balanza/pesar-articulo-balanza.page';

/** What the dialogs of sealed pieces have in common: a seal is read once, and its piece may be weighed. */
@Directive()
export abstract class PrecintosModal<Result = never> extends Dialog<Result> {
  protected readonly helper = inject(HelperService);
  protected readonly overlays = inject(Overlays);
  protected readonly settings = inject(SettingsService);

  /** Each piece is weighed here. */
  readonly permitir_pesar_con_precinto = input(false);
  readonly selected_balanza = input<Balanza | undefined>();
  readonly balanzas_solo_peso = input<Balanza[]>([]);

  protected readonly balanza = linkedSignal(() => this.selected_balanza());

  private readonly onTheirWay = new Set<string>();

  /** Looks for the piece of a seal, unless it is listed or being looked for already. `find` tells whether it is there. */
  protected async readSeal(seal: string, isListed: boolean, find: () => Promise<boolean>): Promise<void> {
    if (isListed || this.onTheirWay.has(seal)) {
      return this.helper.displayToast('Ya se ha leído el mismo precinto anteriormente');
    }
    this.onTheirWay.add(seal);
    try {
      if (await this.overlays.loading('Buscando código del precinto...', find)) return;
    } finally {
      this.onTheirWay.delete(seal);
    }
    this.helper.displayToast(`No se ha encontrado ningún artículo con el precinto leído  (${seal})`);
  }

  /** Weighs one piece and gives its kilograms; 0 when it wasn't weighed. */
  protected async weigh(piece: Omit<InputsOf<PesarArticuloBalanzaPage>, 'balanza'>): Promise<number> {
    const balanza = this.balanza() || (await this.selectBalanza());
    if (!balanza) return 0;
    const answer = await this.overlays.open(PesarArticuloBalanzaPage, { balanza, ...piece });
    return Math.max(0, answer?.peso ?? 0);
  }

  private async selectBalanza(): Promise<Balanza | undefined> {
    const scales = this.balanzas_solo_peso();
    const balanza = await chooseProductionScale(this.overlays, this.settings, scales);
    if (balanza) this.balanza.set(balanza);
    return balanza;
  }
}
