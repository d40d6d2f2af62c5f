import { computed, inject, Injectable, signal } from '@angular/core';

import { isGiven } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { CodigoEan, DetallePedidoCompra, PedidoCompra } from '../../../../models/pedido-compra';
import { CurrentUser } from '../../../../services/current-user';
import { HelperService } from '../../../../services/helper.service';
import { KeptWork } from '../../../../services/kept-work';
import { Texts } from '../../../../services/texts';
import { withBarcodes } from '../../lines/order-line';
import { PedidosCompraService } from '../../pedidos-compra.service';
import { isForOneProvider, NewOrderAddress, savedOrderName, typeOf } from './address';
import { hasQuantity, LineaNueva, priced } from './new-line';
import {
  AskedArticle,
  cartOf,
  emptyOrder,
  NewOrder,
  PedidoGuardado,
  resumed,
  withArticle,
  withProposal,
} from './new-order';

/** The order that a page makes: as it is shown, and as the device keeps it until it is sent. */
@Injectable()
export class NewOrderWork {
  private readonly helper = inject(HelperService);
  private readonly kept = inject(KeptWork);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly texts = inject(Texts);
  private readonly user = inject(CurrentUser).user;

  private readonly made = signal<NewOrder | undefined>(undefined);
  /** None until it has been loaded. */
  readonly order = this.made.asReadonly();
  readonly cart = computed(() => {
    const order = this.made();
    return order ? cartOf(order) : [];
  });
  readonly simbolo_divisa = computed(() => this.made()?.order?.simbolo_divisa || '€');
  /** Price levels are numbers; who has none, and an order that names none, changes nothing. */
  readonly permitirEditarPrecios = computed(() =>
    this.mayEditPrices(this.made()?.autorizacion_mod_precios_coste),
  );
  /** The device has it as it stands. */
  private readonly stored = signal(false);
  readonly pedidoGuardado = this.stored.asReadonly();

  address: NewOrderAddress = {};
  /** Under which the device keeps it. */
  name = '';
  /** What was changed last didn't fit on the device: it goes with the page. */
  isUnkept = false;
  /** Not before people have said what becomes of an earlier one, nor after the server has it. */
  mayKeep = false;
  /** People have gone, or it was sent: what comes now finds its place once they go on with it. */
  private isOver = false;
  /** As they came: nobody has seen to them. */
  private untouched = new WeakSet<LineaNueva>();
  private keeping?: Promise<void>;
  private isBehind = false;

  /** Names the order of this page, before anything is loaded. */
  begin(address: NewOrderAddress): void {
    this.address = address;
    this.name = savedOrderName(address);
    this.mayKeep = this.isOver = this.isUnkept = false;
    this.stored.set(false);
    this.made.set(undefined);
  }

  /** Gives what the house has noted on the provider. One that begins empty is there at once. */
  async load(): Promise<string> {
    const { address } = this;
    const type = typeOf(address);
    if (type === 'Grouped') {
      this.made.set(emptyOrder(type));
      return '';
    }
    const reply = await this.propose({ proveedor: address.provider_id });
    if (!reply.lineas) throw new Error(reply.error ?? this.texts.get('LIST_NOT_LOADED'));
    if (address !== this.address) return '';
    const order = withProposal(emptyOrder(type), reply);
    this.untouched = new WeakSet(order.lines);
    this.made.set(order);
    return reply.observ_internas_proveedor ?? '';
  }

  /** Goes on with what the device has of it. False when that is no order. */
  resume(kept: PedidoGuardado): boolean {
    const order = this.made();
    const { cabecera, lineas } = kept;
    if (!order || !lineas || (!cabecera && order.type !== 'Grouped')) return false;
    const level = order.autorizacion_mod_precios_coste ?? kept.autorizacion_mod_precios_coste;
    this.made.set(resumed(order, kept, this.mayEditPrices(level)));
    this.stored.set(true);
    return true;
  }

  /** What the server proposes: for a provider or a template, or for one article of what a provider supplies. */
  propose({ proveedor = 'null', articulo = 'null', num_linea = 'null' }): Promise<DetallePedidoCompra> {
    return this.pedidos.surtidos({
      proveedor,
      debe_existir: 'N',
      devolver_descripciones_articulos: 'S',
      devolver_codigos_ean: 'S',
      devolver_autorizacion_mod_precios_coste: 'S',
      devolver_observaciones_internas_proveedor: 'S',
      template_id: this.address.template_id ?? '',
      idArticulo_surtido: articulo,
      numLineaSurtido: num_linea,
      almacen: this.address.warehouse ?? 'null',
    });
  }

