/*
 * Shows the lots taken for a line and lets people delete one, type its weight or enter a lot by
 * hand. The line comes in as an input and is never changed here: each change goes to PickedOrder
 * under the line's key. Lots are told apart by their place in the list, which holds only as long
 * as the list keeps its order.
 */
import { Component, computed, inject, input, OnDestroy, signal, viewChild } from '@angular/core';

import { AmountEntry } from '../../../components/fields/amount-entry';
import { Icon } from '../../../components/icon';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime, secondTapOver } from '../../../domain/one-at-a-time';
import { isWeighed, signOf } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { LoteServido, PedidoCentralLinea } from '../pedido-venta';
import { OF_LOTS } from './line-amounts';
import { withoutLot } from './manual-lot';
import { ManualLotEntry } from './manual-lot-entry';
import { TypedByHand } from './typed-by-hand';

/** The lots from which a line was picked. One whose label can't be read is typed here. */
@Component({
  selector: 'app-line-lots',
  imports: [AmountEntry, Icon, ManualLotEntry, QuantityFormatPipe, TextPipe, WeightPipe],
  templateUrl: './line-lots.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './line-lots.scss'],
  host: { '(keydown.enter)': 'entry().goOn($event)' },
})
export class LineLots implements OnDestroy {
  private readonly picked = inject(PickedOrder);
  protected readonly byHand = new TypedByHand();
  protected readonly QUANTITIES = OF_LOTS;

  readonly line = input.required<PedidoCentralLinea>();
  protected readonly belowZero = computed(() => signOf(this.line()) < 0 && 'always');
  protected readonly isWeighed = computed(() => isWeighed(this.line().datos_articulo));

  /** The lot whose weight somebody is typing, by its place. */
  private readonly weighing = signal<number | undefined>(undefined);

  /**
   * Public because the dialog around it saves the lot that was begun, or asks whether one was.
   */
  readonly entry = viewChild.required(ManualLotEntry);

  ngOnDestroy(): void {
    this.byHand.end();
  }

  /**
   * Once a lot is gone, the same place may mean the next one. Waiting for the second tap to pass
   * keeps this run open, so that a double tap doesn't delete two.
   */
  protected readonly deleteLot = oneAtATime(async (place: number) => {
    this.picked.change(lineKey(this.line()), (line) => withoutLot(line, place));
    await secondTapOver();
  });

  /** Its label didn't tell the weight: the field stays until it has been left. */
  protected isBeingWeighed(lot: LoteServido, place: number): boolean {
    // Without the remembered place the field would go at the first digit, as the weight is no
    // longer 0 then.
    return !lot.peso_vol || this.weighing() === place;
  }

  protected weigh(place: number, typed: number | null): void {
    this.weighing.set(place);
    // Only the lot at this place is copied with its new weight; the others stay the same objects.
    this.byHand.take(place, typed, (peso_vol) => {
      this.picked.change(lineKey(this.line()), (line) => ({
        ...line,
        lotes: line.lotes?.map((lot, at) => (at === place ? { ...lot, peso_vol } : lot)),
      }));
    });
  }

  /**
   * What was typed is settled while the field still stands. After that it stays only for a lot
   * whose weight is 0 or absent.
   */
  protected endWeighing(): void {
    this.byHand.settle();
    this.weighing.set(undefined);
  }
}
