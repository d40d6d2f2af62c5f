import { computed, inject, Injectable, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { checkedUserType, taskQuery } from '../../../domain/audit/task-query';
import { restaurantAt } from '../../../domain/restaurant-at';
import { Centre, Restaurante } from '../../../models/centro';
import { SETTING, SettingKey } from '../../../models/settings';
import { CurrentUser } from '../../../services/centre/current-user';
import { WorkCentre } from '../../../services/centre/work-centre';
import { SettingsService } from '../../../services/settings.service';
import { centreIn, typesIn } from './page-address';

/** Whose tasks are listed: what was chosen on the way here, and what can still be chosen over the list. */
@Injectable()
export class WhoseTasks {
  private readonly currentUser = inject(CurrentUser);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);
  private readonly address = inject(ActivatedRoute).snapshot.paramMap;

  /** The device has taken them along. Those of earlier days are always on the server. */
  readonly areHeld = computed(
    () => !this.address.has('historical') && !!this.settings.value(SETTING.OFFLINE_DATA_KEY),
  );
  readonly heldRestaurant = computed(() => this.settings.value(SETTING.TASKS_RESTAURANTE_NOMBRE));

  readonly centre = signal<Centre>(
    centreIn(this.address.get('cod_empresa'), this.address.get('cod_restaurante')) ?? this.workCentre.inForce,
  );
  readonly restaurante = computed(() => restaurantAt(this.currentUser.user().restaurantes, this.centre()));

  /** Where and for whom they are done, as far as the device asks for that. */
  readonly zone = this.chosen(SETTING.MOSTRAR_SELECTOR_ZONA_TAREAS_HOY, SETTING.TASKS_ZONE);
  readonly employee = this.chosen(SETTING.MOSTRAR_SELECTOR_EMPLEADO_TAREAS_HOY, SETTING.TASKS_EMPLOYEE);
  private readonly taskUser = this.chosen(SETTING.MOSTRAR_SELECTOR_USUARIO_TAREAS_HOY, SETTING.TASKS_USER);
  readonly user = computed(() => this.taskUser() ?? this.currentUser.user().data);
  /** To another restaurant. A zone and a user belong to theirs. */
  readonly mayMove = computed(() => {
    const isFixed = this.areHeld() || !!this.zone() || !!this.taskUser();
    return !isFixed && this.currentUser.user().restaurantes.length > 1;
  });

  readonly types = typesIn(this.address.get('tipos_usuario'));
  readonly type = signal(this.types[0]?.codigo ?? '');

  /** Fails for a user who has no tasks at all. */
  query() {
    const ownType = checkedUserType(this.user().tipo_usuario);
    return taskQuery(this.centre(), this.type() || ownType, this.zone()?.codigo || 0);
  }

  moveTo({ empresa, codigo }: Restaurante): void {
    this.centre.set({ empresa, restaurante: codigo });
    this.workThere();
  }

  /** What is opened from here is done in the same restaurant. */
  workThere(): void {
    const { empresa, restaurante } = this.centre();
    this.workCentre.workIn({ empresa, codigo: restaurante });
  }

  private chosen<T>(isAsked: SettingKey<boolean>, key: SettingKey<T>) {
    return computed(() =>
      this.settings.value(isAsked) === true ? (this.settings.value(key) ?? undefined) : undefined,
    );
  }
}
