import { Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { newest } from '../../services/newest';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { SelectAll } from '../fields/select-all';
import { Typing } from '../fields/typing';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { LotProductions, ProductionsOfLot } from './lot-productions';

/**
 * Asks for a lot number on the far side of a row that slides: by a swipe, by a tap, or by itself when a key or a
 * screen reader moves on to the field.
 */
@Component({
  selector: 'app-lot-row',
  imports: [Icon, IonButton, SelectAll, TextPipe, Typing],
  templateUrl: './lot-row.html',
  styleUrl: './lot-row.scss',
})
export class LotRow {
  private readonly helper = inject(HelperService);
  private readonly lots = inject(LotProductions);
  private readonly overlays = inject(Overlays);

  readonly numeric = input(false);
  /** What was produced under the typed lot. */
  readonly found = output<ProductionsOfLot>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** A scanner can type the next lot while one is looked for. */
  private readonly begin = newest();

  /** Opens the row for typing, or shuts it. */
  protected openItemSliding(): void {
    const isOpen = this.host.scrollLeft > 0;
    this.host.scrollTo({ left: isOpen ? 0 : this.host.scrollWidth });
    if (!isOpen) this.field().nativeElement.focus({ preventScroll: true });
  }

  protected async findLot(typed: string): Promise<void> {
    const lot = typed.trim();
    if (!lot) {
      this.helper.playBeep();
      return this.helper.displayToast('E:LOT_NUMBER_MANDATORY_ENTER_MANUALLY');
    }
    const isNewest = this.begin();
    const productions = await this.overlays.loading('LOOKING_BY_LOT', () => this.lots.find(lot));
    if (!isNewest()) return;
    // The focus may come back here from the dialog about this lot, and the next one takes its place.
    this.field().nativeElement.setSelectionRange(0, typed.length);
    this.found.emit(productions);
  }
}
