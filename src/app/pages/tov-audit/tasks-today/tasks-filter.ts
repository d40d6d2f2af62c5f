import { Component, computed, inject, input, model, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Icon } from '../../../components/icon';
import { RestaurantField } from '../../../components/restaurant-field';
import { SelectField, SelectOption } from '../../../components/select-field';
import { TextPipe } from '../../../components/text.pipe';
import { Restaurante } from '../../../models/centro';
import { Texts } from '../../../services/texts';
import { ClaseCapitulo } from '../tov-audit.service';
import { ALL, Periodicity } from './task-groups';
import { WhoseTasks } from './whose-tasks';

/** Whose tasks are listed, and which of them. On a phone a line says it, and a tap on that line opens what can be chosen. */
@Component({
  selector: 'app-tasks-filter',
  imports: [Icon, IonButton, RestaurantField, SelectField, TextPipe],
  templateUrl: './tasks-filter.html',
  styleUrl: './tasks-filter.scss',
})
export class TasksFilter {
  private readonly texts = inject(Texts);
  protected readonly whose = inject(WhoseTasks);

  readonly periodicities = input.required<readonly Periodicity[]>();
  readonly periodicity = model.required<string>();
  /** None until one of them has been asked for. */
  readonly classes = input.required<readonly ClaseCapitulo[]>();
  readonly chosenClass = model.required<string>();
  /** The classes are to be shown with their pictures. */
  readonly showClasses = output();
  /** Other tasks are to be listed. */
  readonly moved = output();

  protected readonly isOpen = signal(false);

  protected readonly restaurantName = computed(() =>
    this.whose.areHeld() ? this.whose.heldRestaurant() : this.whose.restaurante()?.nombre,
  );
  protected readonly typeOptions = this.whose.types.map(({ codigo: value, nombre: text }) => ({
    value,
    text,
  }));
  protected readonly periodicityOptions = computed(() =>
    this.withAll(
      this.periodicities().map(({ idPeriodicidad: value, namePeriodicidad: text }) => ({ value, text })),
    ),
  );
  protected readonly classOptions = computed(() =>
    this.withAll(
      this.classes().map(({ codigo, nombre }) => ({ value: String(codigo), text: nombre.toUpperCase() })),
    ),
  );

  /** What the closed panel holds: the rest is as it always is. */
  protected readonly summary = computed(() => {
    const nameOf = (options: readonly SelectOption<string>[], chosen: string) =>
      chosen === ALL ? undefined : options.find(({ value }) => value === chosen)?.text;
    return [
      this.restaurantName(),
      this.whose.areHeld() ? undefined : this.typeName(),
      this.whose.zone()?.nombre,
      this.whose.areHeld() ? undefined : this.whose.employee()?.nombre,
      nameOf(this.periodicityOptions(), this.periodicity()),
      nameOf(this.classOptions(), this.chosenClass()),
    ]
      .filter(Boolean)
      .join(' · ');
  });
  protected readonly typeName = computed(
    () =>
      this.whose.types.find(({ codigo }) => codigo === this.whose.type())?.nombre ??
      this.whose.user().desc_tipo_usario,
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

  private withAll(options: readonly SelectOption<string>[]): readonly SelectOption<string>[] {
    const all = { value: ALL, text: `- ${this.texts.get('ALL_F')} -`.toUpperCase() };
    return options.some(({ value }) => value === ALL) ? options : [all, ...options];
  }
}
