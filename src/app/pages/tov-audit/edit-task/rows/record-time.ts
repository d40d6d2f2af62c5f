/*
 * Shows the time of a record's sample and lets people give it in one of two ways. With
 * tipo_hora_registro "E" they enter it in a field of its own; otherwise a button takes the present
 * moment. Both ways end in saveHoraEspecifica of TaskForm, and the time shown is read back from
 * the record. The reason why a time doesn't hold stands outside that choice, so it appears even
 * where no time is asked for.
 */
import { Component, computed, inject, input } from '@angular/core';

import { Icon } from '../../../../components/icon';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime, secondTapOver } from '../../../../domain/one-at-a-time';
import { Registro } from '../../../../models/registro';
import { asksForTime, momentOf } from '../../record/times';
import { nameOf } from '../../shown-reading/record-texts';
import { TaskForm } from '../task-form';
import { HoraEspecificaRegistroComponent } from './hora-especifica-registro.component';

/** When a sample was taken, and why that doesn't hold. */
@Component({
  selector: 'app-record-time',
  imports: [DayPipe, HoraEspecificaRegistroComponent, Icon, TextPipe],
  template: `
    @if (isAsked()) {
      @if (form.tipo_hora_registro === 'E') {
        <app-hora-especifica-registro
          [titulo]="form.task()?.titulo_hora ?? ''"
          [datetime_value]="time()"
          [isWrong]="!!reason()"
          (hora_especifica)="form.saveHoraEspecifica(registro(), $event)"
        />
      } @else {
        @if (time(); as time) {
          <p class="time">
            <span>{{ time | day }}</span> <strong>{{ time.slice(11, 19) }}</strong>
          </p>
        }
        <button
          type="button"
          [attr.aria-label]="('RECORD_VALIDATION_TIME' | text) + ': ' + name()"
          (click)="stamp()"
        >
          <app-icon name="clock" />{{ 'RECORD_VALIDATION_TIME' | text }}
        </button>
      }
    }
    @if (reason(); as reason) {
      <p class="reason invalid" role="status"><app-icon name="warning" />{{ reason }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 8px 12px;
    }
    p {
      margin: 0;
    }
    .time {
      display: grid;
      font-variant-numeric: tabular-nums;
      line-height: 1.1;
    }
    span {
      color: var(--muted);
      font-size: var(--text-small);
    }
    strong {
      font-size: 2.25rem;
    }
    button {
      display: flex;
      flex: 1 1 8rem;
      align-items: center;
      justify-content: center;
      gap: 8px;
      min-block-size: 72px;
      padding: 4px 12px;
      border: 2px solid var(--ion-color-primary);
      border-radius: var(--radius);
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font: 650 var(--text) / 1.2 var(--ion-font-family);
    }
    .time + button {
      background: none;
      color: var(--ion-color-primary);
    }
    app-hora-especifica-registro,
    .reason {
      flex: 1 0 100%;
    }
    .reason {
      display: flex;
      gap: 8px;
      white-space: pre-line;
    }
  `,
})
export class RecordTime {
  protected readonly form = inject(TaskForm);

  readonly registro = input.required<Registro>();

  protected readonly name = computed(() => nameOf(this.registro()));
  /**
   * Hides the field or the button, not the reason. RegistroComponent makes the same test, or looks
   * for a reason, to work out whether a time is shown.
   */
  protected readonly isAsked = computed(() => asksForTime(this.form.rules(), this.registro()));
  /**
   * Becomes an empty string when momentOf finds no moment in what the record holds, and the
   * template then leaves the time out. Otherwise it is the record's own text, of which the
   * template cuts characters 11 to 18: "2027-01-15T13:05:22" gives "13:05:22". Another layout of
   * the stored text would break that cut.
   */
  protected readonly time = computed(() =>
    momentOf(this.registro()) === undefined ? '' : this.registro().hora_especifica_registro,
  );
  /**
   * Taken from the record as it is. Its presence also marks the entry field as wrong, through
   * isWrong.
   */
  protected readonly reason = computed(() => this.registro().error_msg_hora);

  /** A second tap of wet hands doesn't take it later. */
  protected readonly stamp = oneAtATime(async () => {
    // No time is passed, so TaskForm falls back on the present one, written with a "T" between day
    // and time.
    this.form.saveHoraEspecifica(this.registro());
    // The save is synchronous and would end at once; this wait is what makes the wrapped work last
    // beyond the first tap.
    await secondTapOver();
  });
}
