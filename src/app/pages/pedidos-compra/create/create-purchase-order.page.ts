import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  viewChildren,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { Icon } from '../../../components/icon';
import { LoadAgain, PageLoad } from '../../../components/load-again';
import { NearEnd } from '../../../components/near-end';
import { PageHeader } from '../../../components/page-header';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { SearchField } from '../../../components/search-field';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { isOutage } from '../../../services/api-error';
import { HoldsWork } from '../../../services/holds-work';
import { KeptWork } from '../../../services/kept-work';
import { KeyboardService } from '../../../services/keyboard.service';
import { Overlays } from '../../../services/overlays';
import { SendOnce } from '../../../services/send-once';
import { Texts } from '../../../services/texts';
import { WorkCentre } from '../../../services/work-centre';
import { LineSearch } from '../lines/line-search';
import { OrderFooter } from '../lines/order-footer';
import { totalsOf } from '../lines/order-totals';
import { OrderInfo } from '../order-info/order-info';
import { OrderInfoButton } from '../order-info/order-info-button';
import { AddedArticle, AddedArticles } from './articles/added-articles';
import { AskedArticles } from './articles/asked-articles';
import { SearchArticleModal } from './articles/search-article/search-article.modal';
import { isTypedElsewhere, takeOver } from './articles/take-over';
import { CartComponent } from './cart/cart.component';
import { PurchaseOrderInfoModal } from './line-editor/purchase-order-info.modal';
import { ListedLines } from './listed-lines';
import { NewLineRow } from './new-line-row';
import { isComplete, NewOrderAddress } from './order/address';
import { isKeptOrder, NEW_ORDER, PedidoGuardado } from './order/kept-order';
import { LineaNueva } from './order/new-line';
import { NewOrderWork } from './order/new-order-work';
import { PricesShown } from './order/prices-shown';
import { SHORTEST_WORD } from './search-term';
import { NewOrderEnd } from './sending/new-order-end';

/** A purchase order that is being made: of what a provider supplies, from a template, or article by article. */
@Component({
  selector: 'app-create-purchase-order',
  imports: [
    AskedArticles,
    CartComponent,
    DayPipe,
    Icon,
    IonButton,
    IonContent,
    LineSearch,
    LoadAgain,
    NearEnd,
    NewLineRow,
    OrderFooter,
    OrderInfoButton,
    PageHeader,
    SearchField,
    TextPipe,
  ],
  providers: [AddedArticles, NewOrderEnd, NewOrderWork, PricesShown],
  templateUrl: './create-purchase-order.page.html',
  styleUrl: './create-purchase-order.page.scss',
})
export default class CreatePurchaseOrderPage implements HoldsWork {
  protected readonly articles = inject(AddedArticles);
  private readonly end = inject(NewOrderEnd);
  private readonly injector = inject(Injector);
  private readonly keptWork = inject(KeptWork);
  private readonly keyboard = inject(KeyboardService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);
  protected readonly work = inject(NewOrderWork);
  private readonly workCentre = inject(WorkCentre);

  protected readonly address: NewOrderAddress = inject(ActivatedRoute).snapshot.params;
  protected readonly esPedidoAgrupado = this.address.es_pedido_agrupado === 'true';
  /** From where it was begun, and where it ends. */
  protected readonly origin = this.esPedidoAgrupado
    ? '/menu'
    : this.address.template_id
      ? '/purchase-order-templates-list/'
      : '/providers-list/';

  protected readonly pageLoad = new PageLoad();
  protected readonly order = this.work.order;
  protected readonly shows = inject(PricesShown);
  protected readonly totals = computed(() => {
    const order = this.order();
    return order && this.shows.importes() ? totalsOf(order.lines) : [];
  });

  protected readonly title = [
    this.texts.get('NEW-WARE-VALIDATION'),
    this.esPedidoAgrupado ? '' : `(${this.texts.get('PROVIDER')})`,
  ].join(' ');
  protected readonly place = computed(
    () => this.address.restaurant_name || this.order()?.header?.nombre_restaurante,
  );
  protected readonly codes = [this.address.empresa, this.address.restaurant_id, this.address.warehouse].join(
    '-',
  );
  protected readonly placeholder = [
    this.texts.get('FIND_ARTICLE_IN_ORDER'),
    this.esPedidoAgrupado ? '' : ` (min.${SHORTEST_WORD} ${this.texts.get('CHARACTERS')})`,
  ].join('');

  protected readonly listed = new ListedLines(computed(() => this.order()?.lines ?? []));

  private isLeft = false;
  private readonly rowElements = viewChildren<NewLineRow, ElementRef<HTMLElement>>(NewLineRow, {
    read: ElementRef,
  });

  async ionViewWillEnter(): Promise<void> {
    this.isLeft = false;
    const { empresa = '', restaurant_id = '' } = this.address;
    if (!isComplete(this.address)) {
      await this.leave();
      // The text of the back office, as its people know it.
      throw new Error('No se ha podido recuperar la empra o restaurante que se utilizará para el pedido');
    }
    this.work.begin(this.address);
    void this.workCentre.workIn({ empresa, codigo: restaurant_id });
    try {
      await this.sendOnce.recall(NEW_ORDER, this.work.name); // people learn what became of an earlier try
      const remarks = await this.pageLoad.run('A:PREPARING_PURCHASE_ORDER', () => this.work.load());
      if (remarks && !this.isLeft) await this.overlays.tell(remarks, 'OK', 'PROVIDER_OBSERVATIONS');
      if (!this.isLeft) await this.offerKept();
    } catch (failure) {
      if (this.isLeft) return; // nobody waits for it
      // Only what wasn't answered is worth asking again; and nothing begins while an earlier order can't be offered.
      if (!isOutage(failure) || this.order()) await this.leave();
      throw failure;
    }
  }

