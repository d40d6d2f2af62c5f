/*
 * Keeps which class of tasks is picked and which classes there are to pick from, in two signals
 * that whoever injects it shares. `ask` decides whether the dialog opens by itself, and
 * `showChapterTypesModal` opens it for the place and type that `WhoseTasks` gives. Both signals
 * change only when the dialog comes back with classes, and they change together.
 */
import { inject, Injectable, signal } from '@angular/core';

import { oneAtATime } from '../../../../domain/one-at-a-time';
import { SETTING } from '../../../../models/settings';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { ListedTask } from '../../task-list/listed-task';
import { ALL } from '../../task-list/task-groups';
import { WhoseTasks } from '../../task-list/whose-tasks';
import { ClaseCapitulo } from '../../tov-audit.service';
import { countClasses } from './class-counts';
import { TaskChapterTypesModal } from './task-chapter-types.modal';

/** The class of tasks that people want to see. */
@Injectable()
export class ChapterClass {
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly whose = inject(WhoseTasks);

  /** None until one of them has been asked for. */
  readonly classes = signal<readonly ClaseCapitulo[]>([]);
  readonly chosen = signal(ALL);

  /** Once a visit, where there is a choice. */
  async ask(tasks: readonly ListedTask[]): Promise<void> {
    if (!this.settings.value(SETTING.OPEN_CHAPTER_TYPES_MODAL)) return;
    // Cleared before the other conditions are looked at, so the one chance is spent even when no
    // dialog opens.
    void this.settings.setValue(SETTING.OPEN_CHAPTER_TYPES_MODAL, false);
    const isAsked = this.settings.value(SETTING.MOSTRAR_SELECTOR_CLASE_CAPITULO_TAREAS_HOY) === true;
    const hasChoice = countClasses(tasks).length > 1;
    if (isAsked && hasChoice && !this.whose.areHeld()) await this.showChapterTypesModal(tasks);
  }

  readonly showChapterTypesModal = oneAtATime(async (tasks: readonly ListedTask[]) => {
    // Throws for a user without a valid type, and then no dialog opens.
    const { empresa, restaurante, filtro_tipo_usuario: tipo_usuario } = this.whose.query();
    const inputs = { empresa, restaurante, tipo_usuario, cantidades: countClasses(tasks) };
    const answer = await this.overlays.open(TaskChapterTypesModal, inputs);
    if (!answer?.elements.length) return; // they didn't come
    this.classes.set(answer.elements);
    // The number 0, given for all, becomes `ALL`; a code such as 3 is kept as '3'.
    this.chosen.set(String(answer.selected || ALL));
  });
}
