import { inject, Injectable } from '@angular/core';

import { ATRIBUTOS_PRODUCCION } from '../domain/article-attributes';
import { articleCode } from '../domain/article-name';
import { listOf } from '../domain/list';
import { segment } from '../domain/path';
import { Balanza } from '../models/centro';
import { Escandallo } from '../models/escandallo';
import { Numeric } from '../models/numeric';
import {
  ClaveProduccion,
  Produccion,
  ProduccionDetalle,
  ProduccionMateriaPrimaLote,
} from '../models/produccion';
import { ApiService, QueryParams } from './api.service';
import { UserService } from './user.service';

const PRODUCCION = 'api/ElementoGestion/Produccion';

/** What names a production, with its article. */
export type ProduccionConArticulo = ClaveProduccion & Pick<Produccion, 'articulo'>;

/** The production whose raw material was corrected, with what the stock lacks for it. */
export type MateriaPrimaGuardada = Produccion & { errores_mat_prima?: string };

/** What a production starts with. */
export interface InicioProduccion {
  materia_prima: Escandallo[];
  /** 0 without a scale. */
  idBalanza: Numeric;
  empresa_empleado: string;
  restaurante_empleado: string;
  codigo_empleado: string;
  /** 0 for none. */
  estado_articulo: Numeric;
  /** 0 for none. */
  tipo_etiqueta_produccion: Numeric;
  etiquetar_al_finalizar: boolean;
  pendiente_iniciar: 'N';
  pausada?: 'S';
  num_calidad_inicial?: Numeric;
}

/** What a weighing or a batch of labels records of a production. */
export interface NuevoDetalle {
  cajas: number;
  unidades: number;
  /** Kilograms. */
  peso: number;
  estado_articulo?: Numeric;
  idImpresora?: string;
  [field: string]: unknown;
}

/** What is known of a sealed piece: its weight, and the production that it comes from. */
export interface PiezaPrecintada {
  peso: Numeric;
  produccion_clave: string;
  produccion_idRegistroLote: Numeric;
  produccion_lote: string;
}

/** A seal that is read for a selection production, or the new weight of its piece. */
export interface LecturaPrecinto {
  imprimir_etiqueta: boolean;
  idImpresora?: string;
  peso?: number;
  actualiza_peso_precinto?: true;
  num_det_actualizar?: Numeric;
}

/** Orders that wait to be started, by the code of the production area. */
export type ProduccionesPendientes = Record<string, Produccion[]>;

/**
 * The productions of the back office. Every POST and PUT may answer labels: when these can't be kept on the device
 * the call fails with LabelsNotQueued, although the server has done what it was asked; `accepted` gives the reply
 * all the same.
 */
@Injectable({ providedIn: 'root' })
export class ProduccionService {
  private readonly api = inject(ApiService);
  private readonly users = inject(UserService);

  // A production

  /** Starts a new production of the article. */
  iniciar(almacen: string, articulo: string, inicio: InicioProduccion): Promise<Produccion> {
    return this.api.post(path('', ...this.centre(), almacen, articulo), inicio);
  }

  /** Starts a line of an order that was planned in the back office. */
  iniciarOrden(
    { num_prod, num_lin }: Pick<ClaveProduccion, 'num_prod' | 'num_lin'>,
    articulo: string,
    inicio: InicioProduccion,
  ): Promise<Produccion> {
    const codes = [...this.centre(), num_prod, num_lin, articulo];
    return this.api.post(path('inicia-orden-produccion', ...codes), inicio);
  }

  /** The orders that wait to be started. */
  async pendientesIniciar(): Promise<ProduccionesPendientes> {
    const query = { atributos_devolver: ATRIBUTOS_PRODUCCION, where: '', order_by: 'fecha, articulo' };
    const reply: unknown = await this.api.get(
      path('producciones-pendientes-iniciar', ...this.centre()),
      query,
    );
    // An empty list stands for none.
    return Array.isArray(reply) ? {} : ((reply ?? {}) as ProduccionesPendientes);
  }

  /** The productions that a query asks for, with the named attributes of their articles. */
  async lista(query: QueryParams): Promise<Produccion[]> {
    const [empresa, restaurante] = this.centre();
    const whole = { empresa, restaurante, atributos_devolver: ATRIBUTOS_PRODUCCION, ...query };
    return listOf(await this.api.get(`${PRODUCCION}/all`, whole));
  }

