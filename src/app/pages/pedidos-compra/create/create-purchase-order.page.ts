/*
 * Takes a purchase order from opening the page to sending it. Entering first settles what became
 * of an earlier try, then loads the order, shows remarks on the provider and offers the work that
 * was kept on the device. The order itself lives in NewOrderWork, which is provided here and
 * shared with AskedArticles, so articles that are picked or read end up in the same order that is
 * totalled and sent. Leaving the page doesn't cancel steps under way: they look at isLeft when
 * they resume.
 */
import { Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { SearchField } from '../../../components/fields/search-field';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { LineSearch } from '../../../components/lists/line-search';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { WorkCentre } from '../../../services/centre/work-centre';
import { KeptWork } from '../../../services/kept/kept-work';
import { SendOnce } from '../../../services/kept/send-once';
import { goBack } from '../../../services/screen/go-back';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { OrderFooter } from '../lines/order-footer';
import { totalsOf } from '../lines/order-totals';
import { OrderInfoButton } from '../order-info/order-info-button';
import { AskedArticles } from './articles/asked-articles';
import { SearchArticleModal } from './articles/search-article/search-article.modal';
import { ListedLines } from './list/listed-lines';
import { NewOrderLines } from './list/new-order-lines';
import { isComplete } from './order/address';
import { isKeptOrder, NEW_ORDER, PedidoGuardado } from './order/kept-order';
import { NewOrderWork } from './order/new-order-work';
import { PricesShown } from './order/prices-shown';
import { SHORTEST_WORD } from './search-term';
import { NewOrderEnd } from './sending/new-order-end';

/** A purchase order that is being made: of what a provider supplies, from a template, or article by article. */
@Component({
  selector: 'app-create-purchase-order',
  imports: [
    DayPipe,
    Icon,
    IonButton,
    IonContent,
    LineSearch,
    LoadAgain,
    NewOrderLines,
    OrderFooter,
    OrderInfoButton,
    PageHeader,
    SearchField,
    TextPipe,
  ],
  providers: [AskedArticles, ListedLines, NewOrderEnd, NewOrderWork, PricesShown],
  templateUrl: './create-purchase-order.page.html',
  styleUrl: './create-purchase-order.page.scss',
})
export default class CreatePurchaseOrderPage implements HoldsWork {
  protected readonly articles = inject(AskedArticles);
  private readonly end = inject(NewOrderEnd);
  private readonly keptWork = inject(KeptWork);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);
  protected readonly listed = inject(ListedLines);
  protected readonly work = inject(NewOrderWork);
  private readonly workCentre = inject(WorkCentre);

  /**
   * Field initialisers run from top to bottom, so `work` has to be injected above whatever is read
   * from it here.
   */
  protected readonly address = this.work.address;
  protected readonly esPedidoAgrupado = this.work.type === 'Grouped';
  /** From where it was begun, and where it ends. */
  protected readonly origin = this.esPedidoAgrupado
    ? '/menu'
    : this.address.template_id
      ? '/purchase-order-templates-list/'
      : '/providers-list/';

  protected readonly pageLoad = new PageLoad();
  protected readonly order = this.work.order;
  protected readonly shows = inject(PricesShown);
  /**
   * Empty while there is no order or amounts are not to be shown, so nothing is added up then.
   */
  protected readonly totals = computed(() => {
    const order = this.order();
    return order && this.shows.importes ? totalsOf(order.lines) : [];
  });

  protected readonly title = [
    this.texts.get('NEW-WARE-VALIDATION'),
    this.esPedidoAgrupado ? '' : `(${this.texts.get('PROVIDER')})`,
  ].join(' ');
  protected readonly codes = [this.address.empresa, this.address.restaurant_id, this.address.warehouse].join(
    '-',
  );
  protected readonly placeholder = `${this.texts.get('FIND_ARTICLE_IN_ORDER')} (min.${SHORTEST_WORD} ${this.texts.get('CHARACTERS')})`;

  /**
   * Set on leaving and cleared on entering, as the same page may be entered again. A new step
   * after an await has to look at it before it opens or navigates anything.
   */
  private isLeft = false;

  async ionViewWillEnter(): Promise<void> {
    this.isLeft = false;
    const { empresa = '', restaurant_id = '' } = this.address;
    if (!isComplete(this.address)) {
      await this.leave();
      // The text of the back office, as its people know it.
      throw new Error('No se ha podido recuperar la empra o restaurante que se utilizará para el pedido');
    }
    this.work.begin();
    this.workCentre.workIn({ empresa, codigo: restaurant_id });
    try {
      await this.sendOnce.recall(NEW_ORDER, this.work.name); // people learn what became of an earlier try
      if (this.isLeft) return; // what is loaded would cover the next page
      const remarks = await this.pageLoad.run('A:PREPARING_PURCHASE_ORDER', () => this.work.load());
      if (remarks && !this.isLeft) await this.overlays.tell(remarks, 'OK', 'PROVIDER_OBSERVATIONS');
      // Takes a turn in the queue of AskedArticles: an article asked for meanwhile is fetched only
      // when the kept order has been dealt with, and so isn't added to an order that is about to
      // be replaced.
      if (!this.isLeft) await this.articles.begin(() => this.offerKept());
    } catch (failure) {
      if (this.isLeft) return; // nobody waits for it
      // Only what wasn't answered is worth asking again; and nothing begins while an earlier order can't be offered.
      if (!isOutage(failure) || this.order()) await this.leave();
      // An outage before the order has loaded keeps the page open, so that loading can be tried
      // again. After other failures, or once an order stands, the page has been left by now. The
      // failure is passed on in both cases.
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
    // What is kept but fails isKeptOrder counts as nothing kept: the empty object lets goOn() run
    // with undefined. A falsy result of the offer is different, as it leaves the page without
    // going on.
    const offered = isKeptOrder(kept)
      ? await this.keptWork.offer<PedidoGuardado>(name, this.aboutKept(kept))
      : {};
    if (!offered) return this.leave();
    const goOn = () => this.work.goOn(offered.work);
    if (!(await this.overlays.loading('A:PREPARING_PURCHASE_ORDER', goOn))) {
      await this.overlays.tell('No se ha podido recuperar el pedido guardado en el dispositivo', 'CLOSE');
    }
    // These articles queue up behind the turn this method is running in. Waiting for them here
    // would block for good, since their turn comes only when this one ends.
    this.articles.askAgain(offered.work?.asked);
  }

  private aboutKept({ warehouse_name: before }: PedidoGuardado): string {
    const now = this.address.warehouse_name;
    // Falsy unless a name was kept and differs from the present one, and the filter below then
    // drops the paragraph. Kept "A" and now "B" gives "A → B".
    const warehouses = before && before !== now && `${this.texts.get('WAREHOUSE')}: ${before} → ${now}`;
    return [this.texts.get('A:ORDER_PARTIAL_VALIDATE'), warehouses, LOSES_IT].filter(Boolean).join('\n\n');
  }

  protected readonly searchArticleAPI = oneAtATime(async () => {
    const article = await this.overlays.open(SearchArticleModal, {});
    // Closing the search without a choice adds nothing. The pick isn't awaited, so the next search
    // can begin while this article is still on its way.
    if (article) void this.articles.pick(article);
  });

  /** Nothing is ordered yet, or not all that was read has come. */
  protected readonly isIdle = computed(() => !this.work.cart().length || this.articles.awaited().length > 0);

  protected readonly processOrder = oneAtATime(async () => {
    // isLeft is read after the sending, not before: whoever left the page meanwhile isn't sent
    // back a second time. An order that wasn't sent keeps the page open.
    if (!this.isIdle() && (await this.end.send()) && !this.isLeft) await this.leave();
  });

  hasWork(): boolean {
    return this.work.copy.isLacking;
  }

  isBeingSent(): boolean {
    return this.work.isBeingSent;
  }

  private async leave(): Promise<void> {
    // Where its place was chosen there is nothing more to do.
    if (this.esPedidoAgrupado) await this.nav.navigateBack(this.origin);
    else await goBack(this.nav, this.origin);
  }
}

/**
 * May stand below the class, because aboutKept() reads it only when it is called, long after the
 * module has been evaluated.
 */
const LOSES_IT = 'Si indica que "NO", se perderá el pedido guardado en el dispostivo y no podrá recuperalo';
