import { Component, computed, inject, input, model, output } from '@angular/core';

import { RestaurantField } from '../../../components/fields/restaurant-field';
import { SelectField, SelectOption } from '../../../components/fields/select-field';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { Restaurante } from '../../../models/centro';
import { TextKey } from '../../../models/texts';
import { ALL } from './task-groups';
import { WhoseTasks } from './whose-tasks';

type Fact = readonly [TextKey, string | undefined];

/** What stands for a choice in the closed panel: nothing when everything is chosen, as it always is. */
export const nameOf = (options: readonly SelectOption<string>[], chosen: string): string | undefined =>
  chosen === ALL ? undefined : options.find(({ value }) => value === chosen)?.text;

/**
 * Whose tasks are listed, and inside what else can be chosen. On a phone a line says it, and a tap on that line opens the
 * panel.
 */
@Component({
  selector: 'app-tasks-filter',
  imports: [Icon, RestaurantField, SelectField, TextPipe],
  templateUrl: './tasks-filter.html',
  styleUrl: './tasks-filter.scss',
  host: { '[class.large]': 'isLarge()' },
})
export class TasksFilter {
  protected readonly whose = inject(WhoseTasks);

  /** The names of what was chosen inside. */
  readonly chosen = input.required<readonly (string | undefined)[]>();
  /** It takes so much room that it folds on a tablet too. */
  readonly isLarge = input(false);
  readonly isOpen = model(false);
  /** Other tasks are to be listed. */
  readonly moved = output();

  protected readonly typeOptions = this.whose.types.map(({ codigo: value, nombre: text }) => ({
    value,
    text,
  }));
  protected readonly mayChooseType = computed(() => !this.whose.areHeld() && this.typeOptions.length > 1);
  private readonly place = computed<readonly Fact[]>(() => {
    const { areHeld, heldRestaurant, restaurante, user, types, type, employee, zone } = this.whose;
    const typeName = types.find(({ codigo }) => codigo === type())?.nombre ?? user().desc_tipo_usario;
    return [
      ['RESTAURANTE', areHeld() ? heldRestaurant() : restaurante()?.nombre],
      ['USER_TYPE', areHeld() ? undefined : typeName],
      ['TASK_EMPLOYEE', areHeld() ? undefined : employee()?.nombre],
      ['ZONE', zone()?.nombre],
    ];
  });
  /** What can't be chosen here. */
  protected readonly facts = computed(() =>
    this.place().filter(
      ([name, value]) =>
        value &&
        !(name === 'RESTAURANTE' && this.whose.mayMove()) &&
        !(name === 'USER_TYPE' && this.mayChooseType()),
    ),
  );
  protected readonly summary = computed(() =>
    [...this.place().map(([, value]) => value), ...this.chosen()].filter(Boolean).join(' · '),
  );

  protected chooseRestaurant(restaurante: Restaurante): void {
    this.whose.moveTo(restaurante);
    this.moved.emit();
  }

  protected chooseType(type: string | undefined): void {
    if (!type || type === this.whose.type()) return;
    this.whose.type.set(type);
    this.moved.emit();
  }
}
