import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonFooter } from '@ionic/angular/ion-footer';

import { today } from '../../domain/formats';
import { Dialog, DialogFrame } from '../../services/dialog';
import { PageHeader } from '../page-header';
import { TextPipe } from '../text.pipe';

/** A calendar, from Monday on. Closes with the day that is tapped, as YYYY-MM-DD; with "" for none. */
@Component({
  selector: 'app-date-picker',
  imports: [IonButton, IonContent, IonDatetime, IonFooter, PageHeader, TextPipe],
  template: `
    <app-page-header back="" [title]="name()" [close]="close" />
    <ion-content>
      <ion-datetime
        presentation="date"
        size="cover"
        locale="es-ES"
        [firstDayOfWeek]="1"
        [min]="first"
        [max]="last"
        [value]="day() || undefined"
        (ionChange)="pick($event.detail.value)"
      />
    </ion-content>
    <ion-footer>
      <ion-button fill="outline" size="large" (click)="close('')">{{ 'NO_DATE' | text }}</ion-button>
      <ion-button size="large" (click)="close(today)">{{ 'TODAY' | text }}</ion-button>
    </ion-footer>
  `,
  styles: `
    ion-datetime {
      margin-inline: auto;
      max-inline-size: 560px;
    }
    ion-footer {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--gap);
    }
  `,
})
export class DatePicker extends Dialog<string> {
  static readonly frame: DialogFrame = { label: 'DATE' };

  readonly name = input.required<string>();
  readonly day = input('');

  protected readonly today = today();
  /** What is delivered today may be dated long ago, and may keep for years. */
  protected readonly first = '2000-01-01';
  protected readonly last = `${new Date().getFullYear() + 15}-12-31`;

  protected pick(value: string | string[] | null | undefined): void {
    if (typeof value === 'string') void this.close(value.slice(0, 10));
  }
}
