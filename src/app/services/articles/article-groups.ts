import { inject, Injectable } from '@angular/core';

import { ATRIBUTOS_ARTICULO } from '../../domain/articles/article-attributes';
import { listOf } from '../../domain/list';
import { Articulo, Grupo } from '../../models/articulo';
import { Centre } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { WarehousesService } from '../centre/warehouses.service';
import { DeviceStore, ENTRY } from '../kept/device-store';
import { newest } from '../newest';
import { HelperService } from '../screen/helper.service';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';

/** The groups of articles that the tile pickers show. */
@Injectable({ providedIn: 'root' })
export class ArticleGroups {
  private readonly api = inject(ApiService);
  private readonly helper = inject(HelperService);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);
  private readonly warehouses = inject(WarehousesService);

  private readonly begin = newest();

  /** Whose groups the last refresh could not get. */
  private lacking?: Centre;

  /** Whether the device has no groups only because they could not be fetched. */
  get areLacking(): boolean {
    return !!this.lacking;
  }

  /** Keeps the groups of the macrogroup in use on the device. Only the latest refresh counts. */
  async refresh(centre: Centre): Promise<void> {
    try {
      await this.fetch(centre);
    } catch (error) {
      const reason = this.texts.say(error as Error);
      this.helper.displayToast(`Error al recuperar los grupos de artículos: ${reason}`);
    }
  }

  /** Tries again what the last refresh could not get, and fails with the reason. */
  async fetchLacking(): Promise<void> {
    if (this.lacking) await this.fetch(this.lacking);
  }

  private async fetch(centre: Centre): Promise<void> {
    const isNewest = this.begin();
    const keep = async (groups: Grupo[], lacking?: Centre) => {
      if (!isNewest()) return;
      this.lacking = lacking;
      await this.store.set(ENTRY.GROUPS_WITH_ARTICLES, () => groups);
    };
    try {
      const macrogroup = await this.macrogroupInUse(centre);
      await keep(macrogroup === undefined ? [] : await this.getGroupsAndArticles(centre, macrogroup));
    } catch (error) {
      await keep([], centre);
      throw error;
    }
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
