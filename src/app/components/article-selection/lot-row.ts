import { Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { SETTING } from '../../models/settings';
import { HelperService } from '../../services/helper.service';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { Typing } from '../typing';

/**
 * Asks for a lot number on the far side of a row that slides: by a swipe, by a tap, or by itself when a key or a
 * screen reader moves on to the field.
 */
@Component({
  selector: 'app-lot-row',
  imports: [Icon, IonButton, TextPipe, Typing],
  templateUrl: './lot-row.html',
  styleUrl: './lot-row.scss',
})
export class LotRow {
  private readonly helper = inject(HelperService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  readonly numeric = input(false);
  /** A lot to look for; never empty. */
  readonly findLot = output<string>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** Opens the row for typing, or shuts it. */
  protected openItemSliding(): void {
    const isOpen = this.host.scrollLeft > 0;
    this.host.scrollTo({ left: isOpen ? 0 : this.host.scrollWidth });
    if (!isOpen) this.field().nativeElement.focus({ preventScroll: true });
  }

  protected accept(typed: string): void {
    const lot = typed.trim();
    if (lot) {
      this.findLot.emit(lot);
      return;
    }
    this.helper.playBeep(this.settings.value(SETTING.BEEP_TYPE));
    void this.helper.displayToast(this.texts.get('E:LOT_NUMBER_MANDATORY_ENTER_MANUALLY'));
  }
}
