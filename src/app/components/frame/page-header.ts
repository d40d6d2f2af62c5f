/*
 * Builds an Ionic toolbar from its inputs and from what the page projects into it, with the
 * message bar below in the same header. On the left `goBack` is asked first: if given, a plain
 * button calls it and `back` is ignored; otherwise a non-empty `back` draws Ionic's back button,
 * which uses that address only as its fallback. On the right stand the connection sign, the
 * projected content and, if `close` is given, a button that calls it. Both callbacks are inputs,
 * not outputs, because their presence decides whether their button is drawn.
 */
import { Component, input } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { ConnectionSign } from './connection-sign';
import { MessageBar } from './message-bar';

/** The bar on top of a page: back, the title, and on the right what the page puts inside (`start`: on the left). */
@Component({
  selector: 'app-page-header',
  imports: [
    ConnectionSign,
    Icon,
    IonBackButton,
    IonButton,
    IonButtons,
    IonHeader,
    IonToolbar,
    MessageBar,
    TextPipe,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (goBack(); as goBack) {
          <ion-buttons slot="start">
            <ion-button [attr.aria-label]="'BACK' | text" (click)="goBack()"
              ><app-icon name="arrow-back"
            /></ion-button>
          </ion-buttons>
        } @else if (back(); as address) {
          <ion-buttons slot="start">
            <ion-back-button text="" [attr.aria-label]="'BACK' | text" [defaultHref]="address" />
          </ion-buttons>
        }
        <ion-buttons slot="start"><ng-content select="[start]" /></ion-buttons>
        <h1>{{ title() }}</h1>
        <app-connection-sign slot="end" />
        <ion-buttons slot="end">
          <ng-content />
          @if (close(); as close) {
            <ion-button [attr.aria-label]="'CLOSE' | text" (click)="close()">
              <app-icon name="cancel-circle" />
            </ion-button>
          }
        </ion-buttons>
      </ion-toolbar>
      <app-message-bar />
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    ion-buttons ion-button {
      inline-size: 48px;
      block-size: 48px;
    }
    app-connection-sign:not(:empty) {
      margin-inline: 4px; /* each pixel may cost the title a line */
    }
    ion-buttons:empty {
      display: none;
    }
    /* With large letters they take lines, not the title's room: it needs that of a long word. */
    ion-buttons[slot='end'] {
      max-inline-size: clamp(96px, 100% - 48px - 9rem, 48%);
      flex-wrap: wrap;
      justify-content: end;
    }
    /* Never cut: on a phone a long title takes two lines. One of many large letters scrolls, to leave the page room. */
    h1 {
      max-block-size: max(25dvh, 5.5lh + 8px);
      margin: 0;
      padding: 8px clamp(4px, 2vw, 20px) 8px var(--gap); /* begins where the page does */
      font-size: clamp(1.0625rem, 4.6vw, 1.25rem);
      font-weight: 650;
      line-height: 1.2;
      hyphens: auto;
      overflow-y: auto;
    }
    ion-buttons[slot='start']:not(:empty) ~ h1 {
      padding-inline-start: clamp(4px, 2vw, 20px);
    }
    /* Large letters: there is hardly room for a word. */
    @media (max-width: 320px) {
      ion-buttons[slot='start']:not(:empty) ~ h1 {
        padding-inline: 4px;
      }
    }
  `,
})
export class PageHeader {
  /**
   * Drawn as it is given: unlike the button labels it doesn't pass through the `text` pipe, so the
   * page hands over the finished wording and not a key such as 'CLOSE'. A header with nothing but
   * a title still gets a back button, since `back` starts out as '/menu'; a dialog that wants only
   * its close button passes "" for `back`.
   */
  readonly title = input.required<string>();
  /** Where back leads when no earlier page is open; "" for a page without a way back. */
  readonly back = input('/menu');
  /** What back does instead, when the page has something to put in order first. */
  readonly goBack = input<() => unknown>();
  /** Closes a dialog that can be left without an answer. */
  readonly close = input<() => unknown>();
}
