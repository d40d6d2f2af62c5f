/*
 * Tells whose tasks are listed and lets people change that, together with the periodicity and the
 * class. The restaurant and the type of user live in `WhoseTasks` and the class in `ChapterClass`,
 * so others that inject them see the same choice; the periodicity is bound both ways to the
 * parent. `place` gathers the facts, from which `facts` drops what can be changed here and
 * `summary` makes a single line. A new restaurant or type is written to the shared state before
 * `moved` is emitted, so a parent that then builds its query gets the new values.
 */
import { Component, computed, inject, input, model, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { RestaurantField } from '../../../components/fields/restaurant-field';
import { SelectField, SelectOption } from '../../../components/fields/select-field';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { Restaurante } from '../../../models/centro';
import { TextKey } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { ChapterClass } from './chapter-class';
import { ALL, Periodicity } from './task-groups';
import { WhoseTasks } from './whose-tasks';

/**
 * The key of a label and its value, undefined when there is nothing to tell.
 */
type Fact = readonly [TextKey, string | undefined];

/** Whose tasks are listed, and which of them. On a phone a line says it, and a tap on that line opens what can be chosen. */
@Component({
  selector: 'app-tasks-filter',
  imports: [Icon, IonButton, RestaurantField, SelectField, TextPipe],
  templateUrl: './tasks-filter.html',
  styleUrl: './tasks-filter.scss',
})
export class TasksFilter {
  protected readonly chapterClass = inject(ChapterClass);
  private readonly texts = inject(Texts);
  protected readonly whose = inject(WhoseTasks);

  readonly periodicities = input.required<readonly Periodicity[]>();
  readonly periodicity = model.required<string>();
  /** The classes are to be shown with their pictures. */
  readonly showClasses = output();
  /** Other tasks are to be listed. */
  readonly moved = output();

  protected readonly isOpen = signal(false);

  /**
   * Needs no `computed`: the types are read from the address once and don't change afterwards.
   */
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
      this.chapterClass
        .classes()
        .map(({ codigo, nombre }) => ({ value: String(codigo), text: nombre.toUpperCase() })),
    ),
  );

  /**
   * Tasks held on the device are already fixed, and a single type leaves nothing to choose.
   */
  protected readonly mayChooseType = computed(() => !this.whose.areHeld() && this.typeOptions.length > 1);
  private readonly place = computed<readonly Fact[]>(() => {
    // Signals are functions that need no `this`, so they can be taken out of the service and are
    // still tracked when they are called.
    const { areHeld, heldRestaurant, restaurante, user, types, type, employee, zone } = this.whose;
    // When the chosen type isn't among those of the address, the description of the user's own
    // type stands in.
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
  /** What stands in the closed panel, but for what is as it always is. */
  protected readonly summary = computed(() => {
    // Gives no name for `ALL`, nor for a value that has no option, such as a class before any
    // classes have arrived.
    const nameOf = (options: readonly SelectOption<string>[], chosen: string) =>
      chosen === ALL ? undefined : options.find(({ value }) => value === chosen)?.text;
    // Parts without a value drop out: a restaurant Centro with the periodicity Semanal, all
    // classes and nothing else known reads "Centro · Semanal".
    return [
      ...this.place().map(([, value]) => value),
      nameOf(this.periodicityOptions(), this.periodicity()),
      nameOf(this.classOptions(), this.chapterClass.chosen()),
    ]
      .filter(Boolean)
      .join(' · ');
  });

  /**
   * Emits also when the same restaurant is chosen again, unlike `chooseType`.
   */
  protected chooseRestaurant(restaurante: Restaurante): void {
    this.whose.moveTo(restaurante);
    this.moved.emit();
  }

  protected chooseType(type: string | undefined): void {
    // An emptied field or the same type again changes nothing, so the tasks aren't asked for anew.
    if (!type || type === this.whose.type()) return;
    this.whose.type.set(type);
    this.moved.emit();
  }

  /**
   * An option that already has the value `ALL` keeps its own text and place; only without one is
   * the general entry put in front.
   */
  private withAll(options: readonly SelectOption<string>[]): readonly SelectOption<string>[] {
    const all = { value: ALL, text: `- ${this.texts.get('ALL_F')} -`.toUpperCase() };
    return options.some(({ value }) => value === ALL) ? options : [all, ...options];
  }
}
