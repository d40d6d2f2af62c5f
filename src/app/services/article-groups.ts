import { inject, Injectable } from '@angular/core';

import { ATRIBUTOS_ARTICULO } from '../domain/article-attributes';
import { listOf } from '../domain/list';
import { Articulo, Grupo } from '../models/articulo';
import { SETTING } from '../models/settings';
import { ApiService } from './api.service';
import { DeviceStore, ENTRY } from './device-store';
import { HelperService } from './helper.service';
import { newest } from './newest';
import { SettingsService } from './settings.service';
import { WarehousesService } from './warehouses.service';

/** Where people work: codes of the company and of the restaurant. */
export interface Centre {
  empresa: string;
  restaurante: string;
}

/** The groups of articles that the tile pickers show. */
@Injectable({ providedIn: 'root' })
export class ArticleGroups {
  private readonly api = inject(ApiService);
  private readonly helper = inject(HelperService);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);
  private readonly warehouses = inject(WarehousesService);

  private readonly begin = newest();

  /** Keeps the groups of the macrogroup in use on the device. Only the latest refresh counts. */
  async refresh(centre: Centre): Promise<void> {
    const isNewest = this.begin();
    let groups: Grupo[] = [];
    try {
      const macrogroup = await this.macrogroupInUse(centre);
      if (macrogroup !== undefined) groups = await this.getGroupsAndArticles(centre, macrogroup);
    } catch (error) {
      const { message } = error as Error;
      this.helper.displayToast(`Error al recuperar los grupos de artículos: ${message}`);
    }
    if (isNewest()) await this.store.set(ENTRY.GROUPS_WITH_ARTICLES, () => groups);
  }

  /** The groups of a macrogroup ("" for all), each with its articles in use. */
  async getGroupsAndArticles({ empresa, restaurante }: Centre, macrogroup: string): Promise<Grupo[]> {
    const groups = await this.api.get('api/ElementoGestion/FrontOffice/Grupo/all', {
      idEmpresa: empresa,
      idRestaurante: restaurante,
      idMacrogrupo: macrogroup,
      get_if_has_escandallo: true,
      atributos_devolver: ATRIBUTOS_ARTICULO,
    });
    return listOf<Grupo>(groups).map((group) => ({
      ...group,
      desglose: listOf<Articulo>(group.desglose).filter(({ situacion }) => situacion === 'A'),
    }));
  }

  /** The macrogroup set for the device; "-" stands for the warehouse's, which may have none. */
  private async macrogroupInUse({ restaurante }: Centre): Promise<string | undefined> {
    const macrogroup = this.settings.value(SETTING.MACROGROUP_SELECTED) ?? '';
    if (macrogroup !== '-') return macrogroup;
    const almacen = await this.warehouses.getAlmacen(restaurante);
    return (typeof almacen === 'object' && almacen.idMacrogruposProduccion) || undefined;
  }
}
