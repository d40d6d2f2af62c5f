import { inject, Injectable } from '@angular/core';

import { SETTING } from '../../../models/settings';
import { ApiError } from '../../../services/api-error';
import { DONE, HelperService } from '../../../services/helper.service';
import { Overlays } from '../../../services/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { CodeReadings } from '../codes/code-readings';
import { LineReadCodesLotModalPage } from '../pack/line-read-codes-lot.modal';
import { isPackBegun } from '../pack/served';
import { PedidoCentralLinea } from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { isComplete } from '../picked/line-rules';
import { lineKey } from '../picked/order-lines';
import { PickedOrder } from '../picked/picked-order';
import { Individuals } from '../picking/individuals';
import { Picking } from '../picking/picking';
import { DeliveryPrinters, printerTexts } from './delivery-printers';
import { checkAndSetLinesToSend, isDeliveryNoteAsked, orderToSave, SaveOptions } from './order-to-save';
import { PackagesInputPage } from './packages-input/packages-input.page';
import { PickingSaves, Saved } from './picking-saves';

/** What is asked before the picked order is sent, and what follows then. */
@Injectable()
export class OrderEnd {
  private readonly helper = inject(HelperService);
  private readonly individuals = inject(Individuals);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly picked = inject(PickedOrder);
  private readonly picking = inject(Picking);
  private readonly readings = inject(CodeReadings);
  private readonly saves = inject(PickingSaves);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  isSending = false;
  /** What nobody has answered. As long as nothing changes, all that is asked for it has been answered. */
  private unanswered?: { lines: readonly PedidoCentralLinea[]; options: SaveOptions };

  /** True once there is nothing more to pick here. */
  async processOrder(): Promise<boolean> {
    await this.readings.settled();
    const { unanswered } = this;
    const isSame = unanswered?.lines === this.individuals.lines();
    const options = isSame ? unanswered?.options : await this.askHowToSave();
    if (!options) return false;
    await this.readings.settled(); // codes are read over a question, too
    return this.recordOrderInDB(options);
  }

  /** Nothing when it isn't to be saved. */
  private async askHowToSave(): Promise<SaveOptions | undefined> {
    for (const line of this.individuals.lines().filter(isPackBegun)) {
      await this.overlays.open(LineReadCodesLotModalPage, { line: lineKey(line) }); // to be accepted there
    }
    const lines = this.individuals.lines();
    checkAndSetLinesToSend(lines);
    const isFinal = this.individuals.willAllBeComplete();
    const areComplete = lines.every(isComplete);
    let isWanted: boolean | undefined = true;
    // The last of several people may be complete where somebody else's goods were saved with a shortage.
    if (!areComplete || (isFinal && !this.picked.lines().every(isComplete))) {
      const isForOne = !areComplete && !!this.individuals.chosen();
      const message = isForOne ? 'NOT_ALL_INDIVIDUO_VALIDATED' : 'NOT_ALL_ORDER_VALIDATED';
      isWanted = await this.overlays.decide({ message, yes: 'VALIDATE_ORDER', no: 'CANCEL', readsOn: true });
      if (isWanted === undefined) return undefined;
    }
    const isRestOpen = this.picking.isInParts && (await this.learnOthers());
    const arePackagesAsked = Number(this.settings.value(SETTING.ETIQUETA_REPARTO_PICKING)) !== 0;
    if (arePackagesAsked && (isFinal || !areComplete)) {
      if (!(await this.showPackagesModal(isWanted))) return undefined;
    }
    return isWanted ? this.checkIfEnviarAlbaran(isFinal, isRestOpen && areComplete) : undefined;
  }

  /**
   * Who picks another part of it may have said by now how many packages that makes, and what the driver has to know.
   * True while something is missing there.
   */
  private async learnOthers(): Promise<boolean> {
    const latest = await this.overlays
      .loading('A:LOADING_ORDER', () => this.pedidos.abrir(this.picking.address))
      .catch(() => undefined);
    if (!latest) return false;
    this.picked.learnDelivery(latest);
    const own = new Set(this.picked.lines().map(lineKey));
    return latest.lineas.some((line) => !own.has(lineKey(line)) && !isComplete(line));
  }

