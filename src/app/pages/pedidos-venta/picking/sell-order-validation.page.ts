/*
 * Leads one order from its opening to its sending, and leaves the page when there is nothing to
 * pick or all is done. Entering the page starts Picking, which fills PickedOrder; Individuals
 * narrows its lines to one person, and ShownLines to those in sight. OrderEnd sends them and
 * answers whether to leave. Opening, coming back to the device and sending all end in the same way
 * out, which does nothing once the page has been left.
 */
import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { BarcodeReaderComponent } from '../../../components/barcode-reader/barcode-reader.component';
import { Choice } from '../../../components/fields/choice';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { NearEnd } from '../../../components/lists/near-end';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { SETTING } from '../../../models/settings';
import { WorkCentre } from '../../../services/centre/work-centre';
import { goBack } from '../../../services/screen/go-back';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { CodeReadings } from '../codes/code-readings';
import { LineOpener } from '../codes/line-opener';
import { Weighing } from '../codes/weighing';
import { allowMatchQuantities, withAllPicked } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { orderAddress } from '../order-address';
import { OrderEnd } from '../sending/order-end';
import { SaveQuestions } from '../sending/save-questions';
import { Individuals, Individuo } from './individuals';
import { Picking } from './picking';
import { PickingRow } from './picking-row';
import { ShownLines } from './shown-lines';

/** The order of a restaurant while its goods are put into crates. */
@Component({
  selector: 'app-sell-order-validation',
  imports: [
    BarcodeReaderComponent,
    Choice,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    NearEnd,
    PageHeader,
    PickingRow,
    TextPipe,
  ],
  providers: [CodeReadings, Individuals, LineOpener, OrderEnd, Picking, SaveQuestions],
  templateUrl: './sell-order-validation.page.html',
  styleUrl: './sell-order-validation.page.scss',
  host: { '(document:visibilitychange)': 'comeBack()' },
})
export default class SellOrderValidationPage implements HoldsWork {
  private readonly end = inject(OrderEnd);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  /**
   * Not among the page's providers, so it comes from an injector further up and may still hold an
   * earlier order.
   */
  private readonly picked = inject(PickedOrder);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);
  private readonly weighing = inject(Weighing);
  /**
   * Provided by the page, so each page has its own, and OrderEnd works with this same one.
   */
  private readonly picking = inject(Picking);
  protected readonly individuals = inject(Individuals);
  protected readonly opener = inject(LineOpener);
  protected readonly readings = inject(CodeReadings);

  /**
   * Uses workCentre, so it has to stay below that field: initialisers run from top to bottom.
   */
  protected readonly address = orderAddress(
    inject(ActivatedRoute).snapshot.queryParamMap,
    this.workCentre.inForce.empresa,
  );
  protected readonly list = this.address.isTask ? '/tasks-today' : '/sell-orders';

  /** The one that was picked before is there until this one is opened. */
  protected readonly order = computed(() => this.picking.consolidate() && this.picked.order());
  /** Before that, whoever reads a code without looking hears that it isn't noted. */
  protected readonly isPicking = computed(() => !!this.order() && !this.individuals.isChoiceDue());
  protected readonly orderName = computed(
    () => `${this.address.numped} (${this.picking.consolidate()?.codigo})`,
  );
  /**
   * join writes a missing text as nothing, and trim takes off the spaces left around: only
   * observPedCabecera 'Frágil' gives ' Frágil ', then 'Frágil'. Without any the result is empty.
   */
  protected readonly observaciones = computed(() => {
    const { observPedFijas, observPedCabecera, observPed } = this.order() ?? {};
    return [observPedFijas, observPedCabecera, observPed].join(' ').trim();
  });

  /**
   * ShownLines calls inject and effect, which work only while the page is being constructed; made
   * later it would throw.
   */
  protected readonly lines = new ShownLines();
  protected readonly lineKey = lineKey;

  async ionViewWillEnter(): Promise<void> {
    await this.pickOrLeave(() => this.picking.begin(this.address));
  }

  /** Somebody takes up the device again. */
  protected async comeBack(): Promise<void> {
    // The event also comes when the page is hidden. While an order is being sent nothing is
    // fetched, as that would replace the lines under way.
    if (document.visibilityState !== 'visible' || this.picking.isLeft || this.end.isSending) return;
    await this.pickOrLeave(async () => {
      try {
        return await this.picking.comeBack();
      } catch (failure) {
        // True keeps the page open: without a connection people can go on picking. Other failures
        // lead out of the page.
        if (isOutage(failure)) return true; // it goes on as before
        throw failure;
      }
    });
  }

  /**
   * `open` answers true to stay. False leaves without a word, while a failure leaves first and is
   * then thrown on.
   */
  private async pickOrLeave(open: () => Promise<boolean>): Promise<void> {
    try {
      if (!(await open())) await this.leave();
    } catch (failure) {
      // Picking outlasts the page for as long as its calls run, so a late failure is dropped here
      // instead of being shown on another page.
      if (this.picking.isLeft) return; // nobody waits for it
      await this.leave();
      throw failure;
    }
  }

  /**
   * Runs whichever way the page is left. picking.leave sets isLeft before its first await, so
   * calls still under way see at once that they are to stop.
   */
  ionViewWillLeave(): void {
    this.lines.resting.clear();
    void this.picking.leave();
  }

  /** Without one somebody is to be chosen. */
  protected pickFor(individuo?: Individuo): void {
    this.individuals.choose(individuo);
    this.lines.resting.giveWay();
  }

  /**
   * For a task a tap is never enough, whatever the setting says.
   */
  protected readonly isTapEnough = computed(
    () => !!this.settings.value(SETTING.PICKING_VENTA_VALIDAR_CON_CLICK) && !this.address.isTask,
  );
  protected readonly allowMatchQuantities = allowMatchQuantities;

  protected igualarUnidadesValidadas(key: string): void {
    this.picked.change(key, withAllPicked);
  }

  /**
   * makeWay may answer false, and then nothing is weighed.
   */
  protected readonly pesarArticulo = oneAtATime(async (key: string) => {
    if (await this.opener.makeWay()) await this.weighing.pesarArticulo(key);
  });

  protected showOrderObservations(): void {
    void this.overlays.tell(this.observaciones(), 'CLOSE');
  }

  /**
   * False keeps the page open: a question wasn't answered, nothing was saved, or only a part was
   * sent and picking goes on.
   */
  protected readonly processOrder = oneAtATime(async () => {
    if (await this.end.processOrder()) await this.leave();
  });

  readonly readsOn = true;
  /** What the device has no room for goes with the page. */
  hasWork(): boolean {
    return this.picked.copy.isLacking;
  }

  /**
   * True only during the save itself, not while the questions before it are open.
   */
  isBeingSent(): boolean {
    return this.end.isSending;
  }

  /**
   * Once the page is left, going back again would take people away from wherever they are by then.
   */
  private async leave(): Promise<void> {
    if (!this.picking.isLeft) await goBack(this.nav, this.list);
  }
}
