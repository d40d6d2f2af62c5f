import { Component, inject, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { TextKey, Words } from '../../models/texts';
import { Overlays } from '../../services/screen/overlays';
import { TextPipe } from '../text.pipe';

/** Stands where something would be that could not be loaded. The reason has been shown already. */
@Component({
  selector: 'app-load-again',
  imports: [IonButton, TextPipe],
  template: `
    <p class="notice">{{ text() | text }}</p>
    <ion-button expand="block" size="large" (click)="again.emit()">{{ 'TRY_AGAIN' | text }}</ion-button>
  `,
  styles: `
    ion-button {
      margin: var(--gap);
    }
  `,
})
export class LoadAgain {
  /** A list, unless told otherwise. */
  readonly text = input<TextKey>('LIST_NOT_LOADED');
  readonly again = output();
}

/** Loads what a page shows, under a message, and knows whether that failed: the page then offers to try again. */
export class PageLoad {
  private readonly overlays = inject(Overlays);

  private readonly hasFailed = signal(false);
  readonly failed = this.hasFailed.asReadonly();

  async run<T>(message: Words, load: () => Promise<T>): Promise<T> {
    this.hasFailed.set(false);
    try {
      return await this.overlays.loading(message, load);
    } catch (error) {
      this.hasFailed.set(true);
      throw error;
    }
  }
}
