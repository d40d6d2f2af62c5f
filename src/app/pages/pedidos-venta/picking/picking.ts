import { inject, Injectable, signal } from '@angular/core';

import { numberOrZero } from '../../../domain/rounding';
import { WorkCentre } from '../../../services/centre/work-centre';
import { KeptWork } from '../../../services/kept/kept-work';
import { RecordLock } from '../../../services/kept/record-lock';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { KEPT_ORDER, KeptOrder, resumed, withoutSpent } from '../order/kept-order';
import { filterOrderByConsolidate, ReceivedOrder, withPicked } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { OrderAddress } from '../order-address';
import { ConsolidadoPreparacion, PedidoCentral, PedidoCentralLinea } from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { PickingSaves } from '../sending/picking-saves';
import { ConsolidateChoice } from './consolidate-choice';
import { Individuals } from './individuals';
import { NO_LINES, ONE_COLUMN } from './words';

/** The picking of one page: the server holds a part of an order for it, from its choice until the page is left. */
@Injectable()
export class Picking {
  private readonly choice = inject(ConsolidateChoice);
  private readonly helper = inject(HelperService);
  private readonly individuals = inject(Individuals);
  private readonly kept = inject(KeptWork);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly picked = inject(PickedOrder);
  private readonly saves = inject(PickingSaves);
  private readonly workCentre = inject(WorkCentre);

  address!: OrderAddress;
  private readonly chosen = signal<ConsolidadoPreparacion | undefined>(undefined);
  readonly consolidate = this.chosen.asReadonly();
  private lock?: RecordLock;
  /** Others may be picking the rest of the order. */
  isInParts = false;
  isLeft = false;

  /** Under which the device keeps it, and it is sent. */
  get name(): string {
    const { empresa, numped } = this.address;
    const restaurante = this.workCentre.inForce.restaurante;
    return [KEPT_ORDER, empresa, restaurante, numped, this.chosen()?.codigo].join('_');
  }

  /** False when there is nothing to pick: somebody thought better of it, or has left meanwhile. */
  async begin(address: OrderAddress): Promise<boolean> {
    this.address = address;
    this.isLeft = false;
    this.picked.close();
    if (await this.saves.learn(address)) return false;
    const consolidates = await this.loading(() => this.choice.read(address));
    this.isInParts = consolidates.length > 1;
    const consolidate = this.isLeft ? undefined : await this.choice.ask(consolidates);
    if (!consolidate || this.isLeft) return false;
    if (Number(consolidate.columnas) !== 1) throw new Error(ONE_COLUMN);
    this.chosen.set(consolidate);
    this.lock = this.pedidos.bloqueo(address, consolidate);
    await this.loading(() => this.holdOn());
    return this.load(consolidate);
  }

  /** As the server has it now, once it has the lines that were sent. What was picked otherwise, or since, stays. */
  async reload(sent: readonly PedidoCentralLinea[]): Promise<void> {
    const consolidate = this.chosen();
    if (!consolidate) return;
    const order = await this.read(consolidate);
    const news = this.picked.lines().filter((line) => line.sin_enviar && !sent.includes(line));
    this.individuals.saved(sent);
    this.show(consolidate, { ...order, lineas: withPicked(order.lineas, news) }, false);
    void this.picked.keep();
  }

  /**
   * While the device slept somebody may have freed the order, and another device gone on with it: what was done there
   * isn't undone from here. Fails when it is no longer to be picked here; false when an earlier try has closed it.
   */
  async comeBack(): Promise<boolean> {
    const consolidate = this.chosen();
    const isStillOpen = this.picked.stillOpen();
    if (!consolidate || !isStillOpen()) return true;
    if (await this.saves.learn(this.address)) return false;
    await this.holdOn();
    const { estado, lineas } = await this.pedidos.abrir(this.address);
    if (!isStillOpen()) return true;
    this.choice.check(estado);
    const latest = filterOrderByConsolidate(lineas, consolidate);
    if (latest.length) this.picked.setLines(withPicked(latest, this.picked.lines())); // none: a server in trouble
    return true;
  }

  /** Asks for it, also after a refusal: it may be another device's by now, which keeps it when this one leaves. */
  async holdOn(): Promise<void> {
    const consolidate = this.chosen();
    if (consolidate) await this.lock?.hold(() => this.pedidos.bloquear(this.address, consolidate));
  }

  /** The server has it: nothing more is picked, and nothing is kept. `isFreed`: others may have the order by now. */
  async end(isFreed: boolean): Promise<void> {
    this.picked.end();
    void (isFreed ? this.lock?.forget() : this.lock?.release());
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

  /** What was picked here before goes on, or the order begins anew: then the device forgets it once the order is here. */
  private async load(consolidate: ConsolidadoPreparacion): Promise<boolean> {
    if (this.isLeft) return false;
    const kept = await this.keptOrder();
    // Others may have gone on with it, or changed it: what they did isn't undone by what lay here.
    const latest = await (kept ? this.read(consolidate).catch(() => undefined) : this.read(consolidate));
    if (this.isLeft) return false;
    const goesOn =
      kept && (await this.overlays.decide({ message: 'A:ORDER_PARTIAL_VALIDATE', readsOn: true }));
    if (this.isLeft || (kept && goesOn === undefined)) return false;
    const order =
      kept && goesOn ? resumed(kept, consolidate, latest) : (latest ?? (await this.read(consolidate)));
    if (this.isLeft) return false;
    this.show(consolidate, order, !!goesOn);
    if (kept && !goesOn) await this.kept.done(this.name);
    return true;
  }

  /** The number alone may be that of an order of another year. */
  private async keptOrder(): Promise<ReceivedOrder | undefined> {
    await this.kept.change((works) => withoutSpent(works, this.name)).catch(() => undefined);
    const { order } = (await this.kept.read<KeptOrder>(this.name)) ?? {};
    const year = numberOrZero(order?.lineas?.[0]?.anyped);
    return order?.sin_cambios || (year && year !== this.address.anyped) ? undefined : order;
  }

  private async read(consolidate: ConsolidadoPreparacion): Promise<PedidoCentral> {
    const order = await this.loading(() => this.pedidos.abrir(this.address));
    return { ...order, lineas: filterOrderByConsolidate(order.lineas, consolidate) };
  }

  private loading<T>(work: () => Promise<T>): Promise<T> {
    return this.overlays.loading('A:LOADING_ORDER', work);
  }

  /** Fails when there is nothing to pick: what was picked before stays as it is. */
  private show(consolidate: ConsolidadoPreparacion, order: PedidoCentral, isKept: boolean): void {
    if (!order.lineas.length) throw new Error(NO_LINES);
    this.picked.open(this.name, consolidate, order, isKept);
    this.individuals.begin(this.address.isTask ? order.lineas : []);
  }
}
