import { Component, computed, ElementRef, inject, input } from '@angular/core';

import { AmountField, amountIn } from '../../../../components/fields/amount-field';
import { ClearButton } from '../../../../components/fields/clear-button';
import { SelectAll } from '../../../../components/fields/select-all';
import { Typing } from '../../../../components/fields/typing';
import { TextPipe } from '../../../../components/text.pipe';
import { formatTyped } from '../../../../domain/formats';
import { oneAtATime, secondTapOver } from '../../../../domain/one-at-a-time';
import { isGiven } from '../../../../domain/rounding';
import { Registro } from '../../../../models/registro';
import { isChosen, isTyped } from '../../record/values';
import { nameOf } from '../../shown-reading/record-texts';
import { RecordVerdict } from '../../shown-reading/record-verdict';
import { TaskForm } from '../task-form';
import { MousePress } from './mouse-press';
import { goToNextValue } from './next-value';

/** What was measured: typed, chosen, or read by a device; and how it was judged. */
@Component({
  selector: 'app-record-value',
  imports: [AmountField, ClearButton, RecordVerdict, SelectAll, TextPipe, Typing],
  templateUrl: './record-value.html',
  styleUrl: './record-value.scss',
})
export class RecordValue {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly press = inject(MousePress);
  protected readonly form = inject(TaskForm);
  protected readonly isChosen = isChosen;

  readonly registro = input.required<Registro>();

  protected readonly name = computed(() => nameOf(this.registro()));
  protected readonly isText = computed(() => this.form.rules().toma_valor_alfanumerico);
  protected readonly isTyped = computed(() => isTyped(this.registro()));
  protected readonly offered = computed(() => this.registro().valores_registros?.datos_array ?? []);
  protected readonly isRead = computed(() => this.registro().elemento_forzar_lectura === 'S');
  protected readonly hasValue = computed(() => isGiven(this.registro().valor));
  protected readonly isFixed = computed(() => this.isRead() || this.form.isCopied(this.registro()));

  /** What is out of bounds makes its row grow: not while something below it is being pressed, which would slip away. */
  protected judge(): void {
    this.press.afterwards(() => this.form.checkValor());
  }

  /** The arrow keys go from half to half, as if each one were typed. */
  protected step(by: 1 | -1, field: HTMLInputElement, event: Event): void {
    event.preventDefault();
    const halves = (amountIn(field.value) ?? 0) * 2;
    const next = by > 0 ? Math.floor(halves) + 1 : Math.ceil(halves) - 1;
    field.value = formatTyped(next / 2);
    field.dispatchEvent(new Event('input'));
  }

  /** A second tap of wet hands doesn't change it back. */
  protected readonly changeSign = oneAtATime(async () => {
    this.form.multiplyByMinusOne(this.registro());
    await secondTapOver();
  });

  protected clear(): void {
    this.form.typeValue(this.registro(), null);
    this.element.querySelector('input')?.focus();
  }

  protected goOn(event: Event): void {
    goToNextValue(event, this.element);
  }
}
