import { Component, inject, input, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToggle } from '@ionic/angular/ion-toggle';

import { TextPipe } from '../../../components/text.pipe';
import { DeviceStore, Entry } from '../../../services/kept/device-store';

/** A notice that the person closes for now or for good. */
@Component({
  selector: 'app-warning-message',
  imports: [IonButton, IonToggle, TextPipe],
  template: `
    @if (show()) {
      <p>{{ text() }}</p>
      <ion-toggle [checked]="neverShowAgain()" (ionChange)="neverShowAgain.set($event.detail.checked)">
        {{ 'NEVER_SHOW_AGAIN' | text }}
      </ion-toggle>
      <ion-button fill="outline" (click)="okClicked()">Ok</ion-button>
    }
  `,
  styleUrl: './warning-message.scss',
  host: { '[hidden]': '!show()' },
})
export class WarningMessageComponent implements OnInit {
  private readonly store = inject(DeviceStore);

  /** Where it is remembered that the notice is never to be shown again. */
  readonly key = input.required<Entry<boolean>>();
  readonly text = input.required<string>();

  /** Not before the store has answered, so that a notice closed for good never flashes up. */
  protected readonly show = signal(false);
  protected readonly neverShowAgain = signal(false);

  ngOnInit(): void {
    void this.store.get(this.key()).then((answer) => this.show.set(answer === undefined));
  }

  protected okClicked(): void {
    this.show.set(false);
    if (this.neverShowAgain()) void this.store.set(this.key(), () => false);
  }
}
