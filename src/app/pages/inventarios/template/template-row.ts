import { Component, computed, ElementRef, inject, input, output } from '@angular/core';

import { AmountField } from '../../../components/fields/amount-field';
import { Typing } from '../../../components/fields/typing';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { TemplateInventoryLine } from '../inventario';
import { hasBoxes } from './template-lines';

type Amount = Partial<Pick<TemplateInventoryLine, 'cajas' | 'unid'>>;

/** An article of a template: how many there are is typed right there. A tap beside the fields goes to its units. */
@Component({
  selector: 'li[appTemplateRow]',
  imports: [AmountField, Icon, TextPipe, Typing],
  template: `
    @let name = line().descripcion || line().cod;
    <label class="about" [attr.for]="'units-' + line().cod">
      <app-icon [name]="icon()" />
      <span>
        <span class="code">{{ line().cod }}</span>
        <strong>{{ line().descripcion }}</strong>
      </span>
    </label>
    <div class="amounts">
      @if (hasBoxes()) {
        <label>
          <input
            class="entry"
            inputmode="numeric"
            enterkeyhint="next"
            maxlength="4"
            appTyping="numeric"
            [attr.aria-label]="('BOXES' | text) + ' (' + line().unid_caja + '): ' + name"
            [appAmount]="line().cajas"
            (amountTyped)="count.emit({ cajas: $event ?? 0 })"
            (scanned)="scanned.emit($event)"
            (keydown.enter)="complete.emit($event)"
          />
          <span>{{ 'BOXES' | text }} ({{ line().unid_caja }})</span>
        </label>
      }
      <label>
        <input
          class="entry"
          inputmode="decimal"
          enterkeyhint="next"
          maxlength="7"
          appTyping="numeric"
          [id]="'units-' + line().cod"
          [attr.aria-label]="unit() + ': ' + name"
          [appAmount]="line().unid"
          (amountTyped)="count.emit({ unid: $event ?? 0 })"
          (scanned)="scanned.emit($event)"
          (keydown.enter)="complete.emit($event)"
        />
        <span>{{ unit() }}</span>
      </label>
    </div>
  `,
  styleUrl: './template-row.scss',
  host: {
    '[class.kept]': 'isKept()',
    '[class.lacking]': 'isKept() === false',
    '[class.current]': 'isCurrent()',
    '[attr.aria-current]': 'isCurrent() || null',
  },
})
export class TemplateRow {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly line = input.required<TemplateInventoryLine>();
  /** The device has what was counted of it; nothing where that wasn't. */
  readonly isKept = input<boolean>();
  /** It is the last one that somebody went to. */
  readonly isCurrent = input(false);
  readonly count = output<Amount>();
  /** A code went through a field: what was typed into it from that moment on is no count. */
  readonly scanned = output<number>();
  /** Enter was pressed in a field. */
  readonly complete = output<Event>();

  protected readonly hasBoxes = computed(() => hasBoxes(this.line()));
  protected readonly unit = computed(() => this.line().desc_unidad || this.line().tipo_cantidad || '');
  protected readonly icon = computed(() => {
    const isKept = this.isKept();
    return isKept === undefined ? 'circle' : isKept ? 'check-circle' : 'error';
  });

  /** What is typed next takes the place of its units, or of what is counted first. */
  focus(field: 'first' | 'units'): void {
    const fields = [...this.element.querySelectorAll('input')];
    const chosen = field === 'first' ? fields[0] : fields.at(-1);
    chosen?.focus();
    chosen?.select();
  }
}
