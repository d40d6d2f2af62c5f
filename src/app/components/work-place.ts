/*
 * Shows one line of text: the restaurant's description and, when there is a warehouse, its name
 * and code.
 */
import { Component, computed, inject } from '@angular/core';

import { UserService } from '../services/user.service';
import { WarehousesService } from '../services/warehouses.service';

/** Names the restaurant and the warehouse in which the work is done. */
@Component({
  selector: 'app-work-place',
  template: `<p class="subtitle">{{ place() }}</p>`,
})
export class WorkPlace {
  private readonly users = inject(UserService);
  private readonly warehouses = inject(WarehousesService);

  /**
   * Without a warehouse the text ends after the restaurant, so no dash is left hanging.
   */
  protected readonly place = computed(() => {
    const almacen = this.warehouses.almacen();
    return this.users.desc_restaurante + (almacen ? ` - ${almacen.nombre} (${almacen.almacen})` : '');
  });
}
