import { computed, inject, Injectable, signal } from '@angular/core';

import { numberOrZero } from '../../../domain/rounding';
import { DeviceCopy } from '../../../services/kept/device-copy';
import { DeviceStore, ENTRY } from '../../../services/kept/device-store';
import { ConsolidadoPreparacion, PedidoCentral, PedidoCentralLinea } from '../pedido-venta';
import { toKeep } from './kept-order';
import { lineKey } from './order-lines';

/** The order that is being picked, for all that show or change its lines. The device keeps every change. */
@Injectable({ providedIn: 'root' })
export class PickedOrder {
  private readonly store = inject(DeviceStore);

  private readonly opened = signal<PedidoCentral | undefined>(undefined);
  /** None until it has been loaded. */
  readonly order = this.opened.asReadonly();
  readonly lines = computed(() => this.opened()?.lineas ?? []);
  /** What of it is picked here. */
  private consolidate?: ConsolidadoPreparacion;
  readonly copy = new DeviceCopy();
  private name = '';
  private opening?: object;

  /** `isKept`: it is as the device has it, under this name. */
  open(name: string, consolidate: ConsolidadoPreparacion, order: PedidoCentral, isKept: boolean): void {
    this.name = name;
    this.consolidate = consolidate;
    this.opening = {};
    this.opened.set(order);
    this.copy.begin(isKept);
  }

  /** What was asked for while it was open may come later: whether it still belongs here. */
  stillOpen(): () => boolean {
    const { opening } = this;
    return () => !!opening && opening === this.opening;
  }

  /** Another one is to be opened. */
  close(): void {
    this.opening = undefined;
    this.opened.set(undefined);
    this.copy.begin();
  }

  /** The server has it: from now on nothing is kept. */
  end(): void {
    this.opening = undefined;
    this.copy.end();
  }

  line(key: string): PedidoCentralLinea | undefined {
    return this.lines().find((line) => lineKey(line) === key);
  }

  /** Puts what `alter` makes of a line in its place: the server doesn't have that yet. */
  change(key: string, alter: (line: PedidoCentralLinea) => PedidoCentralLinea): void {
    this.replace(key, (line) => ({ ...alter(line), sin_enviar: true }));
  }

  /** The same for a line that the server has as it will stand. */
  replace(key: string, alter: (line: PedidoCentralLinea) => PedidoCentralLinea): void {
    this.setLines(this.lines().map((line) => (lineKey(line) === key ? alter(line) : line)));
  }

  setLines(lineas: PedidoCentralLinea[]): void {
    const order = this.opened();
    if (!order) return;
    this.opened.set({ ...order, lineas });
    void this.keep();
  }

  /** What goes with the goods, as somebody has typed it here. */
  setDelivery(num_bultos: number, observReparto: string): void {
    const order = this.opened();
    if (!order) return;
    const isSame =
      numberOrZero(order.num_bultos) === num_bultos && (order.observReparto ?? '') === observReparto;
    if (isSame) return;
    this.opened.set({ ...order, num_bultos, observReparto, entrega_sin_enviar: true });
    void this.keep();
  }

  /** The same as the server has it, where nobody has typed anything here. */
  learnDelivery({ num_bultos, observReparto }: Pick<PedidoCentral, 'num_bultos' | 'observReparto'>): void {
    const order = this.opened();
    if (order && !order.entrega_sin_enviar) this.opened.set({ ...order, num_bultos, observReparto });
  }

  async keep(): Promise<void> {
    const order = this.opened();
    if (!order || !this.opening) return;
    await this.copy.write(this.name, toKeep(order));
  }

  private isNoting = false;
  /** The order as it was when a code was last taken, for whoever looks into the device after a mishap. */
  async noteReading(): Promise<void> {
    if (this.isNoting) return; // the one that waits takes the newest along
    this.isNoting = true;
    const newest = () => {
      this.isNoting = false;
      const order = this.opened();
      return order && { consolidate: this.consolidate?.codigo, order };
    };
    await this.store.set(ENTRY.LAST_ORDER_VALIDATION, newest).catch(() => undefined);
  }
}
