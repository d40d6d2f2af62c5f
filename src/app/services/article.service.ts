import { inject, Injectable } from '@angular/core';

import { listOf } from '../domain/list';
import { segment } from '../domain/path';
import { Articulo, ArticuloEtiquetado, EstadoArticulo } from '../models/articulo';
import { Escandallo } from '../models/escandallo';
import { Numeric } from '../models/numeric';
import { SETTING } from '../models/settings';
import { ApiService, QueryParams } from './api.service';
import { askAgain } from './ask-again';
import { SettingsService } from './settings.service';
import { UserService } from './user.service';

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
  private readonly users = inject(UserService);

  async articulosProduccion(query: QueryParams): Promise<Articulo[]> {
    const empresa = this.users.empresa_default;
    const path = `api/ElementoGestion/Articulo/articulos_produccion/${segment(empresa)}`;
    return listOf(await this.api.get(path, { empresa, ...query }));
  }

  /** The recipe of an article; that of a production order when `query` names one. */
  async getEscandallo(article: string, query: QueryParams): Promise<Escandallo[]> {
    const codes = [this.users.empresa_default, article].map(segment).join('/');
    return listOf(await this.api.get(`api/ElementoGestion/Articulo/Escandallo/${codes}`, query));
  }

  /** The states that the article can be in, each with its definition, those by default first. */
  async getEstados(articulo: string, origin: string): Promise<EstadoArticulo[]> {
    const definitions = listOf<EstadoArticulo>(this.settings.value(SETTING.ESTADO_ARTICULO));
    const states = listOf<EstadoArticulo & { estado: string }>(
      await this.api.get('api/ElementoGestion/Articulo/Estado/all', {
        empresa: this.users.empresa_default,
        articulo,
        origin,
        order_by: FIRST_DEFAULT_STATES,
      }),
    );
    return states.map((state) => ({
      ...state,
      codigo: state.estado,
      ...definitions.find(({ codigo, empresa }) => codigo === state.estado && empresa === state.empresa),
    }));
  }

  /** The article of a code, with the lot and the weight when a label of a production carries it. */
  buscarEtiqueta(code: string): Promise<ArticuloEtiquetado> {
    const codes = [this.users.empresa_default, code].map(segment).join('/');
    return this.api.get(`api/ElementoGestion/Articulo/CodigoEAN/${codes}`, {
      atributos_devolver: 'desc_corta,desc_front,codigo, desc_larga',
    });
  }

  /** The article, lot and weight that a code names. */
  async leerCodigo(almacen: string, code: string): Promise<CodigoLeido> {
    const { empresa_default, restaurante_default } = this.users;
    const codes = [empresa_default, restaurante_default, almacen, code].map(segment).join('/');
    const reading = await askAgain(() => this.api.get(`api/ElementoGestion/Articulo/CodigoEAN/${codes}`));
    return (reading ?? { lote: '' }) as CodigoLeido;
  }
}
