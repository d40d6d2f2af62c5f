import { computed, inject, Injectable, signal } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';

import { numberOrZero } from '../../../domain/rounding';
import { SETTING } from '../../../models/settings';
import { HelperService } from '../../../services/helper.service';
import { KeptWork } from '../../../services/kept-work';
import { Overlays } from '../../../services/overlays';
import { RecordLock } from '../../../services/record-lock';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { OrderAddress } from '../order-address';
import {
  ConsolidadoPreparacion,
  OPENABLE_ORDER_STATES,
  PedidoCentral,
  PedidoCentralLinea,
} from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { filterOrderByConsolidate, lineFrom, ReceivedOrder, withPicked } from '../picked/order-lines';
import { isComplete } from '../picked/line-rules';
import { KeptOrder, PickedOrder } from '../picked/picked-order';
import { PickingSaves } from '../sending/picking-saves';
import { computeIndividuosFromLineas, contactOf, Individuo, isOpen } from './individuals';
import { NO_LINES, noConsolidate, ONE_COLUMN } from './words';

/** The picking of one page: the server holds a part of an order for it, from its choice until the page is left. */
@Injectable()
export class Picking {
  private readonly helper = inject(HelperService);
  private readonly kept = inject(KeptWork);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly picked = inject(PickedOrder);
  private readonly saves = inject(PickingSaves);
  private readonly settings = inject(SettingsService);
  private readonly sheets = inject(ActionSheetController);
  private readonly texts = inject(Texts);

  address!: OrderAddress;
  private readonly chosen = signal<ConsolidadoPreparacion | undefined>(undefined);
  readonly consolidate = this.chosen.asReadonly();
  private lock?: RecordLock;
  /** Others may be picking the rest of the order. */
  isInParts = false;
  isLeft = false;

  private readonly individuos = signal<readonly Individuo[]>([]);
  readonly pendingIndividuos = computed(() => this.individuos().filter(({ pendiente }) => pendiente));
  /** Goods are picked for one person after the other. */
  readonly useIndividuoWorkflow = computed(
    () =>
      this.individuos().length > 1 &&
      this.address.isTask &&
      this.pendingIndividuos().some(({ contacto }) => !this.acceptedShort().has(contacto)),
  );
  private readonly selected = signal<Individuo | undefined>(undefined);
  readonly selectedIndividuo = this.selected.asReadonly();
  readonly awaitingIndividuoSelection = computed(() => this.useIndividuoWorkflow() && !this.selected());
  readonly shouldShowIndividuoSelector = computed(() => this.pendingIndividuos().length > 1);
  /** Whose goods were saved although something is missing: there is no more of it. */
  private readonly acceptedShort = signal<ReadonlySet<number>>(new Set());

  /** Those of the person for whom goods are being picked, or all. */
  readonly displayedLineas = computed(() => this.lineasOf(this.selected()));

  /**
   * For goods that are in somebody's hand: the same lines, whoever is chosen by then; none when nobody was chosen yet, or
   * the order was left.
   */
  lineasInHand(): () => readonly PedidoCentralLinea[] | undefined {
    const individuo = this.selected();
    const isStillOpen = this.awaitingIndividuoSelection() ? () => false : this.picked.stillOpen();
    return () => (isStillOpen() ? this.lineasOf(individuo) : undefined);
  }

  /** Under which the device keeps it, and it is sent. */
  get name(): string {
    const { empresa, numped } = this.address;
    const restaurante = this.settings.value(SETTING.COD_RESTAURANTE);
    return ['sell_orders_numped', empresa, restaurante, numped, this.chosen()?.codigo].join('_');
  }

