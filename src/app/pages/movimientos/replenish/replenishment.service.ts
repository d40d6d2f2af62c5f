/*
 * Joins three answers into one list: the warehouses of a restaurant, the ways of replenishing in
 * it, and the code of its usual warehouse. Each warehouse gets the ways that tiposOf leaves for it
 * and a mark if it is the usual one.
 */
import { inject, Injectable } from '@angular/core';

import { listOf } from '../../../domain/list';
import { Almacen } from '../../../models/centro';
import { CentreLists } from '../../../services/centre/centre-lists';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { ApiService } from '../../../services/server/api.service';
import { TipoReposicion, tiposOf } from './replenishment';

/** A warehouse with the ways in which the back office replenishes it. */
export interface AlmacenReposicion extends Almacen {
  /**
   * Empty when no way fits the warehouse, which is listed all the same.
   */
  tipos: readonly TipoReposicion[];
  /** The one in which one works in its restaurant. */
  esHabitual: boolean;
}

/** What can be replenished automatically. */
@Injectable({ providedIn: 'root' })
export class ReplenishmentService {
  private readonly api = inject(ApiService);
  private readonly centreLists = inject(CentreLists);
  private readonly warehouses = inject(WarehousesService);

  async getAlmacenes(empresa: string, restaurante: string): Promise<AlmacenReposicion[]> {
    // None of the three needs another's answer, so they are asked for together. If one fails, the
    // whole call rejects and no partial list is returned.
    const [tipos, almacenes, usual] = await Promise.all([
      this.api.get('api/ElementoGestion/ReposicionAutomatica/Tipo/all', { empresa, restaurante }),
      this.centreLists.getAlmacenes(empresa, restaurante),
      this.warehouses.getCodigoAlmacenDe(empresa, restaurante),
    ]);
    // Copies each warehouse instead of adding to it, so the objects from centreLists stay as they
    // were. If the usual code is not in the list, no warehouse is marked.
    return almacenes.map((almacen) => ({
      ...almacen,
      tipos: tiposOf(almacen, empresa, listOf(tipos)),
      esHabitual: almacen.almacen === usual,
    }));
  }
}
