import { Component, computed, inject } from '@angular/core';

import { UserService } from '../../services/centre/user.service';
import { WarehousesService } from '../../services/centre/warehouses.service';
import { WorkCentre } from '../../services/centre/work-centre';

/** Names the restaurant and the warehouse in which the work is done. */
@Component({
  selector: 'app-work-place',
  template: `<p class="subtitle">{{ place() }}</p>`,
})
export class WorkPlace {
  private readonly users = inject(UserService);
  private readonly warehouses = inject(WarehousesService);
  private readonly workCentre = inject(WorkCentre);

  protected readonly place = computed(() => {
    // Who works elsewhere does so in the default warehouse there.
    const isElsewhere = this.workCentre.isElsewhere(this.users.restaurante_default);
    const almacen = isElsewhere ? undefined : this.warehouses.almacen();
    return this.users.desc_restaurante + (almacen ? ` - ${almacen.nombre} (${almacen.almacen})` : '');
  });
}