  /** False when there is nothing to pick: somebody thought better of it, or has left meanwhile. */
  async begin(address: OrderAddress): Promise<boolean> {
    this.address = address;
    this.isLeft = false;
    this.picked.close();
    if (await this.saves.learn(address)) return false;
    const consolidates = await this.overlays.loading('A:LOADING_ORDER', () => this.getConsolidates());
    this.isInParts = consolidates.length > 1;
    const consolidate = await this.selectConsolidate(consolidates);
    if (!consolidate || this.isLeft) return false;
    if (Number(consolidate.columnas) !== 1) throw new Error(ONE_COLUMN);
    this.chosen.set(consolidate);
    const lock = this.pedidos.bloqueo(address, consolidate);
    this.lock = lock;
    await this.overlays.loading('A:LOADING_ORDER', () =>
      lock.hold(() => this.pedidos.bloquear(address, consolidate)),
    );
    return this.load(consolidate);
  }

  /** As the server has it now, once it has the lines that were sent. What was picked otherwise, or since, stays. */
  async reloadOrderKeepingConsolidate(sent: readonly PedidoCentralLinea[]): Promise<void> {
    const consolidate = this.chosen();
    if (!consolidate) return;
    const order = await this.overlays.loading('A:LOADING_ORDER', () => this.getOrderFromApi(consolidate));
    const news = this.picked.lines().filter((line) => line.sin_enviar && !sent.includes(line));
    const short = sent.filter((line) => !isComplete(line)).map(contactOf);
    this.acceptedShort.update((all) => new Set([...all, ...short]));
    this.show(consolidate, { ...order, lineas: withPicked(order.lineas, news) }, false);
    void this.picked.keep();
  }

  selectIndividuo(individuo: Individuo): void {
    this.acceptedShort.update((all) => new Set([...all].filter((one) => one !== individuo.contacto)));
    this.selected.set(individuo);
  }

  changeIndividuo(): void {
    if (this.shouldShowIndividuoSelector()) this.selected.set(undefined);
  }

  /** With what is picked for the chosen one the order is done. Goods for nobody in particular are picked last. */
  willAllIndividuosBeCompleteAfterSave(): boolean {
    if (!this.useIndividuoWorkflow()) return true;
    const contacto = this.selected()?.contacto;
    return !this.picked.lines().some((line) => {
      const whose = contactOf(line);
      return whose !== contacto && !this.acceptedShort().has(whose) && isOpen(line);
    });
  }

  /** After a refusal: it may be another device's by now, which keeps it when this one leaves. */
  async holdOn(): Promise<void> {
    const consolidate = this.chosen();
    if (consolidate) await this.lock?.hold(() => this.pedidos.bloquear(this.address, consolidate));
  }

  /** The server has it: nothing more is picked, and nothing is kept. */
  async end(): Promise<void> {
    this.picked.end();
    void this.lock?.release();
    this.lock = undefined; // leaving would ask for it again if nobody answers
    await this.kept.done(this.name);
  }

  /** What was picked stays on the device; others may go on with the rest. */
  async leave(): Promise<void> {
    this.isLeft = true;
    const released = this.lock?.release();
    this.lock = undefined;
    await this.picked.keep();
    if (await this.picked.copy.leave()) return;
    const reply = (await released)?.reply;
    if (reply) this.helper.displayToast(reply, { color: 'secondary', duration: 2500 });
  }

  private lineasOf(individuo: Individuo | undefined): readonly PedidoCentralLinea[] {
    const lines = this.picked.lines();
    return individuo ? lines.filter((line) => contactOf(line) === individuo.contacto) : lines;
  }

  private async getConsolidates(): Promise<ConsolidadoPreparacion[]> {
    const estado = await this.pedidos.estado(this.address).catch(() => undefined);
    if (estado && !OPENABLE_ORDER_STATES.includes(estado)) {
      throw new Error(`${this.texts.get('E:ORDER_NOT_OPENABLE')} (${estado})`);
    }
    const all = await this.pedidos.consolidados(this.address);
    const withData = all.filter(({ datos }) => !!datos?.length && !datos.some(Array.isArray));
    if (!withData.length) throw new Error(noConsolidate(this.address.numped));
    return withData;
  }