  /** The production as it stands on the server, with its details; nothing when it is gone. */
  async leer(
    { empresa, restaurante, num_prod, num_lin }: ClaveProduccion,
    query: QueryParams = {},
  ): Promise<Produccion | undefined> {
    const key = { empresa, restaurante, num_prod: String(num_prod), num_lin: String(num_lin) };
    return (await this.lista({ ...key, detalles: true, ...query }))[0];
  }

  /** Pauses the production and frees its scale. */
  pausar(production: Produccion): Promise<Produccion> {
    return this.api.get(path('pausa', ...keyWithArticle(production)));
  }

  /** Goes on with a paused production, on a scale or without one. */
  continuar(production: Produccion, scale?: Balanza): Promise<Produccion> {
    const call = path('continua-produccion-pausada', ...keyWithArticle(production));
    return this.api.get(`${call}/${scale ? segment(scale.codigo) : ''}`);
  }

  // Its details

  anotarDetalle(production: Produccion, articulo: string, detail: NuevoDetalle): Promise<unknown> {
    return this.api.post(path('Detalle', ...key(production), 0, articulo), detail);
  }

  anotarDetalleSubproducto(
    production: ClaveProduccion,
    subproducto: string,
    detail: NuevoDetalle,
  ): Promise<unknown> {
    return this.api.post(path('Subproducto/Detalle', ...key(production), 0, subproducto), detail);
  }

  anularDetalles(production: Produccion, details: ProduccionDetalle[]): Promise<unknown> {
    return this.api.delete(path('Detalle/multiple', ...keyWithArticle(production)), { body: details });
  }

  // Its raw material

  /** The lots that a running production has taken of an ingredient. */
  async lotesMateriaPrima(
    production: ProduccionConArticulo,
    art_asociado: string,
  ): Promise<ProduccionMateriaPrimaLote[]> {
    const codes = [...key(production), art_asociado, articleCode(production.articulo)];
    return listOf(await this.api.get(path('MateriaPrima/lotes', ...codes)));
  }

  actualizarMateriaPrima(
    production: ProduccionConArticulo,
    materia_prima: Escandallo[],
  ): Promise<MateriaPrimaGuardada> {
    return this.api.post(path('update-materia-prima', ...keyWithArticle(production)), { materia_prima });
  }

  // Sealed pieces

  /** The sealed pieces of an ingredient that carry the seal, with the production that they come from. */
  async buscarPrecinto(
    empresa: string,
    restaurante: string,
    art_asociado: string,
    seal: string,
  ): Promise<PiezaPrecintada[]> {
    return listOf(await this.api.get(path('Detalle/precinto', empresa, restaurante, art_asociado, seal)));
  }

  /** The pieces that a selection production has taken. */
  async detallesSeleccion(production: Produccion): Promise<ProduccionDetalle[]> {
    return listOf(await this.api.get(path('Detalle/seleccion', ...keyWithArticle(production))));
  }

  /**
   * Takes a sealed piece into a selection production, or changes its weight there. Gives the piece in a list, empty
   * when it isn't known.
   */
  leerPrecinto(
    production: ClaveProduccion,
    articulo: string,
    seal: string,
    reading: LecturaPrecinto,
  ): Promise<ProduccionDetalle[]> {
    return this.api.post(path('Detalle/precinto', ...key(production), articulo, seal), reading);
  }

  /** Takes a piece out of a selection production again, with its raw material. */
  async eliminarPrecinto(detail: ProduccionDetalle): Promise<void> {
    const seal = detail.codigo_precinto_seleccion;
    await this.api.delete(path('Detalle/seleccion', ...key(detail), detail.num_det, detail.articulo, seal));
  }

  /** States how much raw material the pieces of a selection production come to. */
  async totalMateriaPrima(
    production: ClaveProduccion,
    { articulo, articulo_produccion }: { articulo: string; articulo_produccion: string },
    totals: { cantidad_restada: number; unidades_en_articulos_peso: number },
  ): Promise<void> {
    await this.api.put(path('MateriaPrima', ...key(production), articulo, articulo_produccion), totals);
  }

  private centre(): [empresa: string, restaurante: string] {
    return [this.users.empresa_default, this.users.restaurante_default];
  }
}

/** A kind of call with its codes, each escaped. */
const path = (call: string, ...codes: Numeric[]): string =>
  [PRODUCCION, ...(call ? [call] : []), ...codes.map(segment)].join('/');

const key = ({ empresa, restaurante, num_prod, num_lin }: ClaveProduccion) => [
  empresa,
  restaurante,
  num_prod,
  num_lin,
];
const keyWithArticle = (production: ProduccionConArticulo) => [
  ...key(production),
  articleCode(production.articulo),
];
