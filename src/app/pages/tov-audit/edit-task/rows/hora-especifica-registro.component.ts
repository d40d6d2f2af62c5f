import { Component, computed, ElementRef, inject, input, linkedSignal, output, signal } from '@angular/core';

import { DateField } from '../../../../components/date-field/date-field';
import { SelectAll } from '../../../../components/fields/select-all';
import { Typing } from '../../../../components/fields/typing';
import { TextPipe } from '../../../../components/text.pipe';
import { today } from '../../../../domain/formats';
import { MousePress } from './mouse-press';
import { goToNextValue } from './next-value';
import { afterMonthAgo, timeOfDay } from './time-of-day';

/** For whoever writes down later when a sample was taken: four digits, and another day where it wasn't today. */
@Component({
  selector: 'app-hora-especifica-registro',
  imports: [DateField, SelectAll, TextPipe, Typing],
  template: `
    <label>
      {{ titulo() }}:
      <input
        #field
        class="entry"
        inputmode="numeric"
        autocomplete="off"
        enterkeyhint="next"
        placeholder="Seleccione hora del registro"
        appTyping="numeric"
        appSelectAll
        [attr.aria-invalid]="!!unread() || isWrong()"
        [value]="shown()"
        (blur)="leave(field)"
        (keydown.enter)="goOn($event)"
      />
    </label>
    <app-date-field
      [name]="'DATE' | text"
      [day]="day()"
      [isNeeded]="true"
      [earliest]="dateMin"
      (picked)="move($event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: end;
      gap: 8px;
    }
    label {
      display: grid;
      flex: 2 1 14rem;
      gap: 4px;
      font-weight: 650;
      overflow-wrap: anywhere;
    }
    input {
      font-size: 2.25rem;
      font-variant-numeric: tabular-nums;
    }
    input:placeholder-shown {
      font-size: var(--text);
    }
    app-date-field {
      flex: 1 1 10rem;
      gap: 4px;
    }
  `,
})
export class HoraEspecificaRegistroComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly press = inject(MousePress);

  readonly titulo = input('');
  /** YYYY-MM-DDTHH:mm:ss; "" or nothing for none. */
  readonly datetime_value = input<string | null>();
  readonly isWrong = input(false);

  /** The same; "" for none. */
  readonly hora_especifica = output<string>();

  /** The first day that is less than a month ago from its beginning on. */
  protected readonly dateMin = afterMonthAgo(new Date());
  /** It stays while the time is typed anew. */
  protected readonly day = linkedSignal<string | null | undefined, string>({
    source: this.datetime_value,
    computation: (value, before) => value?.slice(0, 10) || before?.value || today(),
  });
  private readonly time = computed(() => this.datetime_value()?.slice(11, 19) ?? '');
  /** What was typed and is no time stays to be mended. */
  protected readonly unread = signal('');
  protected readonly shown = computed(() => this.unread() || this.time());

  /** An error makes the row grow: not while something below it is being pressed. */
  protected leave(field: HTMLInputElement): void {
    const time = timeOfDay(field.value);
    this.unread.set(time ? '' : field.value);
    if (time) field.value = time;
    if ((time ?? '') !== this.time()) this.press.afterwards(() => this.give(time));
  }

  protected goOn(event: Event): void {
    goToNextValue(event, this.element);
  }

  protected move(day: string): void {
    this.day.set(day);
    if (this.time()) this.give(this.time());
  }

  private give(time: string | undefined): void {
    this.hora_especifica.emit(time ? `${this.day()}T${time}` : '');
  }
}