  private async selectConsolidate(
    consolidates: readonly ConsolidadoPreparacion[],
  ): Promise<ConsolidadoPreparacion | undefined> {
    if (consolidates.length === 1 || this.isLeft) return consolidates[0];
    const sheet = await this.sheets.create({
      header: 'Consolidados',
      backdropDismiss: false, // the second tap on the order would land there
      buttons: [
        ...consolidates.map((consolidate) => ({ text: consolidate.nombre, data: consolidate })),
        { text: this.texts.get('CANCEL'), role: 'cancel' },
      ],
    });
    await sheet.present();
    return (await sheet.onDidDismiss<ConsolidadoPreparacion | undefined>()).data;
  }

  /** What was picked here before goes on, or the order begins anew: then the device forgets it once the order is here. */
  private async load(consolidate: ConsolidadoPreparacion): Promise<boolean> {
    if (this.isLeft) return false;
    const kept = await this.keptOrder();
    const ask = () => this.overlays.loading('A:LOADING_ORDER', () => this.getOrderFromApi(consolidate));
    // Others may have gone on with it, or changed it: what they did isn't undone by what lay here.
    const latest = await (kept ? ask().catch(() => undefined) : ask());
    if (this.isLeft) return false;
    const goesOn = kept && (await this.overlays.decide({ message: 'A:ORDER_PARTIAL_VALIDATE' }));
    if (this.isLeft || (kept && goesOn === undefined)) return false;
    const order = kept && goesOn ? resumed(kept, consolidate, latest) : (latest ?? (await ask()));
    if (!order.lineas.length) throw new Error(NO_LINES);
    if (this.isLeft) return false;
    if (kept && !goesOn) await this.kept.done(this.name);
    this.show(consolidate, order, !!goesOn);
    return true;
  }

  /** The number alone may be that of an order of another year. */
  private async keptOrder(): Promise<ReceivedOrder | undefined> {
    await this.kept.change(withoutUnchanged).catch(() => undefined);
    const { order } = (await this.kept.read<KeptOrder>(this.name)) ?? {};
    const year = numberOrZero(order?.lineas?.[0]?.anyped);
    return order?.sin_cambios || (year && year !== this.address.anyped) ? undefined : order;
  }

  private async getOrderFromApi(consolidate: ConsolidadoPreparacion): Promise<PedidoCentral> {
    const order = await this.pedidos.abrir(this.address);
    return { ...order, lineas: filterOrderByConsolidate(order.lineas, consolidate) };
  }

  private show(consolidate: ConsolidadoPreparacion, order: PedidoCentral, isKept: boolean): void {
    this.picked.open(this.name, consolidate, order, isKept);
    this.individuos.set(computeIndividuosFromLineas(order.lineas));
    const [only, ...others] = this.pendingIndividuos();
    this.selected.set(this.useIndividuoWorkflow() && !others.length ? only : undefined);
  }
}

/** What was picked here before, in the order as the server has it by now. */
function resumed(
  kept: ReceivedOrder,
  consolidate: ConsolidadoPreparacion,
  latest?: PedidoCentral,
): PedidoCentral {
  const lineas = filterOrderByConsolidate((kept.lineas ?? []).map(lineFrom), consolidate);
  if (!latest) return { ...kept, lineas };
  const { num_bultos, observReparto, entrega_sin_enviar } = kept;
  const delivery = entrega_sin_enviar ? { num_bultos, observReparto, entrega_sin_enviar } : {};
  return { ...latest, ...delivery, lineas: withPicked(latest.lineas, lineas) };
}

/** Nobody is offered an order in which nothing was picked: with many of them, each change takes long to write. */
const withoutUnchanged = (works: Readonly<Record<string, unknown>>): Record<string, undefined> =>
  Object.fromEntries(
    Object.entries(works)
      .filter(([, work]) => (work as KeptOrder | null)?.order?.sin_cambios)
      .map(([name]) => [name, undefined]),
  );
