import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { isGiven } from '../../domain/rounding';
import { filterValue, quoted, segment } from '../../domain/server/path';
import { Numeric } from '../../models/numeric';
import { Ruta } from '../../models/ruta';
import { SETTING } from '../../models/settings';
import { ArticleService } from '../../services/articles/article.service';
import { Duty } from '../../services/centre/duty';
import { WorkCentre } from '../../services/centre/work-centre';
import { HeldRecords } from '../../services/kept/held-records';
import { RecordLock } from '../../services/kept/record-lock';
import { ApiError } from '../../services/server/api-error';
import { ApiService, QueryParams } from '../../services/server/api.service';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { CodigoArticulo } from './codes/reading';
import { PedidoListado } from './list/listed-order';
import { lineFrom, ReceivedLine, ReceivedOrder } from './order/order-lines';
import { PiezaLeida } from './pack/served';
import { ConsolidadoPreparacion, OrderKey, PedidoCentral, PedidoCentralLinea } from './pedido-venta';
import { OrderToSave } from './sending/order-to-save';

const PEDIDO = 'api/ElementoGestion/PedidoCentral';
const BLOQUEO = `${PEDIDO}/BloqueoConsolidado`;

/** What the server says to the end of the picking. */
export type PedidoGuardado = string | boolean | { status?: string; message?: string } | null;

/** The orders that restaurants place with the central kitchen. */
@Injectable({ providedIn: 'root' })
export class PedidosVentaService {
  private readonly api = inject(ApiService);
  private readonly articles = inject(ArticleService);
  private readonly held = inject(HeldRecords);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);
  private readonly texts = inject(Texts);

  /** Nothing when the server doesn't say. */
  async estado(key: OrderKey): Promise<string | undefined> {
    const { empresa, numped } = key;
    const query = { empresa, numped: String(numped) };
    const order = await this.api.get<Partial<PedidoCentral> | null>(`${PEDIDO}/${orderPath(key)}`, query);
    return order?.estado;
  }

  async consolidados(key: OrderKey): Promise<ConsolidadoPreparacion[]> {
    return listOf(await this.api.get(`${PEDIDO}/ConsolidadoPreparacion/all/${orderPath(key)}`));
  }

  /** Keeps the other devices from a part of the order. */
  bloqueo(key: OrderKey, consolidado: ConsolidadoPreparacion): RecordLock {
    return new RecordLock(this.held, {
      name: `${this.texts.get('ORDER')} ${key.numped}`,
      ask: this.pedirBloqueo(key, consolidado),
      free: { method: 'POST', path: `${BLOQUEO}/desbloquea/${partPath(key, consolidado)}`, body: {} },
    });
  }

  async bloquear(key: OrderKey, consolidado: ConsolidadoPreparacion): Promise<void> {
    const { path, query } = this.pedirBloqueo(key, consolidado);
    await this.api.get(path, query);
  }

  private pedirBloqueo(key: OrderKey, consolidado: ConsolidadoPreparacion) {
    const query = {
      bloquea: 'S',
      token_dispositivo_bloqueo: this.duty.inForce().device.token_config ?? '',
      client_id_bloqueo: this.settings.value(SETTING.CLIENT_ID) ?? '',
    };
    return { path: `${BLOQUEO}/${partPath(key, consolidado)}`, query };
  }

  /** The order with its lines. */
  async abrir(key: OrderKey): Promise<PedidoCentral> {
    const order = await this.api.get<ReceivedOrder | null>(`${PEDIDO}/${orderPath(key)}`, {
      empresa: key.empresa,
      restaurante: this.workCentre.inForce.restaurante,
      numped: String(key.numped),
      add_datos_articulo: 'S',
      add_detalle_lineas_si_combinado_lote: 'S',
    });
    if (!order) throw new ApiError('El servidor no ha enviado el pedido', 200, order, '');
    return { ...order, lineas: listOf<ReceivedLine>(order.lineas).map(lineFrom) };
  }

  guardar(key: OrderKey, picked: OrderToSave): Promise<PedidoGuardado> {
    return this.api.put(`${PEDIDO}/${orderPath(key)}`, picked);
  }

  /** What a code stands for, and what is in stock of its lot. */
  leerCodigo(empresa: string, code: string): Promise<CodigoArticulo | null> {
    return this.articles.codigoEan([empresa, code]);
  }

  /** The same in the store from which an order is picked. */
  leerCodigoDeAlmacen(
    { empresa }: PedidoCentralLinea,
    { restaurante, almacen }: PedidoCentral,
    code: string,
  ): Promise<PiezaLeida | null> {
    return this.articles.codigoEan([empresa, restaurante, almacen, code]);
  }

  /** Records what was taken for a pack, and gives its line as it stands then. */
  async guardarPack(
    { numped }: PedidoCentral,
    { empresa, anyped, articulo, ordlin, tipoDetalle, control }: PedidoCentralLinea,
    picked: object,
  ): Promise<ReceivedLine[] | null> {
    const line = [empresa, numped, anyped, articulo, ordlin].map(segment);
    const kind = [tipoDetalle, control].map((code) => (isGiven(code) ? segment(code) : '')); // the server may leave it empty
    const codes = [...line, ...kind].join('/');
    return this.api.put(`api/ElementoGestion/PedidoCentralLinea/multiple/${codes}`, picked);
  }

  /** The lots in stock that answer to all of it; `lote` is what somebody typed. */
  async lotes(stock: Record<string, Numeric>, lote: string): Promise<{ lote?: string | null }[]> {
    const where = Object.entries(stock).map(([field, value]) => `${field} = ${filterValue(value)}`);
    if (lote) where.push(sameLot(lote));
    return listOf(await this.api.get('api/ElementoGestion/StockLotes/all', { where: where.join(' and ') }));
  }

  /** The orders that a query asks for. */
  async lista(query: QueryParams): Promise<PedidoListado[]> {
    return recordsOf(await this.api.get(`${PEDIDO}/all`, query));
  }

  async rutas(query: QueryParams): Promise<Ruta[]> {
    return listOf(await this.api.get('api/ElementoGestion/Ruta/all', query));
  }
}

const orderPath = ({ empresa, anyped, numped }: OrderKey): string =>
  [empresa, anyped, numped].map(segment).join('/');

const partPath = (key: OrderKey, { codigo }: ConsolidadoPreparacion): string =>
  `${orderPath(key)}/${segment(codigo)}`;

/** A number may have been typed with zeros before it. As texts: compared with a number, "L-7" would equal 0. */
function sameLot(lote: string): string {
  const isNumber = lote.trim() !== '' && Number.isFinite(Number(lote));
  const whole = isNumber ? Number.parseInt(lote, 10) : NaN;
  const texts = Number.isNaN(whole) ? [lote] : [lote, String(whole)];
  return `(${texts.map((text) => `lote = ${quoted(text)}`).join(' or ')})`;
}

/** A list may come as an object of its entries. */
const recordsOf = <T>(reply: unknown): T[] =>
  typeof reply === 'object' && reply ? (Object.values(reply) as T[]) : [];
