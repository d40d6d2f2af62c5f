import { inject, Injectable } from '@angular/core';

import { ATRIBUTOS_PRODUCCION } from '../../domain/articles/article-attributes';
import { articleCode } from '../../domain/articles/article-name';
import { listOf } from '../../domain/list';
import { isSelection } from '../../domain/production';
import { segment } from '../../domain/server/path';
import { Balanza } from '../../models/centro';
import { Escandallo, EscandalloProduccion } from '../../models/escandallo';
import { Numeric } from '../../models/numeric';
import {
  ClaveMateriaPrima,
  ClaveProduccion,
  LineaSubproducto,
  Produccion,
  ProduccionDetalle,
  ProduccionMateriaPrimaLote,
  ProduccionSubproducto,
  ProduccionSubproductoDetalle,
} from '../../models/produccion';
import { Duty } from '../../services/centre/duty';
import { HeldScales } from '../../services/equipment/held-scales';
import { ApiService, QueryParams } from '../../services/server/api.service';
import {
  CierreDefinitivo,
  FinOrdenFabricacion,
  InicioPesoFijo,
  InicioProduccion,
  LecturaPrecinto,
  MateriaPrimaGuardada,
  NuevoDetalle,
  PesoReal,
  PiezaPrecintada,
  ProduccionConArticulo,
  ProduccionesPendientes,
} from './produccion-actions';
import { Answers } from './production-form/production-fields';

const PRODUCCION = 'api/ElementoGestion/Produccion';

/** The productions of the back office. */
@Injectable({ providedIn: 'root' })
export class ProduccionService {
  private readonly api = inject(ApiService);
  private readonly scales = inject(HeldScales);
  private readonly duty = inject(Duty);

  // A production

  /** Starts a new production of the article. */
  iniciar(almacen: string, articulo: string, inicio: InicioProduccion | InicioPesoFijo): Promise<Produccion> {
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
    return byArea(reply);
  }

  /** The productions that a query asks for, with the named attributes of their articles. */
  async lista(query: QueryParams): Promise<Produccion[]> {
    const [empresa, restaurante] = this.centre();
    const whole = { empresa, restaurante, atributos_devolver: ATRIBUTOS_PRODUCCION, ...query };
    return listOf(await this.api.get(`${PRODUCCION}/all`, whole));
  }

  /** The production as it stands on the server, with its details; nothing when it is gone. */
  async leer(production: ClaveProduccion, query: QueryParams = {}): Promise<Produccion | undefined> {
    return (await this.lista({ ...keyQuery(production), detalles: true, ...query }))[0];
  }

  /** The same without what it gave: only how it stands. */
  async estado(production: ClaveProduccion): Promise<Produccion | undefined> {
    return (await this.lista({ ...keyQuery(production), atributos_devolver: 'codigo, desc_corta' }))[0];
  }

  /** Finished productions that wait for their final labels, by the code of the production area. */
  async pendientesCierre(atributos_devolver: string): Promise<ProduccionesPendientes> {
    const [empresa, restaurante] = this.centre();
    const reply: unknown = await this.api.get(`${PRODUCCION}/all`, {
      empresa,
      restaurante,
      where: 'ifnull(pendiente_cierre_definitivo, "") = "S"',
      atributos_devolver,
      detalles: true,
      produccionesByAreaProd: true,
    });
    return byArea(reply);
  }

  /** The production alone: what it came to, its pieces in `detalle` and what it took of each ingredient. */
  leerResumen(production: ProduccionConArticulo): Promise<Produccion> {
    const query = {
      devolver_detalle: true,
      devolver_lotes: false,
      atributos_devolver: ATRIBUTOS_PRODUCCION,
    };
    return this.api.get(path('', ...this.here(production)), query);
  }

  async modificar(production: ProduccionConArticulo, changes: Partial<Produccion> | Answers): Promise<void> {
    await this.api.put(path('', ...this.here(production)), changes);
  }

  async borrar(production: ProduccionConArticulo): Promise<void> {
    await this.api.delete(path('', ...this.here(production)));
  }

  /** Pauses the production and frees its scale. */
  pausar(production: Produccion): Promise<Produccion> {
    return this.scales.release(production);
  }

  /** Goes on with a paused production, on a scale or without one. */
  continuar(production: Produccion, scale?: Pick<Balanza, 'codigo'>): Promise<Produccion> {
    const call = path('continua-produccion-pausada', ...keyWithArticle(production));
    // A selection production always names its scale, if only with nothing.
    const withoutScale = isSelection(production.articulo) ? '/' : '';
    return this.api.get(scale?.codigo ? `${call}/${segment(scale.codigo)}` : call + withoutScale, {
      atributos_devolver: ATRIBUTOS_PRODUCCION,
    });
  }

  /** Ends the production. `ProductionEnd` does it and tells people. */
  async finalizar(production: ProduccionConArticulo, real?: PesoReal): Promise<void> {
    await this.api.get(path('finalizar', ...this.here(production)), { ...real });
  }

  async finalizarOrdenFabricacion(
    production: ProduccionConArticulo,
    quantities: FinOrdenFabricacion,
  ): Promise<void> {
    await this.api.get(path('finalizar-orden-fabricacion', ...this.here(production)), { ...quantities });
  }

  /** Closes a finished production for good: nothing of it is labelled any more. */
  async cerrarDefinitivamente(production: ProduccionConArticulo, totals: CierreDefinitivo): Promise<void> {
    await this.api.get(path('cerrar-definitivamente-produccion', ...this.here(production)), { ...totals });
  }

