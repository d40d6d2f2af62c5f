import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { isGiven } from '../../domain/rounding';
import { filterValue, quoted, segment } from '../../domain/server/path';
import { Almacen, Restaurante } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { DetallePedidoCompra, PedidoCompra, PedidoCompraLinea } from '../../models/pedido-compra';
import { SETTING } from '../../models/settings';
import { WorkCentre } from '../../services/centre/work-centre';
import { HeldRecords } from '../../services/kept/held-records';
import { RecordLock } from '../../services/kept/record-lock';
import { ApiService, QueryParams } from '../../services/server/api.service';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';

const PEDIDO = 'api/ElementoGestion/PedidoCompra';
const ALBARAN = 'api/ElementoGestion/AlbaranCompras';

/** What a provider sends besides the goods. */
export type DocumentoCompra = 'delivery-note' | 'invoice';

/** Where the delivery notes of an order are. */
export type OrderKey = Pick<PedidoCompra, 'empresa' | 'restaurante'>;

/** A provider, as a new order begins with it. */
export interface Proveedor {
  empresa?: string;
  codigo: string;
  nom_comerc: string;
  /** How many articles it supplies. */
  cantidad_surtidos?: Numeric;
  /** It takes orders by e-mail. */
  forma_envio_email?: boolean;
}

/** What is ordered again and again. */
export interface Plantilla {
  codigo: string;
  nombre: string;
  /** "0" for several providers. */
  proveedor: string;
  nom_comerc: string;
  cantidad_surtidos?: Numeric;
}

/** An article that somebody supplies; one row for each provider. */
export interface ArticuloCompra {
  codigo: string;
  desc_corta: string;
  desc_larga?: string;
  cod_art_prov?: string;
  proveedor?: Numeric;
  /** "" when nobody supplies it. */
  proveedor_nom_comerc?: string;
  forma_envio_email?: boolean;
}

/** Where an article stands in what a provider supplies; nothing when nobody does. */
export interface SurtidoProveedor {
  proveedor?: Numeric;
  articulo?: Numeric;
  num_linea?: Numeric;
}

/** In place of the number of what it has made the server may say something. */
export const isNumber = (number: Numeric): boolean => isGiven(number) && !Number.isNaN(Number(number));

/** What the server made of a new order: its number, or a text in its place, and what people have to know. */
export interface PedidoCreado {
  num_pedido?: Numeric;
  mensaje_usuario?: string | null;
}

/** How many documents were read. */
export interface ResultadoLectura {
  qty_documents: Numeric;
  qty_documents_success: Numeric;
  qty_documents_fail?: Numeric;
}

/** The purchase orders of the back office, in the centre that the person works in. */
@Injectable({ providedIn: 'root' })
export class PedidosCompraService {
  private readonly api = inject(ApiService);
  private readonly held = inject(HeldRecords);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  /** The orders that a query asks for, and the warehouses to choose from. */
  async lista(query: QueryParams): Promise<{ pedidos: PedidoCompra[]; almacenes: Almacen[] }> {
    const reply = await this.api.get<{ objPedidos?: unknown; almacenes?: unknown }>(PEDIDO, query);
    return { pedidos: listOf(reply.objPedidos), almacenes: listOf(reply.almacenes) };
  }

  /** The lock of an order: the reply that has its lines brings it too. */
  bloqueo(numped: Numeric, historico = false): RecordLock {
    const order = `${this.centre()}/${segment(numped)}`;
    return new RecordLock(this.held, {
      name: `${this.texts.get('ORDER')} ${numped}`,
      ask: { path: `${PEDIDO}/pedido/${order}`, query: this.bloquea(), gives: 'pedido' },
      free: {
        method: 'POST',
        path: `${PEDIDO}/desbloquea/${order}`,
        body: { historico: String(historico) },
        laterBody: { historico: 'false' }, // by then somebody may look for it among those to receive
      },
    });
  }

  /** An order with its lines, locked for this device. */
  abrir(numped: Numeric, query: QueryParams = {}): Promise<DetallePedidoCompra> {
    return this.api.get(`${PEDIDO}/pedido/${this.centre()}/${segment(numped)}`, {
      ...query,
      devolver_descripciones_articulos: 'S',
      devolver_codigos_ean: 'S',
      ...this.bloquea(),
    });
  }

  /** The lines of an order, for a look at it: nobody is kept from it. */
  async lineas({ empresa, restaurante, numped }: PedidoCompra): Promise<PedidoCompraLinea[]> {
    const order = [empresa, restaurante, numped].map(segment).join('/');
    return listOf((await this.api.get<DetallePedidoCompra>(`${PEDIDO}/pedido/${order}`)).lineas);
  }

  /** Takes an order out of the history, to receive what is still missing of it. */
  async volverAPendiente(numped: Numeric): Promise<void> {
    await this.api.get(`${PEDIDO}/to_pending/${this.centre()}/${segment(numped)}`);
  }