  ionViewWillLeave(): void {
    this.isLeft = true;
    void this.work.leave();
  }

  private async offerKept(): Promise<void> {
    const { name } = this.work;
    const kept = await this.keptWork.read(name);
    const offered = isKeptOrder(kept)
      ? await this.keptWork.offer<PedidoGuardado>(name, this.aboutKept(kept))
      : {};
    if (!offered) return this.leave();
    if (!this.work.goOn(offered.work)) {
      await this.overlays.tell('No se ha podido recuperar el pedido guardado en el dispositivo', 'Cerrar');
    }
    for (const adding of this.articles.askAgain(offered.work)) void this.add(adding);
  }

  private aboutKept({ warehouse_name: before }: PedidoGuardado): string {
    const now = this.address.warehouse_name;
    const warehouses = before && before !== now && `${this.texts.get('WAREHOUSE')}: ${before} → ${now}`;
    return [this.texts.get('A:ORDER_PARTIAL_VALIDATE'), warehouses, LOSES_IT].filter(Boolean).join('\n\n');
  }

  protected info(): OrderInfo {
    return {
      order: this.order()?.header ?? {
        numped: '',
        empresa: '',
        restaurante: '',
        nombre_restaurante: this.place(),
      },
      isNewOrder: true,
      isNewOrderWithTemplate: !!this.address.template_id,
      only_one_provider: this.work.isForOneProvider,
      restaurant: this.place(),
      warehouse: this.address.warehouse_name,
    };
  }

  protected leaveField({ target, relatedTarget }: FocusEvent): void {
    const row = (target as Element).closest('li');
    if (!row?.contains(relatedTarget as Node | null)) this.listed.countCart();
  }

  protected change(id: number, change: Partial<LineaNueva>): void {
    this.work.change(id, change);
  }

  protected async openReminderAlert({ extra_data }: LineaNueva): Promise<void> {
    await this.overlays.tell(extra_data.recordatorio ?? '', 'OK', 'REMINDER');
  }

  protected readonly addArticleInfo = oneAtATime(async (id: number) => {
    const order = this.order();
    const line = order?.lines[id];
    if (!line) return;
    const known = order.barcodes.length;
    const changed = await this.overlays.open(PurchaseOrderInfoModal, {
      line,
      info: {
        ...this.info(),
        showArticleInfo: true,
        descripcion_articulo: line.descripcion_articulo,
        descripcion_surtido: line.extra_data.descri,
      },
      mostrar_costes: this.shows.mostrar_costes,
      mostrar_precioPVP: this.shows.mostrar_precioPVP,
      permitirEditarPrecios: this.work.permitirEditarPrecios(),
      simbolo_divisa: this.work.simbolo_divisa(),
      barcodes: order.barcodes,
    });
    if (changed) this.work.change(id, changed);
    if (order.barcodes.length > known) this.work.rename(order.barcodes);
  });

  /** A code that is read while something lies over the page adds nothing. */
  protected async checkBarCode(code: string): Promise<void> {
    // It may be closing: whoever has just tapped OK reads the next box.
    if (this.overlays.depth()) await new Promise((resolve) => setTimeout(resolve, 300));
    if (this.overlays.depth()) this.articles.putOff(code);
    else await this.add(this.articles.checkBarCode(code));
  }

  protected readonly searchArticleAPI = oneAtATime(async () => {
    const article = await this.overlays.open(SearchArticleModal, {});
    if (article) void this.add(this.articles.pick(article));
  });

  /** What was added is shown, with the cursor in its quantity, unless somebody is busy elsewhere by then. */
  protected async add(adding: Promise<AddedArticle | undefined>): Promise<void> {
    const added = await adding;
    if (!added || this.isLeft || this.overlays.depth() || isTypedElsewhere()) return;
    this.listed.showAllTo(added.id);
    afterNextRender(
      () => {
        const field = this.rowElements()[added.id]?.nativeElement.querySelector('input');
        if (field) takeOver(field, added.typed, this.keyboard);
      },
      { injector: this.injector },
    );
  }

  /** Nothing is ordered yet, or not all that was read has come. */
  protected readonly isIdle = computed(() => !this.work.cart().length || this.articles.awaited().length > 0);

  protected readonly processOrder = oneAtATime(async () => {
    if (this.isIdle() || !(await this.hasReadAll())) return;
    if ((await this.end.send()) && !this.isLeft) await this.leave();
  });

  /** What would have been in the way of somebody who reads one code after another. */
  private async hasReadAll(): Promise<boolean> {
    const remarks = this.order()?.remarks ?? [];
    if (remarks.length) {
      await this.overlays.tell(remarks.join('\n\n'), 'OK', 'PROVIDER_OBSERVATIONS');
      this.work.endRemarks();
    }
    const refused = this.articles.refused().map(({ refusal }) => refusal());
    if (!refused.length) return true;
    const message = [...refused, this.texts.get('A:SEND_ANYWAY')].join('\n\n');
    return this.overlays.confirm({ message, no: 'NO' });
  }

  hasWork(): boolean {
    return this.work.copy.isLacking;
  }

  isBeingSent(): boolean {
    return this.end.isSending;
  }

  private async leave(): Promise<void> {
    // Where its place was chosen there is nothing more to do.
    if (this.esPedidoAgrupado || !(await this.nav.pop())) await this.nav.navigateBack(this.origin);
  }
}

const LOSES_IT = 'Si indica que "NO", se perderá el pedido guardado en el dispostivo y no podrá recuperalo';
