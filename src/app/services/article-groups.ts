import { inject, Injectable } from '@angular/core';

import { ATRIBUTOS_ARTICULO } from '../domain/article-attributes';
import { Grupo } from '../models/articulo';
import { ApiService } from './api.service';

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
