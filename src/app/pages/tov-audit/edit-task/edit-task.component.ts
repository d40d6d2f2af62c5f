/*
 * Takes a reading from its opening through each phase to the last save. The form holds the
 * reading, and the rows, the count of what is filled and the question on leaving are derived from
 * it. Opening shows the form first, then tells the server of the start and offers work kept on the
 * device. Saving catches up with the server, checks, stores, and then either opens the next phase
 * or closes with the task. Offline, the server calls are left out and one save puts the whole
 * reading on the device.
 */
import { Component, computed, DestroyRef, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { firstProblem } from '../../../components/fields/first-problem';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { DrawnRows } from '../../../components/lists/drawn-rows';
import { NearEnd } from '../../../components/lists/near-end';
import { TextPipe } from '../../../components/text.pipe';
import { isOnScreen } from '../../../domain/audit/audit-record';
import { timeStamp } from '../../../domain/formats';
import { oneAtATime, secondTapOver } from '../../../domain/one-at-a-time';
import { Capitulo } from '../../../models/capitulo';
import { Numeric } from '../../../models/numeric';
import { Question } from '../../../models/question';
import { SETTING } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { AuditReadings } from '../../../services/audit/audit-readings';
import { HeldTasks } from '../../../services/audit/held-tasks';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { withChanges } from '../reading/changes';
import { openReading } from '../reading/opening';
import { Reading } from '../reading/reading';
import { bodyOf, checkReading, nextPhase, Problem } from '../reading/saving';
import { codeOf } from '../record/record';
import { ColumnHeaders } from '../shown-reading/column-headers';
import { titleOf } from '../shown-reading/record-texts';
import { ShownReading } from '../shown-reading/shown-reading';
import { TovAuditService } from '../tov-audit.service';
import { focusInPlace } from './focus-in-place';
import { RecordState } from './record-state';
import { RegistroComponent } from './rows/registro.component';
import { TaskForm } from './task-form';
import { TaskHead } from './task-head.component';

/**
 * Asked on leaving only while the last save stands as failed; see leaveQuestion.
 */
const AFTER_FAILED_SAVE: Question = {
  message: 'Ha habido un error en la grabación. Si no guarda se perderán los datos introducidos.',
  yes: 'EXIT',
  no: 'STAY',
};

/** Why a record isn't to be filled in. */
const NOTES: Partial<Record<RecordState, { icon: string; text: TextKey }>> = {
  filled: { icon: 'check-circle', text: 'RECORD_FILLED' },
  locked: { icon: 'lock', text: 'RECORD_FILLED' },
  waiting: { icon: 'lock', text: 'RECORD_WAITS_FOR_ARTICLE' },
};

/** Fills in one reading of a task, phase after phase. Closes with the task once that is saved. */
@Component({
  selector: 'app-edit-task',
  imports: [
    ColumnHeaders,
    RegistroComponent,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    NearEnd,
    PageHeader,
    TaskHead,
    TextPipe,
  ],
  providers: [TaskForm, { provide: ShownReading, useExisting: TaskForm }],
  templateUrl: './edit-task.component.html',
  styleUrl: './edit-task.component.scss',
})
export class EditTaskComponent extends Dialog<Capitulo> implements HoldsWork, OnInit {
  static readonly frame: DialogFrame = { label: 'TASK_VALIDATION', cssClass: 'modal-fullscreen' };

  private readonly destroyed = inject(DestroyRef);
  private readonly held = inject(HeldTasks);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly readings = inject(AuditReadings);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly tovAudit = inject(TovAuditService);
  protected readonly form = inject(TaskForm);
  /**
   * A template sees only members of its class, so the constant is passed on here.
   */
  protected readonly NOTES = NOTES;

  readonly task = input.required<Capitulo>();
  /** Under which it is kept without a connection. */
  readonly control_plan_id = input<Numeric>(0);
  /** Who does the tasks; 0 where the device doesn't ask for that. */
  readonly empleado = input<Numeric>(0);
  /** Gives the task as it is by now: the same one unless that was long ago. */
  readonly latest = input.required<() => Promise<Capitulo | undefined>>();

  protected readonly title = computed(() => titleOf(this.task()));
  /** With how each stands in the form. */
  private readonly records = computed(() =>
    this.form
      .lectura()
      .filter(isOnScreen)
      .map((record) => ({ record, code: codeOf(record), state: this.form.stateOf(record) })),
  );
  /**
   * A waiting record counts as unfinished although nothing can be entered in it yet.
   */
  private readonly unfinished = computed(() =>
    this.records().filter(({ state }) => state === 'open' || state === 'waiting'),
  );
  /**
   * Counts both filled and locked ones: of 10 records with 3 open and 1 waiting, 6 are filled.
   */
  protected readonly filled = computed(() => this.records().length - this.unfinished().length);
  /** What is complete is on the screen too. */
  protected readonly showValidatedLines = signal(false);
  /**
   * While only unfinished ones are listed, a record leaves the list as soon as its state turns to
   * filled or locked.
   */
  private readonly listed = computed(() => (this.showValidatedLines() ? this.records() : this.unfinished()));
  protected readonly rows = new DrawnRows(this.listed, this.form.phase, 20);
  /** The record that held the last save up. */
  protected readonly lacking = signal('');
  private readonly showProblem = firstProblem('li.invalid');
  private readonly content = viewChild(IonContent);

  protected readonly showMsgCumplimentarFaseActual = signal(false);

  constructor() {
    super();
    // Has to be called while the component is constructed, since it uses inject() and effect().
    focusInPlace(this.form.reading, this.content);
  }

  ngOnInit(): void {
    void this.begin();
  }

  private async begin(): Promise<void> {
    const task = this.task();
    // Opened before the first wait, so that the form can be used while the server is still being
    // told.
    const opened = this.open(task);
    try {
      if (!this.form.isOffline) await this.tellStart(task);
    } catch (failure) {
      // With the dialog gone there is nothing left to close, and the failure is dropped. Otherwise
      // it closes first and then passes the failure on.
      if (this.destroyed.destroyed) return;
      await this.close();
      throw failure;
    }
    if (this.destroyed.destroyed) return;
    // Gives the very same object when there is nothing to resume, another one with the kept
    // changes laid over it, or nothing when people haven't chosen; then the dialog closes.
    const reading = await this.form.kept.begin(opened);
    if (!reading) await this.close();
    else if (reading !== opened) this.form.goOn(reading); // or what has been tapped by now would go
  }

  private open(task: Capitulo): Reading {
    const showOthers = !!this.settings.value(SETTING.MUESTREO_VALOR_SHOW_OTHERS);
    const actions = this.settings.value(SETTING.TOV_AUDIT_ACCIONES_CORRECTORAS) ?? [];
    const opened = openReading(task, actions, showOthers);
    this.form.open(opened);
    // The object itself matters to begin(), which tells by identity whether an earlier reading is
    // resumed.
    return opened;
  }

  /** Whoever was called away may find that others have gone on with it: what they have completed stays. */
  private async catchUp(): Promise<void> {
    const task = this.form.isOffline ? undefined : await this.latest()();
    // Compared by identity: the same object means that nothing has to be merged.
    if (!task || task === this.task()) return;
    // Must be read before open() puts the fresh task into the form, or there would be no changes
    // left to lay over it.
    const changes = this.form.changes();
    this.form.goOn(withChanges(this.open(task), changes));
  }

  private async tellStart(task: Capitulo): Promise<void> {
    const isBegun = !!task.fecha_inicio_cumplimentacion;
    // A task already begun keeps its first start time: the call is made all the same, with nothing
    // to change.
    const start = isBegun ? {} : { fecha_inicio_cumplimentacion: timeStamp() };
    await this.overlays.loading('A:LOADING', () => this.tovAudit.updateCapituloLectura(task, start));
  }

  protected readonly saveTask = oneAtATime(async () => {
    this.showMsgCumplimentarFaseActual.set(false);
    this.form.checkValor();
    // Comes before the check, so that what is checked and saved includes what others have
    // completed meanwhile.
    await this.catchUp();
    if (this.destroyed.destroyed) return;
    // Read only now, because catching up may have put another reading into the form.
    const reading = this.form.reading();
    if (!reading || !this.task().lectura) return;
    const found = checkReading(reading, this.form.isOffline);
    // Stops before anything is stored; the form stays open at the record in question.
    if ('problem' in found) return this.tellProblem(found.problem);
    const { checked, emptied } = found;
    // One message after the other, each awaited, before the save begins.
    for (const { elemento } of emptied) {
      const message = `${this.texts.get('MUESTREO_VALOR_NO_ARTICLES')}<br><br>Elemento: ${elemento}`;
      await this.overlays.tell(message, 'CLOSE', 'NO_ARTICLES_MUESTREO');
    }
    let errors: readonly string[];
    try {
      // Two kinds of failure: a throw means that the save as a whole failed, while a returned list
      // names what could not be saved of a save that did come back.
      errors = await this.untilSent(() => this.overlays.loading('Guardando tarea', () => this.save(checked)));
    } catch (failure) {
      // Keeps hasWork() true and brings up the special question on leaving, until a later save
      // succeeds.
      this.form.error_grabar.set(true);
      throw failure;
    }
    this.form.error_grabar.set(false);
    // Only after the save has come back: a throw above skips this, and the device keeps what was
    // filled in.
    await this.form.kept.forget();
    if (errors.length) this.helper.displayToast(this.readings.describeErrors(errors));
    // Offline there is no next phase here, so the dialog closes after this one save.
    const next = this.form.isOffline ? undefined : nextPhase(checked);
    // Where not all of it was saved, only the server knows how the task stands.
    if (!next) return this.close(errors.length ? undefined : { ...checked.task, lectura: checked.records });
    this.form.open(next);
    this.showMsgCumplimentarFaseActual.set(true);
    await this.content()?.scrollToTop();
    await secondTapOver(); // the second tap of wet hands would save a phase that nobody has seen
  });

  /** Gives what could not be saved of it. */
  private async save(checked: Reading): Promise<readonly string[]> {
    if (!this.form.isOffline) return this.readings.save(bodyOf(checked, this.empleado()));
    // The device gets the records of the whole reading as well. The empty list lets saveTask() go
    // on as after a save without errors.
    const whole = bodyOf(checked, this.empleado(), checked.records);
    await this.held.saveChapterToStorage(this.control_plan_id(), whole, checked.phase);
    return [];
  }

  private tellProblem({ codigo, message, where }: Problem): void {
    const code = String(codigo);
    this.lacking.set(code);
    // Goes before showProblem(), which searches the page for the invalid row: one that isn't drawn
    // yet could not be found there.
    this.rows.drawTo(this.listed().findIndex((row) => row.code === code));
    this.helper.displayToast(`${this.texts.get(message)}<br>${where}`);
    this.showProblem();
  }

  hasWork(): boolean {
    // The failed save counts by itself, even if the form has no changes to show.
    return this.form.error_grabar() || this.form.changes().length > 0;
  }

  get leaveQuestion(): Question | undefined {
    return this.form.error_grabar() ? AFTER_FAILED_SAVE : undefined;
  }

  /** Who leaves all the same doesn't want it any more. */
  protected override async closesByBack(): Promise<boolean> {
    // Forgotten before the dialog goes, so that this work isn't offered again at the next opening.
    // The answer is yes in either case.
    if (this.hasWork()) await this.form.kept.forget();
    return true;
  }
}
