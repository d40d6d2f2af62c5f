/*
 * Sends what was picked, for one person or for all, and then ends the order or loads it afresh. It
 * waits for code readings, asks its questions and hands the lines to PickingSaves; the answers are
 * held so that a failed try can be repeated without asking again. The result tells the page
 * whether to leave.
 */
import { inject, Injectable } from '@angular/core';

import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { CodeReadings } from '../codes/code-readings';
import { PickedOrder } from '../order/picked-order';
import { PedidoCentralLinea } from '../pedido-venta';
import { Individuals } from '../picking/individuals';
import { Picking } from '../picking/picking';
import { orderToSave, SaveOptions } from './order-to-save';
import { PickingSaves, Saved } from './picking-saves';
import { SaveQuestions } from './save-questions';

/** Sends the picked order, and sees to what follows. */
@Injectable()
export class OrderEnd {
  private readonly helper = inject(HelperService);
  private readonly individuals = inject(Individuals);
  private readonly overlays = inject(Overlays);
  private readonly picked = inject(PickedOrder);
  private readonly picking = inject(Picking);
  private readonly questions = inject(SaveQuestions);
  private readonly readings = inject(CodeReadings);
  private readonly saves = inject(PickingSaves);

  isSending = false;
  /** What nobody has answered. As long as nothing changes, all that is asked for it has been answered. */
  private unanswered?: { lines: readonly PedidoCentralLinea[]; options: SaveOptions };

  /** True once there is nothing more to pick here. */
  async processOrder(): Promise<boolean> {
    if (!this.picked.stillOpen()()) return true; // the server has it, and the page couldn't be left
    await this.readings.settled();
    const { unanswered } = this;
    // Compares the arrays themselves: the computed lines stay the same array until a line or the
    // chosen person changes, and then the questions are asked anew.
    const isSame = unanswered?.lines === this.individuals.lines();
    const options = isSame ? unanswered?.options : await this.questions.ask();
    if (!options) return false;
    return this.readings.sendTaken(() => this.save(options));
  }

  private async save(options: SaveOptions): Promise<boolean> {
    // The order may have been closed during the waits before this.
    const order = this.picked.order();
    if (!order) return false;
    const lines = this.individuals.lines();
    this.isSending = true;
    // Noted before the sending, so that it is still there if no answer comes.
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
          // With desbloquea the order ends here. A warning makes the lock be released rather than
          // just forgotten. Otherwise the lines are read again and picking goes on.
          if (options.desbloquea) await this.picking.end(!outcome.warning);
          else await this.picking.reload(lines);
          // Comes after the reload, since the message depends on who is still pending then.
          await this.tell(outcome, options);
        },
      );
      if (!saved) this.unanswered = undefined;
      return !!saved && options.desbloquea;
    } catch (failure) {
      // A refusal is an answer, so the next try asks again; after other failures the same options
      // are sent.
      if (failure instanceof ApiError && failure.refused) {
        this.unanswered = undefined;
        this.picking.holdOn().catch(() => undefined); // the refusal is what people learn
      }
      throw failure;
    } finally {
      this.isSending = false;
    }
  }

  private async tell({ warning, areLabelsLost }: Saved, { desbloquea }: SaveOptions): Promise<void> {
    const goesOn = this.individuals.areInUse() ? 'INDIVIDUO_SAVED_CONTINUE' : 'INDIVIDUO_SAVED_REST';
    const done = desbloquea ? 'ORDER_VALIDATED' : goesOn;
    // A warning takes the place of the message of success.
    if (warning) this.helper.displayToast(warning, { color: 'warning', closable: true });
    else this.helper.displayToast(done, DONE);
    if (areLabelsLost) await this.overlays.tell('A:RECEPTION_LABELS_LOST');
  }
}
