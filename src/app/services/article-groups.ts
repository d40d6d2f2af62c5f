import { inject, Injectable } from '@angular/core';

import { Grupo } from '../models/articulo';
import { ApiService } from './api.service';

/** What the app needs to know of an article that is to be produced or labelled. */
export const ATRIBUTOS_ARTICULO = [
  'desc_corta',
  'desc_front',
  'lleva_etiqueta_peso',
  'unidad_medida_base',
  'articulo_varios_produccion',
  'produccion_pedir_num_calidad',
  'situacion',
  'path_imagen',
  'produccion_etiquetas_adicionales',
  'tipo_etiqueta_produccion',
  'tipo_articulo',
  'peso_medio_unid',
  'vol_unid',
  'unid_caja',
  'tipo_etiqueta_orden_fabricacion',
  'desc_larga',
  'cantidad_escandallo_base',
  'escandallo_manual_produccion',
  'lleva_precinto',
  'lotes_proveedor_produccion',
  'produccion_pedir_temperatura_coccion',
  'temperatura_minima_coccion',
  'produccion_pedir_tiempo_abatimiento',
  'tiempo_maximo_abatimiento',
].join(', ');

/** The groups of articles that the tile pickers show. */
@Injectable({ providedIn: 'root' })
export class ArticleGroups {
  private readonly api = inject(ApiService);

  /** The groups of a macrogroup ("" for all), each with its articles in use. */
  async get(empresa: string, restaurante: string, macrogroup: string): Promise<Grupo[]> {
    const groups = await this.api.get<Grupo[]>('api/ElementoGestion/FrontOffice/Grupo/all', {
      idEmpresa: empresa,
      idRestaurante: restaurante,
      idMacrogrupo: macrogroup,
      get_if_has_escandallo: true,
      atributos_devolver: ATRIBUTOS_ARTICULO,
    });
    return groups.map((group) => ({
      ...group,
      desglose: group.desglose.filter(({ situacion }) => situacion === 'A'),
    }));
  }
}
