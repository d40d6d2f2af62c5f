import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Articulo, ArticuloEtiquetado, EstadoArticulo } from '../../models/articulo';
import { Escandallo } from '../../models/escandallo';
import { Numeric } from '../../models/numeric';
import { SETTING } from '../../models/settings';
import { Duty } from '../centre/duty';
import { ApiError } from '../server/api-error';
import { ApiService, QueryParams } from '../server/api.service';
import { SettingsService } from '../settings.service';

/** What a code on a label stands for. */
export interface CodigoLeido {
  articulo: Numeric;
  /** "" when the code names none. */
  lote: string;
  /** Kilograms. */
  peso: Numeric;
  idRegistroLote: Numeric;
  unidades: Numeric;
  /** The label itself, when a production printed it. */
  num_det?: Numeric;
}

const FIRST_DEFAULT_STATES = ' case when ifnull(estado_por_defecto, "S") = "S" then 0 else 1 end ';

/** The articles of the centre in which the user works, as production needs them. */
@Injectable({ providedIn: 'root' })
export class ArticleService {
  private readonly api = inject(ApiService);
  private readonly settings = inject(SettingsService);
  private readonly duty = inject(Duty);

  async articulosProduccion(query: QueryParams, empresa = this.duty.empresa_default): Promise<Articulo[]> {
    const path = `api/ElementoGestion/Articulo/articulos_produccion/${segment(empresa)}`;
    return listOf(await this.api.get(path, { empresa, ...query }));
  }

  /** The recipe of an article; that of a production order when `query` names one. */
  async getEscandallo(article: string, query: QueryParams): Promise<Escandallo[]> {
    const codes = [this.duty.empresa_default, article].map(segment).join('/');
    return listOf(await this.api.get(`api/ElementoGestion/Articulo/Escandallo/${codes}`, query));
  }

  /** The states that the article can be in, as they are defined, those by default first. */
  async getEstados(articulo: string, origin: string): Promise<EstadoArticulo[]> {
    const states = await this.readEstados(articulo, { origin, order_by: FIRST_DEFAULT_STATES });
    return states.map(({ own, definition }) => ({ ...own, ...definition }));
  }

  /** The same as they are for this article: it may ask for another temperature than the definition. */
  async getEstadosPropios(articulo: string, origin: string): Promise<EstadoArticulo[]> {
    const states = await this.readEstados(articulo, { origin });
    return states.map(({ own, definition }) => ({ ...definition, ...own }));
  }

  private async readEstados(articulo: string, query: QueryParams) {
    const definitions = listOf<EstadoArticulo>(this.settings.value(SETTING.ESTADO_ARTICULO));
    const states = listOf<EstadoArticulo & { estado: string }>(
      await this.api.get('api/ElementoGestion/Articulo/Estado/all', {
        empresa: this.duty.empresa_default,
        articulo,
        ...query,
      }),
    );
    return states.map((state) => ({
      own: { ...state, codigo: state.estado },
      definition: definitions.find(
        ({ codigo, empresa }) => codigo === state.estado && empresa === state.empresa,
      ),
    }));
  }

  /**
   * The article of a code, with the lot and the weight when a label of a production carries it. `query` asks for more of
   * it than its names and unit.
   */
  buscarEtiqueta(code: string, query?: QueryParams): Promise<ArticuloEtiquetado> {
    return this.codigoEan([this.duty.empresa_default, code], {
      atributos_devolver: 'desc_corta,desc_front,codigo, desc_larga, unidad_medida_base',
      ...query,
    });
  }

  /** The article, lot and weight that a code names. */
  async leerCodigo(almacen: string, code: string): Promise<CodigoLeido> {
    const { empresa_default, restaurante_default } = this.duty;
    const reading = await this.codigoEan<CodigoLeido | null>([
      empresa_default,
      restaurante_default,
      almacen,
      code,
    ]);
    return reading ?? ({ lote: '' } as CodigoLeido);
  }

  /**
   * What the server knows of a code, which stands last: before it the company, and the restaurant and warehouse too where
   * their stock is asked for. Whoever scans label after label doesn't see that an answer got lost: it is asked once more.
   */
  async codigoEan<T>(codes: readonly (Numeric | undefined)[], query?: QueryParams): Promise<T> {
    const ask = () =>
      this.api.get<T>(`api/ElementoGestion/Articulo/CodigoEAN/${codes.map(segment).join('/')}`, query);
    try {
      return await ask();
    } catch (failure) {
      if (failure instanceof ApiError && failure.status === 0) return ask();
      throw failure;
    }
  }
}