  /** Makes a delivery note of what came; its number, or what the server says in its place. */
  recibir(cabecera: PedidoCompra, lineas: readonly object[]): Promise<{ num_albaran_tov?: Numeric }> {
    return this.api.post(`${PEDIDO}/recibe/${this.centre()}/${segment(cabecera.numped)}`, {
      cabecera,
      lineas,
    });
  }

  /** What the provider supplies, as the lines of an order that doesn't exist yet. */
  surtidos(query: QueryParams): Promise<DetallePedidoCompra> {
    return this.api.get(`${PEDIDO}/pedido/${this.centre()}/`, query);
  }

  /** Who supplies something to the company. */
  async proveedores(query: QueryParams): Promise<Proveedor[]> {
    return listOf(
      await this.api.get('api/ElementoGestion/Proveedor/all', {
        atributos_devolver: 'empresa, codigo, nom_comerc, nom_fis, cantidad_surtidos',
        solo_con_articulos_surtido: true,
        ...query,
      }),
    );
  }

  async plantillas(query: QueryParams): Promise<Plantilla[]> {
    return listOf(await this.api.get(`${PEDIDO}/Plantilla/Cabecera/plantillas-con-surtidos`, query));
  }

  /** Who supplies the article of a code, or of its own code and a provider's. */
  async buscarSurtido(query: QueryParams): Promise<SurtidoProveedor> {
    const { empresa } = this.workCentre.inForce;
    const path = `api/ElementoGestion/SurtidoProveedor/${segment(empresa)}`;
    return (await this.api.get<SurtidoProveedor | null>(path, query)) ?? {};
  }

  /** The articles that can be bought. */
  async articulos(query: QueryParams): Promise<ArticuloCompra[]> {
    const { empresa } = this.workCentre.inForce;
    return listOf(
      await this.api.get(`api/ElementoGestion/Articulo/${segment(empresa)}`, {
        ...query,
        atributos_devolver:
          'proveedor_nom_comerc, desc_corta, codigo, cod_art_prov, proveedor, desc_larga, forma_envio_email',
      }),
    );
  }

  /** Orders the goods: of one provider, or of each of several what is theirs. */
  crear(
    cabecera: PedidoCompra,
    lineas: readonly object[],
    isForOneProvider: boolean,
  ): Promise<PedidoCreado | null> {
    const path = isForOneProvider ? 'new-purchase-order' : 'new-multiple-purchase-orders';
    return this.api.post(`${PEDIDO}/${path}/${this.centre()}`, { cabecera, lineas });
  }

  /** The delivery notes of a provider that bear the number. */
  async albaranes(proveedor: Numeric, numero: string): Promise<Record<string, unknown>[]> {
    const where = `proveedor = ${filterValue(proveedor)} AND numalb_prov = ${quoted(numero)}`;
    return listOf(await this.api.get(`${ALBARAN}/all`, { where }));
  }

  async guardarIncidencia(pedido: OrderKey, numalb: Numeric, incidencia: object): Promise<void> {
    await this.api.post(`${ALBARAN}/Incidencia/${ofNote(pedido, numalb)}`, incidencia);
  }

  /** Photos of what came, kept with the delivery note. */
  async enviarFotos(pedido: OrderKey, numalb: Numeric, fotos: readonly File[]): Promise<void> {
    await this.api.xhr(`${ALBARAN}/Documento/files/${ofNote(pedido, numalb)}`, fotos);
  }

  /** What was wrong with one line, all of it at once. */
  async guardarIncidenciasLinea(
    { empresa, restaurante }: PedidoCompra,
    { numped, articulo }: { numped?: Numeric; articulo: string },
    incidencias: readonly object[],
  ): Promise<void> {
    const line = [empresa, restaurante, numped, articulo].map(segment).join('/');
    const path = 'api/ElementoGestion/PedidoCompraLinea/Incidencia/save-multiple-incidents-lines';
    await this.api.post(`${path}/${line}`, incidencias);
  }

  /** Has documents of a provider read. */
  leerDocumentos(
    tipo: DocumentoCompra,
    { codigo }: Restaurante,
    documentos: readonly File[],
    onProgress?: (share: number) => void,
  ): Promise<ResultadoLectura> {
    const path = `api/plugins/ocr/Purchase/${tipo}/upload/${segment(codigo)}`;
    return this.api.xhr(path, documentos, {}, onProgress);
  }

  /** Keeps the other devices from the order that is asked for. */
  private bloquea() {
    return { bloquea: 'S', client_id_bloqueo: this.settings.value(SETTING.CLIENT_ID) ?? '' };
  }

  private centre(): string {
    const { empresa, restaurante } = this.workCentre.inForce;
    return [empresa, restaurante].map(segment).join('/');
  }
}

const ofNote = ({ empresa, restaurante }: OrderKey, numalb: Numeric) =>
  [empresa, restaurante, numalb].map(segment).join('/');
