/*
 * Shows one line of a transfer as a button with its name, code and amounts, and emits edit when it
 * is tapped. It changes nothing itself: the parent passes the line in and opens whatever edits it.
 * Whether boxes are shown and whether the line still counts as open come from the same functions
 * that the page uses before sending.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { Icon } from '../../../components/icon';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { articleName } from '../../../domain/articles/article-name';
import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';
import { isInBoxes, lacksQuantity, LineaTrasvase } from './trasvase';

/** An article that is sent, to tap: how much of it stands there. */
@Component({
  selector: 'li[appTransferRow]',
  imports: [Icon, QuantityFormatPipe, TextPipe],
  template: `
    @let line = this.line();
    <button type="button" class="main" [class.done]="!isOpen()" (click)="edit.emit()">
      <app-icon [name]="isOpen() ? 'warning' : 'check-circle'" />
      <span class="about">
        <span class="name">{{ name() }}</span>
        <span>{{ line.codigo }}</span>
      </span>
      <span class="amounts">
        @if (isInBoxes(line)) {
          <span
            >{{ 'BOXES' | text }} <strong>{{ line.cajas | quantityFormat }}</strong></span
          >
        }
        <span
          >{{ 'UNITS' | text }} <strong>{{ line.unidades | quantityFormat }}</strong></span
        >
        <app-icon class="edit" name="edit" />
      </span>
    </button>
  `,
  styleUrls: ['../../../components/lists/line-row.scss', './transfer-row.scss'],
})
export class TransferRow {
  private readonly settings = inject(SettingsService);

  /**
   * Reading a required input before the parent has set it throws, so it is read only inside
   * computed values and the template.
   */
  readonly line = input.required<LineaTrasvase>();
  readonly edit = output();

  /**
   * A template reaches only members of its class, so the imported function is held here.
   */
  protected readonly isInBoxes = isInBoxes;
  /**
   * Open means a warning icon: no units, and no boxes that count. Units of 0.5 are enough to close
   * it.
   */
  protected readonly isOpen = computed(() => lacksQuantity(this.line()));
  /** The code stands below it in any case. */
  protected readonly name = computed(() =>
    articleName(this.line(), '', this.settings.value(SETTING.DESCRIPCION_ARTICULOS), ''),
  );
}
