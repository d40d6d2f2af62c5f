/*
 * Draws a footer with one amount per total and a single button, and leaves what the button does to
 * the parent, which hears of a tap through the end output.
 */
import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';

import { TextPipe } from '../../../components/text.pipe';
import { Numeric } from '../../../models/numeric';
import { TextKey } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { money } from './line-figures';

/** Under an order or one of its lines: what it comes to, and the button that ends it. */
@Component({
  selector: 'app-order-footer',
  imports: [IonButton, IonFooter, TextPipe],
  template: `
    <ion-footer>
      <p>
        <ng-content />
        @for (total of totals(); track total.text) {
          <span>
            {{ total.text | text }}:
            <span class="total">{{ money(total.amount, currency() ?? '') }}</span>
          </span>
        }
      </p>
      <ion-button
        expand="block"
        size="large"
        [fill]="isIdle() ? 'outline' : 'solid'"
        [disabled]="disabled()"
        (click)="end.emit()"
      >
        {{ texts.say(button()) }}
      </ion-button>
    </ion-footer>
  `,
  styleUrl: './order-footer.scss',
})
export class OrderFooter {
  protected readonly texts = inject(Texts);
  /**
   * A template reaches only members of its class, so the imported function is made one.
   */
  protected readonly money = money;

  readonly button = input.required<TextKey | 'OK'>();
  /**
   * Tracked by text, so no two totals should share one.
   */
  readonly totals = input<readonly { text: TextKey; amount: Numeric }[]>([]);
  readonly currency = input<string>();
  /** There is nothing to end yet. */
  readonly isIdle = input(false);
  /**
   * This is what stops a tap: isIdle merely changes the button from solid to outline.
   */
  readonly disabled = input(false);

  readonly end = output();
}
