import { Component, computed, inject } from '@angular/core';

import { Duty } from '../../services/centre/duty';

/** Names the restaurant and the warehouse in which the work is done. */
@Component({
  selector: 'app-work-place',
  template: `<p class="subtitle">{{ place() }}</p>`,
})
export class WorkPlace {
  private readonly duty = inject(Duty);

  protected readonly place = computed(() => {
    const { centre, almacen } = this.duty.inForce();
    const warehouse = almacen && `${almacen.nombre ?? ''} (${almacen.almacen})`.trim();
    return [centre.nombre, warehouse].filter(Boolean).join(' - ');
  });
}
