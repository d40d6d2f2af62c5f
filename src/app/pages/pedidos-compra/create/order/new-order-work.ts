import { computed, inject, Injectable, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { today } from '../../../../domain/formats';
import { isGiven } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { DetallePedidoCompra, PedidoCompra } from '../../../../models/pedido-compra';
import { CurrentUser } from '../../../../services/centre/current-user';
import { DeviceCopy } from '../../../../services/kept/device-copy';
import { Texts } from '../../../../services/texts';
import { withBarcodes } from '../../lines/order-line';
import { OrderInfo } from '../../order-info/order-info';
import { PedidosCompraService, SurtidoProveedor } from '../../pedidos-compra.service';
import { isForOneProvider, NewOrderAddress, typeOf } from './address';
import { PedidoGuardado, resumed, savedOrderName, toKeep } from './kept-order';
import { LineaNueva, priced } from './new-line';
import { AskedArticle, cartOf, emptyOrder, NewOrder, withArticle, withProposal } from './new-order';

/** The order that a page makes: as it is shown, and as the device keeps it until it is sent. */
@Injectable()
export class NewOrderWork {
  private readonly pedidos = inject(PedidosCompraService);
  private readonly texts = inject(Texts);
  private readonly user = inject(CurrentUser).user;

  private readonly route = inject(ActivatedRoute).snapshot;
  readonly address: NewOrderAddress = {
    ...this.route.params,
    // As the menu option allows it, whatever is typed into the address.
    es_pedido_agrupado: this.route.data['es_pedido_agrupado'] as string | undefined,
  };
  readonly type = typeOf(this.address);
  /** It goes to one provider, who has to know when. */
  readonly isForOneProvider = isForOneProvider(this.type);
  /** Under which the device keeps it. */
  readonly name = savedOrderName(this.address);

  private readonly made = signal<NewOrder | undefined>(undefined);
  /** None until it has been loaded. */
  readonly order = this.made.asReadonly();
  readonly cart = computed(() => {
    const order = this.made();
    return order ? cartOf(order) : [];
  });
  readonly simbolo_divisa = computed(() => this.made()?.header?.simbolo_divisa || '€');
  /** Price levels are numbers; who has none, and an order that names none, changes nothing. */
  readonly permitirEditarPrecios = computed(() =>
    this.mayEditPrices(this.made()?.autorizacion_mod_precios_coste),
  );
  /** The name of its restaurant. */
  readonly restaurant = computed(
    () => this.address.restaurant_name || this.made()?.header?.nombre_restaurante,
  );
  /** What people are told of it wherever they work on it. */
  readonly info = computed((): OrderInfo => {
    const restaurant = this.restaurant();
    const { template_id, warehouse_name: warehouse } = this.address;
    const blank = { numped: '', empresa: '', restaurante: '', nombre_restaurante: restaurant };
    return {
      order: this.made()?.header ?? blank,
      restaurant,
      warehouse,
      isNewOrder: true,
      isNewOrderWithTemplate: !!template_id,
      only_one_provider: this.isForOneProvider,
    };
  });

  readonly copy = new DeviceCopy();

  /** Not before people have said what becomes of an earlier one, nor after the server has it. */
  private mayKeep = false;
  /** People have gone, or it was sent: what comes now finds its place once they go on with it. */
  isOver = false;
  /** It is on its way: only its answer says what to do next. */
  isBeingSent = false;

  /** Before anything is loaded. */
  begin(): void {
    this.mayKeep = this.isOver = false;
    this.copy.begin();
    this.made.set(undefined);
  }

  /** Gives what the house has noted on the provider. One that begins empty is there at once. */
  async load(): Promise<string> {
    const { type } = this;
    if (type === 'Grouped') {
      this.made.set(emptyOrder(type));
      return '';
    }
    const reply = await this.propose({ proveedor: this.address.provider_id });
    if (!reply.lineas) throw new Error(reply.error ?? this.texts.get('LIST_NOT_LOADED'));
    this.made.set(withProposal(emptyOrder(type), reply));
    return reply.observ_internas_proveedor ?? '';
  }

  /** From here on it is kept. Goes on with what the device has of an earlier one; false when that is no order. */
  async goOn(kept?: PedidoGuardado): Promise<boolean> {
    if (kept && this.type === 'Grouped') await this.openLines(kept);
    this.mayKeep = true;
    if (!kept) return true;
    const order = this.made();
    const { cabecera, lineas } = kept;
    if (!order || !lineas || (!cabecera && order.type !== 'Grouped')) return false;
    const level = order.autorizacion_mod_precios_coste ?? kept.autorizacion_mod_precios_coste;
    this.made.set(resumed(order, kept, this.mayEditPrices(level)));
    this.copy.begin(true);
    return true;
  }

  /**
   * An order that begins empty has opened without its lines. Those of another day are asked for anew, each by itself, as
   * prices move on; what isn't answered stays as it was kept.
   */
  private async openLines({ lineas, day }: PedidoGuardado): Promise<void> {
    const lines = lineas ?? [];
    if (day === today()) {
      this.made.update((order) => order && { ...order, lines });
      return;
    }
    const proposals = lines.map(({ proveedor, articulo, num_linea_surtido: num_linea }) =>
      this.propose({ proveedor, articulo, num_linea }),
    );
    for (const proposal of await Promise.allSettled(proposals)) {
      if (proposal.status === 'fulfilled' && proposal.value.lineas)
        this.made.update((order) => order && withArticle(order, proposal.value));
    }
  }

  /** What the server proposes: for a provider or a template, or for one article of what a provider supplies. */
  propose({ proveedor, articulo, num_linea }: SurtidoProveedor): Promise<DetallePedidoCompra> {
    return this.pedidos.surtidos({
      proveedor: orNull(proveedor),
      debe_existir: 'N',
      devolver_descripciones_articulos: 'S',
      devolver_codigos_ean: 'S',
      devolver_autorizacion_mod_precios_coste: 'S',
      devolver_observaciones_internas_proveedor: 'S',
      template_id: this.address.template_id ?? '',
      idArticulo_surtido: orNull(articulo),
      numLineaSurtido: orNull(num_linea),
      almacen: orNull(this.address.warehouse),
    });
  }

  /** What follows from a change of a line is worked out, shown and kept. */
  change(id: number, change: Partial<LineaNueva>): void {
    const changed = (line: LineaNueva) => priced({ ...line, ...change, isUntouched: false });
    this.alter(({ lines }) => ({ lines: lines.map((line, at) => (at === id ? changed(line) : line)) }));
  }

  /** Adds the article of a reply; it stands last. */
  add(reply: DetallePedidoCompra): void {
    this.alter((order) => withArticle(order, reply));
  }

  /** What was asked for and hasn't come is kept too. */
  ask(change: (asked: readonly AskedArticle[]) => readonly AskedArticle[]): void {
    this.alter(({ asked }) => ({ asked: change(asked) }));
  }

  /** Somebody has read what is noted on the providers. */
  endRemarks(): void {
    this.alter(() => ({ remarks: [] }));
  }

  /** What is noted on the order as a whole. */
  note(change: Partial<PedidoCompra>): void {
    const { empresa = '', restaurant_id: restaurante = '' } = this.address;
    this.alter(({ header }) => ({ header: { numped: '', empresa, restaurante, ...header, ...change } }));
  }

  /** Codes may have been given to its articles. */
  nameCodes(): void {
    this.alter(({ lines, barcodes }) => ({ lines: withBarcodes(lines, barcodes) }));
  }

  /** Keeps it as it stands. */
  save(): void {
    const order = this.made();
    if (order && this.mayKeep) void this.copy.write(this.name, toKeep(order, this.address.warehouse_name));
  }

  /** The server has it. */
  end(): void {
    this.isOver = true;
    this.mayKeep = false;
    this.copy.end();
  }

  async leave(): Promise<void> {
    this.isOver = true;
    await this.copy.leave();
  }

  private alter(change: (order: NewOrder) => Partial<NewOrder>): void {
    const order = this.made();
    if (!order || this.isOver) return;
    this.made.set({ ...order, ...change(order) });
    this.save();
  }

  private mayEditPrices(level: Numeric): boolean {
    const { autorizacion } = this.user().data;
    return isGiven(level) && isGiven(autorizacion) && Number(autorizacion) >= Number(level);
  }
}

/** As the server wants what there is none of. */
const orNull = (value: Numeric): string => String(value ?? 'null');