  /** False when it was left without an answer. */
  private async showPackagesModal(isLeaving: boolean): Promise<boolean> {
    const { num_bultos, observReparto } = this.picked.order() ?? {};
    const packages = await this.overlays.open(PackagesInputPage, {
      quantity: num_bultos,
      observaciones: observReparto ?? '',
      isLeaving,
    });
    if (packages) this.picked.setDelivery(packages.bultos, packages.observ_reparto);
    return !!packages;
  }

  /** `isRestOpen`: others still pick, and nobody has been asked yet whether to go on without what they have. */
  private async checkIfEnviarAlbaran(
    desbloquea: boolean,
    isRestOpen: boolean,
  ): Promise<SaveOptions | undefined> {
    const setting = this.settings.value(SETTING.EN_PICKING_VENTA_GENERAR_ALBARAN);
    if (!isDeliveryNoteAsked(setting)) return { desbloquea };
    const later = { desbloquea, picking_venta_generar_albaran: '0' };
    if (!desbloquea) return later;
    const printers = String(setting) === '2' ? this.deliveryPrinters() : undefined;
    const missing = this.texts.get('A:NO_PRINTER_REPARTO_DEFINED');
    const message = [
      this.texts.get('A:SELL_PICKING_AND_END_VALIDATING'),
      ...(printers ? printerTexts(printers, this.settings.value(SETTING.PRINTERS), missing) : []),
    ];
    const isNow = await this.overlays.decide({
      message: message.join('\n\n'),
      yes: 'ENDED_VALIDATION_PICKING',
      no: 'SAVE_AND_CONTINUE_LATER',
      readsOn: true,
    });
    if (!isNow) return isNow === false ? later : undefined;
    const question = { message: 'NOT_ALL_ORDER_VALIDATED', yes: 'VALIDATE_ORDER', readsOn: true } as const;
    if (isRestOpen && !(await this.overlays.confirm(question))) return undefined;
    return { desbloquea, picking_venta_generar_albaran: setting, ...printers };
  }

  private async recordOrderInDB(options: SaveOptions): Promise<boolean> {
    const order = this.picked.order();
    if (!order) return false;
    const lines = this.individuals.lines();
    this.isSending = true;
    this.unanswered = { lines, options };
    try {
      const saved = await this.saves.save(
        {
          key: this.picking.address,
          copy: this.picking.name,
          order: orderToSave(order, lines, options),
          isNew: lines.some(({ sin_enviar }) => sin_enviar),
        },
        async (outcome) => {
          if (options.desbloquea) await this.picking.end();
          else await this.picking.reload(lines);
          await this.tell(outcome, options);
        },
      );
      if (!saved) this.unanswered = undefined;
      return !!saved && options.desbloquea;
    } catch (failure) {
      if (failure instanceof ApiError && failure.refused) {
        this.unanswered = undefined;
        this.picking.holdOn().catch(() => undefined); // the refusal is what people learn
      }
      throw failure;
    } finally {
      this.isSending = false;
    }
  }

  private deliveryPrinters(): DeliveryPrinters {
    return {
      printer_reparto: this.settings.value(SETTING.PRINTER_REPARTO) || '0',
      printer_label_reparto: this.settings.value(SETTING.PRINTER_LABEL_REPARTO) || '0',
    };
  }

  private async tell({ warning, areLabelsLost }: Saved, { desbloquea }: SaveOptions): Promise<void> {
    const done = desbloquea ? 'ORDER_VALIDATED' : 'INDIVIDUO_SAVED_CONTINUE';
    if (warning) this.helper.displayToast(warning, { color: 'warning', closable: true });
    else this.helper.displayToast(done, DONE);
    if (areLabelsLost) await this.overlays.tell('A:RECEPTION_LABELS_LOST');
  }
}
