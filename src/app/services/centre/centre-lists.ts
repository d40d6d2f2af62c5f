/*
 * Fetches the lists to choose from for a company, a restaurant or production. Most methods only
 * name a path and a query and pass them to the shared `list`, which sends the request and turns
 * the reply into an array. Warehouses come through `WarehousesService` instead and are put in
 * order here. No reply is kept in this class.
 */
import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Almacen, AreasProduccion, Impresoras, Restaurante } from '../../models/centro';
import { Empleado } from '../../models/empleado';
import { ApiService, QueryParams } from '../server/api.service';
import { WarehousesService } from './warehouses.service';

/** A group of article groups, as production is divided. */
export interface Macrogrupo {
  idMacrogrupo: string;
  Descripcion: string;
}

/** What there is to choose from in a company and its restaurants; `api` may ask another server. */
@Injectable({ providedIn: 'root' })
export class CentreLists {
  private readonly api = inject(ApiService);
  private readonly warehouses = inject(WarehousesService);

  getRestaurantes(empresa: string, api = this.api): Promise<Restaurante[]> {
    return this.list('Restaurante/all', { idEmpresa: empresa, order_by: 'nombre' }, api);
  }

  /**
   * Sorted here by name, whereas restaurants are ordered through `order_by` in their query. A
   * warehouse without a name compares as an empty string and so comes before the named ones.
   */
  async getAlmacenes(empresa: string, restaurante: string, api = this.api): Promise<Almacen[]> {
    const almacenes = await this.warehouses.getAlmacenesFromBackOffice(empresa, restaurante, api);
    return almacenes.sort((a, b) => (a.nombre ?? '').localeCompare(b.nombre ?? ''));
  }

  getMacrogroups(empresa: string, restaurante: string, api = this.api): Promise<Macrogrupo[]> {
    return this.list('FrontOffice/Macrogrupo/all', { idEmpresa: empresa, idRestaurante: restaurante }, api);
  }

  /** The printers that print documents (type 6) or labels (type 7). */
  getPrinters(empresa: string, restaurante: string, api = this.api): Promise<Impresoras[]> {
    return this.list(
      `Gestion/Impresora/all/${segment(empresa)}/${segment(restaurante)}`,
      {
        where: 'TipoImpresora=6 OR TipoImpresora=7',
      },
      api,
    );
  }

  getAreasProduccion(api = this.api): Promise<AreasProduccion[]> {
    return this.list('AreasProduccion/all', {}, api);
  }

  /** The employees who produce. */
  getPreparadores(empresa: string, restaurante: string, api = this.api): Promise<Empleado[]> {
    return this.list(`Empleado/produccion/${segment(empresa)}/${segment(restaurante)}`, {}, api);
  }

  /**
   * Paths are given without the `api/ElementoGestion/` prefix, which is added here. `T` is only
   * what the calling method declares; a failed request rejects to the caller.
   */
  private async list<T>(path: string, query: QueryParams, api: ApiService): Promise<T[]> {
    return listOf(await api.get(`api/ElementoGestion/${path}`, query));
  }
}
