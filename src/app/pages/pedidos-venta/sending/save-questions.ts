import { inject, Injectable } from '@angular/core';

import { SETTING } from '../../../models/settings';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { isComplete, titleOf } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { LineReadCodesLotModalPage } from '../pack/line-read-codes-lot.modal';
import { isPackBegun } from '../pack/served';
import { PedidosVentaService } from '../pedidos-venta.service';
import { Individuals } from '../picking/individuals';
import { Picking } from '../picking/picking';
import { printerTexts } from './delivery-printers';
import { isDelivered, linesToSave, SaveOptions } from './order-to-save';
import { PackagesInputPage } from './packages-input.page';

/** More of them would push the buttons of a question out of sight. */
const MOST_NAMED = 5;

/** What is asked before the picked order is sent. A question that is left without an answer sends nothing. */
@Injectable()
export class SaveQuestions {
  private readonly individuals = inject(Individuals);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly picked = inject(PickedOrder);
  private readonly picking = inject(Picking);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** Nothing when it isn't to be saved. Fails when it can't be. */
  async ask(): Promise<SaveOptions | undefined> {
    for (const line of this.individuals.lines().filter(isPackBegun)) {
      await this.overlays.open(LineReadCodesLotModalPage, { line: lineKey(line) }); // to be accepted there
    }
    const lines = this.individuals.lines();
    linesToSave(lines); // or people would answer for nothing
    const isFinal = this.individuals.willAllBeComplete();
    const areComplete = lines.every(isComplete);
    const isWanted = await this.askAboutMissing(areComplete, isFinal);
    if (isWanted === undefined) return undefined;
    const others = this.picking.isInParts ? await this.learnOthers() : [];
    const arePackagesAsked = Number(this.settings.value(SETTING.ETIQUETA_REPARTO_PICKING)) !== 0;
    if (arePackagesAsked && (isFinal || !areComplete)) {
      if (!(await this.askForPackages(isWanted))) return undefined;
    }
    return isWanted ? this.askForDeliveryNote(isFinal, others) : undefined;
  }

  /** Whether it is to be saved although something is missing. */
  private async askAboutMissing(areComplete: boolean, isFinal: boolean): Promise<boolean | undefined> {
    // The last of several people may be complete where somebody else's goods were saved with a shortage.
    if (areComplete && (!isFinal || this.picked.lines().every(isComplete))) return true;
    const isForOne = !areComplete && !!this.individuals.chosen();
    const message = isForOne ? 'NOT_ALL_INDIVIDUO_VALIDATED' : 'NOT_ALL_ORDER_VALIDATED';
    return this.overlays.decide({ message, yes: 'VALIDATE_ORDER', no: 'CANCEL', readsOn: true });
  }

  /**
   * Who picks another part of it may have said by now how many packages that makes, and what the driver has to know.
   * Gives what is missing there. Who can't know that doesn't send it yet: their packages would be overwritten.
   */
  private async learnOthers(): Promise<string[]> {
    const read = () => this.pedidos.abrir(this.picking.address);
    const latest = await this.overlays.loading('A:LOADING_ORDER', read);
    this.picked.learnDelivery(latest);
    const own = new Set(this.picked.lines().map(lineKey));
    return latest.lineas.filter((line) => !own.has(lineKey(line)) && !isComplete(line)).map(titleOf);
  }

  /** False when it was left without an answer. */
  private async askForPackages(isLeaving: boolean): Promise<boolean> {
    const { num_bultos, observReparto } = this.picked.order() ?? {};
    const packages = await this.overlays.open(PackagesInputPage, {
      quantity: num_bultos,
      observaciones: observReparto ?? '',
      isLeaving,
    });
    if (packages) this.picked.setDelivery(packages.bultos, packages.observ_reparto);
    return !!packages;
  }

  /** `missing`: what others still pick would leave without being on the delivery note. */
  private async askForDeliveryNote(
    desbloquea: boolean,
    missing: readonly string[],
  ): Promise<SaveOptions | undefined> {
    const picking_venta_generar_albaran = this.settings.value(SETTING.EN_PICKING_VENTA_GENERAR_ALBARAN);
    const now = { desbloquea, picking_venta_generar_albaran };
    if (!isDelivered(now)) return { desbloquea };
    const later = { desbloquea, picking_venta_generar_albaran: '0' };
    if (!desbloquea) return later;
    const printers = String(picking_venta_generar_albaran) === '2' ? this.printers() : undefined;
    const noPrinter = this.texts.get('A:NO_PRINTER_REPARTO_DEFINED');
    const message = [
      this.texts.get('A:SELL_PICKING_AND_END_VALIDATING'),
      ...(printers ? printerTexts(printers, this.settings.value(SETTING.PRINTERS), noPrinter) : []),
    ];
    const isNow = await this.overlays.decide({
      message: message.join('\n\n'),
      yes: 'ENDED_VALIDATION_PICKING',
      no: 'SAVE_AND_CONTINUE_LATER',
      readsOn: true,
    });
    if (!isNow) return isNow === false ? later : undefined;
    if (missing.length && !(await this.askAboutOthers(missing))) return undefined;
    return { ...now, ...printers };
  }

  private askAboutOthers(missing: readonly string[]): Promise<boolean> {
    const some = missing.length > MOST_NAMED ? [...missing.slice(0, MOST_NAMED), '…'] : missing;
    const message = [this.texts.get('NOT_ALL_ORDER_VALIDATED'), '', ...some].join('\n');
    return this.overlays.confirm({ message, yes: 'VALIDATE_ORDER', readsOn: true });
  }

  private printers() {
    return {
      printer_reparto: this.settings.value(SETTING.PRINTER_REPARTO) || '0',
      printer_label_reparto: this.settings.value(SETTING.PRINTER_LABEL_REPARTO) || '0',
    };
  }
}
