import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PreciseNumberFormatPipe } from '../../../components/pipes/precise-number-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { TextKey } from '../../../models/texts';
import { OrderTotal } from './order-totals';

/** Under the lines of an order: what they come to, and the button that ends it. */
@Component({
  selector: 'app-order-footer',
  imports: [IonButton, IonFooter, PreciseNumberFormatPipe, TextPipe],
  template: `
    <ion-footer>
      <p>
        <ng-content />
        @for (total of totals(); track total.text) {
          <span>
            {{ total.text | text }}:
            <span class="total">{{ total.amount | preciseNumberFormat }} {{ currency() }}</span>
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
        {{ button() | text }}
      </ion-button>
    </ion-footer>
  `,
  styleUrl: './order-footer.scss',
})
export class OrderFooter {
  readonly button = input.required<TextKey>();
  readonly totals = input<readonly OrderTotal[]>([]);
  readonly currency = input<string>();
  /** There is nothing to end yet. */
  readonly isIdle = input(false);
  readonly disabled = input(false);

  readonly end = output();
}
