import { inject, Injectable } from '@angular/core';

import { Capitulo, CapitulosPorPlan } from '../models/capitulo';
import { Numeric } from '../models/numeric';
import { DeviceStore, ENTRY } from './device-store';

/** The same reading of the same task: one task may be done several times a day. */
export const isSameReading = (one: Capitulo, other: Capitulo): boolean =>
  (['empresa', 'restaurante', 'codigo', 'fecha', 'idRepeticion'] as const).every(
    (key) => String(one[key]) === String(other[key]),
  );

/** The day's tasks that the device has taken along, to be filled in without a connection. */
@Injectable({ providedIn: 'root' })
export class HeldTasks {
  private readonly store = inject(DeviceStore);

  async read(): Promise<CapitulosPorPlan> {
    return ((await this.store.get(ENTRY.DATA_AUDIT)) ?? {}) as CapitulosPorPlan;
  }

  /**
   * Keeps a task as it was filled in, with the records of all its phases; `phase` is the one that was saved. Fails when the
   * device doesn't hold the task.
   */
  async saveChapterToStorage(plan: Numeric, task: Capitulo, phase?: number): Promise<void> {
    await this.store.update(ENTRY.DATA_AUDIT, (stored) => {
      const plans = (stored ?? {}) as CapitulosPorPlan;
      const held = plans[String(plan)] ?? [];
      if (!held.some((one) => isSameReading(one, task)))
        throw new Error('La tarea ya no está en el dispositivo');
      const kept = {
        ...task,
        _isChapterModified: true,
        _fases_guardadas: phase === undefined ? [] : [phase],
      };
      return { ...plans, [String(plan)]: held.map((one) => (isSameReading(one, task) ? kept : one)) };
    });
  }
}
