import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { BarcodeReaderComponent } from '../../../components/barcode-reader/barcode-reader.component';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { inTurn } from '../../../domain/in-turn';
import { listOf } from '../../../domain/list';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { CodesToReadAgain } from '../../../services/articles/codes-to-read-again';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { labelOf, notNoted } from '../codes/words';
import { titleOf } from '../order/line-rules';
import { ReceivedLine } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { ArticuloAsociado } from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { LotsInfoPopover } from './lots-info.popover';
import { findIngredientInList, PiezaLeida, toggleCheck, toSend, withAnswer } from './served';
import { ServedRow } from './served-row';
import { READING } from './words';

/**
 * What a pack is made of, article by article, as it is put into the crate. What is read here is in the order at once;
 * how many packs that makes is known to the server alone.
 */
@Component({
  selector: 'app-line-read-codes-lot-modal',
  imports: [BarcodeReaderComponent, Icon, IonButton, IonContent, IonFooter, PageHeader, ServedRow, TextPipe],
  templateUrl: './line-read-codes-lot.modal.html',
  styleUrl: './line-read-codes-lot.modal.scss',
})
export class LineReadCodesLotModalPage extends Dialog implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'READ_CODES', cssClass: 'modal-fullscreen80' };

  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly picked = inject(PickedOrder);
  private readonly texts = inject(Texts);

  /** Its key in the order that is being picked. */
  readonly line = input.required<string>();

  private readonly order = this.picked.order();
  private readonly linea = computed(() => this.picked.line(this.line()));
  protected readonly articles = computed(() => this.linea()?.articulos_asociados ?? []);
  protected readonly title = computed(() => {
    const line = this.linea();
    return line ? titleOf(line) : '';
  });
  /** Where a code was read last. */
  protected readonly latest = signal(-1);

  /** An answer may come when another order is on the screen. */
  private readonly isStillOpen = this.picked.stillOpen();
  private readonly inTurn = inTurn();
  private readonly missed = new CodesToReadAgain();
  /** Codes that were read and have become nothing yet. */
  private waiting = 0;
  /** The server may have recorded what was accepted, and the order would know nothing of it. */
  private isUnanswered = false;

  /** The next code may be read while this one is on its way: each is taken in its turn. */
  protected async checkBarCode(code: string): Promise<void> {
    const { order } = this;
    const line = this.linea();
    if (!code || !order || !line) return;
    this.missed.read(code, this.waiting > 0);
    this.waiting++;
    const asking = this.pedidos.leerCodigoDeAlmacen(line, order, code);
    asking.catch(() => undefined); // it is told in its turn
    await this.overlays.loading(READING, () => this.inTurn(() => this.processBarcode(code, asking)));
  }

  private async processBarcode(code: string, asking: Promise<PiezaLeida | null>): Promise<void> {
    let piece: PiezaLeida | null = null;
    try {
      piece = await asking;
      if (!this.isStillOpen()) throw new Error(this.texts.say(notNoted(code)));
      this.findIngredientInList(piece ?? {});
      this.missed.take(code);
      this.missed.tell();
    } catch (failure) {
      const article = this.articles().find(({ articulo }) => String(articulo) === String(piece?.articulo));
      this.missed.refuse(code, this.texts.say(failure as Error), article?.data?.nombre ?? labelOf(code));
    }
    this.waiting--;
  }

  private findIngredientInList(piece: PiezaLeida): void {
    const before = this.articles();
    const after = findIngredientInList(before, piece, this.texts.get('E:BARCODE_NOT_FOUND_IN_LIST'));
    this.change(after);
    this.latest.set(after.findIndex((article, at) => article !== before[at]));
  }

  protected toggleCheck(at: number): void {
    this.change(this.articles().map((article, index) => (index === at ? toggleCheck(article) : article)));
  }

  private change(articulos_asociados: ArticuloAsociado[]): void {
    this.picked.change(this.line(), (line) => ({ ...line, articulos_asociados }));
  }

  protected readonly showLots = oneAtATime(async (articulo_asociado: ArticuloAsociado) => {
    await this.overlays.open(LotsInfoPopover, { articulo_asociado });
  });

  protected readonly validate = oneAtATime(() =>
    this.overlays.loading('A:VALIDATING_ORDER', () =>
      this.inTurn(() => this.untilSent(() => this.recordOrderInDB())),
    ),
  );

  /** The amounts are totals: after a lost answer the same can be sent again. */
  private async recordOrderInDB(): Promise<void> {
    const { order } = this;
    const line = this.linea();
    if (!order || !line) return;
    const articulos_asociados = toSend(this.articles());
    try {
      const reply = await this.pedidos.guardarPack(order, line, { articulos_asociados, desbloquea: false });
      this.isUnanswered = !reply;
      if (!reply) return this.helper.displayToast('E:CHANGE_NOT_RECORDED');
      const [answer] = listOf<ReceivedLine>(reply);
      if (answer && this.isStillOpen()) this.picked.replace(this.line(), (held) => withAnswer(held, answer));
      if (this.waiting) return; // somebody reads on
      this.helper.displayToast('ORDER_VALIDATED', DONE);
      await this.close();
    } catch (failure) {
      this.isUnanswered ||= isOutage(failure);
      this.helper.displayToast(failure as Error);
    }
  }

  /** The next code is its own. */
  protected override givesWay(): boolean {
    return false;
  }

  hasWork(): boolean {
    return this.isUnanswered;
  }
}