  /** What follows from the change is worked out, shown and kept. Gives the line as it is then. */
  change(id: number, change: Partial<LineaNueva>): LineaNueva | undefined {
    const order = this.made();
    const line = order?.lines[id];
    if (!order || !line) return undefined;
    const next = priced({ ...line, ...change });
    this.publish({ ...order, lines: order.lines.map((other, at) => (at === id ? next : other)) });
    return next;
  }

  /** Adds the article of a reply; it stands last. */
  add(reply: DetallePedidoCompra): void {
    const order = this.made();
    if (order) this.publish(withArticle(order, reply));
  }

  /** What was asked for and hasn't come is kept too. */
  ask(change: (asked: readonly AskedArticle[]) => readonly AskedArticle[]): void {
    const order = this.made();
    if (order) this.publish({ ...order, asked: change(order.asked) });
  }

  /** Somebody has read what is noted on the providers. */
  endRemarks(): void {
    const order = this.made();
    if (order) this.publish({ ...order, remarks: [] });
  }

  /** What is noted on the order as a whole. */
  note(change: Partial<PedidoCompra>): void {
    const made = this.made();
    const { empresa = '', restaurant_id: restaurante = '' } = this.address;
    if (made)
      this.publish({ ...made, order: { numped: '', empresa, restaurante, ...made.order, ...change } });
  }

  /** Codes were given to articles. */
  rename(barcodes: CodigoEan[]): void {
    const order = this.made();
    if (order) this.made.set({ ...order, barcodes, lines: withBarcodes(order.lines, barcodes) });
  }

  /** Keeps it as it stands; with nothing ordered there is nothing to keep. */
  async save(): Promise<void> {
    this.isBehind = true;
    this.keeping ??= this.keep().finally(() => (this.keeping = undefined));
    await this.keeping;
  }

  end(): void {
    this.isOver = true;
    this.mayKeep = this.isUnkept = false;
    this.stored.set(false);
  }

  /** People learn where their work is. */
  async leave(): Promise<void> {
    this.isOver = true;
    await this.keeping;
    if (this.stored())
      this.helper.displayToast('ORDER_DATA_SAVE_EDIT_IN_SAME_DEVICE', { color: 'warning', duration: 8000 });
  }

  private publish(order: NewOrder): void {
    if (this.isOver) return;
    this.made.set(order);
    this.stored.set(false);
    void this.save();
  }

  /** One writing at a time, and the newest state last: somebody may type faster than a slow device writes. */
  private async keep(): Promise<void> {
    while (this.isBehind) {
      this.isBehind = false;
      const { name } = this;
      const order = this.made();
      if (!order || !this.mayKeep) return;
      const work = this.worthKeeping(order);
      try {
        await (work ? this.kept.keep(name, work) : this.kept.forget(name));
        this.isUnkept = false;
        if (!this.isBehind) this.stored.set(!!work);
      } catch (error) {
        this.isUnkept = true;
        this.helper.displayToast(['E:RECEPTION_NOT_KEPT', { error: this.texts.say(error as Error) }]);
      }
    }
  }

  /** The lines that are ordered, and those that somebody has set to 0: what was proposed for them doesn't come back. */
  private worthKeeping(order: NewOrder): PedidoGuardado | undefined {
    const { type, order: cabecera = null, remarks, autorizacion_mod_precios_coste } = order;
    const asked = order.asked.map(({ name, query, typed }) => ({ name, query, typed: typed() }));
    const isBegun = type === 'Grouped' && (order.lines.length || asked.length);
    if (!this.cart().length && !isBegun) return undefined;
    const lineas = order.lines.filter((line) => hasQuantity(line) || !this.untouched.has(line));
    return {
      ...{ type, cabecera, lineas, autorizacion_mod_precios_coste },
      warehouse_name: this.address.warehouse_name,
      ...(type === 'Grouped' && { asked, remarks }),
    };
  }

  private mayEditPrices(level: Numeric): boolean {
    const { autorizacion } = this.user().data;
    return isGiven(level) && isGiven(autorizacion) && Number(autorizacion) >= Number(level);
  }

  /** It goes to one provider, who has to know when. */
  get isForOneProvider(): boolean {
    return isForOneProvider(typeOf(this.address));
  }
}