  /** Annuls a printed label, which its article, lot and, when it was weighed, its kilograms name. */
  async anularEtiqueta(articulo: string, lote: string, peso?: number): Promise<void> {
    await this.api.get(path('anular', ...this.centre(), articulo, lote, ...(peso ? [peso] : [])));
  }

  // Its details

  async detalles(production: ProduccionConArticulo): Promise<ProduccionDetalle[]> {
    const query = { ...keyQuery(production), articulo: articleCode(production.articulo) };
    return listOf(await this.api.get(`${PRODUCCION}/Detalle/all`, query));
  }

  /** `whole`: the detail is all that a production gives which has just been created. */
  anotarDetalle(
    production: ClaveProduccion,
    articulo: string,
    detail: NuevoDetalle,
    whole = false,
  ): Promise<Partial<ProduccionDetalle> | null> {
    return this.api.post(path('Detalle', ...key(production), whole ? 1 : 0, articulo), detail);
  }

  anotarDetalleSubproducto(
    production: ClaveProduccion,
    subproducto: string,
    detail: NuevoDetalle,
  ): Promise<Partial<ProduccionDetalle> | null> {
    return this.api.post(path('Subproducto/Detalle', ...key(production), 0, subproducto), detail);
  }

  anularDetalles(production: ProduccionConArticulo, details: ProduccionDetalle[]): Promise<unknown> {
    return this.api.delete(path('Detalle/multiple', ...keyWithArticle(production)), { body: details });
  }

  // What it gives besides

  /** What the article can give besides. */
  async subproductosArticulo(
    production: ProduccionConArticulo,
    atributos_devolver: string,
  ): Promise<LineaSubproducto[]> {
    const articulo = articleCode(production.articulo);
    const query = { ...this.hereQuery(production), articulo, atributos_devolver };
    return listOf(await this.api.get('api/ElementoGestion/Articulo/Subproducto/all', query));
  }

  /** What the production has given of it. */
  async subproductos(production: ProduccionConArticulo): Promise<ProduccionSubproducto[]> {
    const articulo_produccion = articleCode(production.articulo);
    const query = { ...this.hereQuery(production), articulo_produccion };
    return listOf(await this.api.get(`${PRODUCCION}/Subproducto/all`, query));
  }

  /** States the totals of one of them. */
  async guardarSubproducto(
    production: ProduccionConArticulo,
    subproducto: string,
    totals: Record<string, unknown>,
  ): Promise<void> {
    await this.api.post(path('Subproducto', ...this.here(production), subproducto), totals);
  }

  /** Box by box, those in no box last. */
  async detallesSubproducto(
    production: ClaveProduccion,
    subproducto: string,
  ): Promise<ProduccionSubproductoDetalle[]> {
    const order_by = ' case when num_caja=0 then 999 else num_caja end, num_det';
    const query = { ...keyQuery(production), articulo: subproducto, order_by };
    return listOf(await this.api.get(`${PRODUCCION}/Subproducto/Detalle/all`, query));
  }

  async anularDetallesSubproducto(
    production: ClaveProduccion,
    subproducto: string,
    details: ProduccionSubproductoDetalle[],
  ): Promise<void> {
    const codes = [...key(production), subproducto];
    await this.api.delete(path('Subproducto/Detalle/multiple', ...codes), { body: details });
  }

  /** Prints the label of a box again; `last` is the last piece in it. */
  reimprimirCaja(last: ProduccionSubproductoDetalle): Promise<unknown> {
    const codes = [...key(last), last.num_det, last.articulo];
    return this.api.post(path('Subproducto/Detalle/relabel-box', ...codes), {});
  }

  // Its raw material

  /** Its recipe, worked out for what it came to, or for the quantity and labels that are named. */
  async escandallo(
    production: ProduccionConArticulo,
    quantities: { peso?: number; unidades?: number } = {},
  ): Promise<EscandalloProduccion[]> {
    return listOf(await this.api.get(path('escandallo', ...this.here(production)), quantities));
  }

  /** States what it takes of one ingredient. */
  guardarMateriaPrima(production: ProduccionConArticulo, line: EscandalloProduccion): Promise<unknown> {
    const [empresa, restaurante, num_prod, num_lin, articulo] = this.here(production);
    const codes = [empresa, restaurante, num_prod, num_lin, line.codigo, articulo];
    return this.api.post(path('MateriaPrima', ...codes), line);
  }

  /** Changes what it takes of each lot of an ingredient. */
  actualizarLotes(ingredient: ClaveMateriaPrima, lots: ProduccionMateriaPrimaLote[]): Promise<unknown> {
    const codes = [...key(ingredient), ingredient.articulo, ingredient.articulo_produccion];
    return this.api.put(path('MateriaPrima/Lote/multiple', ...codes), { body: lots });
  }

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
  async detallesSeleccion(production: ProduccionConArticulo): Promise<ProduccionDetalle[]> {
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
    return [this.duty.empresa_default, this.duty.restaurante_default];
  }

  /** A production as most calls name it: in the centre where the user works. */
  private here({ num_prod, num_lin, articulo }: ProduccionConArticulo) {
    return [...this.centre(), num_prod, num_lin, articleCode(articulo)] as const;
  }

  private hereQuery(production: ClaveProduccion) {
    const [empresa, restaurante] = this.centre();
    return keyQuery({ ...production, empresa, restaurante });
  }
}

/** An empty list stands for none. */
const byArea = (reply: unknown): ProduccionesPendientes =>
  Array.isArray(reply) ? {} : ((reply ?? {}) as ProduccionesPendientes);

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
const keyQuery = ({ empresa, restaurante, num_prod, num_lin }: ClaveProduccion) => ({
  empresa,
  restaurante,
  num_prod: String(num_prod),
  num_lin: String(num_lin),
});
