/*
 * A dialog with one text field that closes with a token or with nothing. YES and the Enter key
 * both close it with the text of the field, NO closes it without a value. The text is handed over
 * exactly as typed, neither trimmed nor put in capitals, and an empty field gives an empty string,
 * so the caller has to tell that from a refusal.
 */
import { Component, ElementRef, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { Typing } from '../../../components/fields/typing';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';

/** Asks for the token of the device whose configuration this one takes over, and closes with it. */
@Component({
  selector: 'app-change-token',
  imports: [IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe, Typing],
  template: `
    <app-page-header back="" [title]="'CHANGE_CONFIG_TOKEN' | text" />
    <ion-content>
      <div class="fields">
        <p>{{ 'CHANGE_CONFIG_TOKEN?' | text }}</p>
        <input
          #token
          class="entry"
          placeholder="Token"
          autocomplete="off"
          autocapitalize="characters"
          appTyping="text"
          aria-label="Token"
          (keydown.enter)="close(token.value)"
        />
      </div>
    </ion-content>
    <ion-footer>
      <ion-button expand="block" size="large" (click)="close(token.value)">{{ 'YES' | text }}</ion-button>
      <ion-button expand="block" size="large" fill="outline" (click)="close()">{{ 'NO' | text }}</ion-button>
    </ion-footer>
    <app-keyboard />
  `,
  styles: `
    p {
      white-space: pre-line;
    }
    ion-button + ion-button {
      margin-block-start: var(--gap);
    }
  `,
})
export class ChangeTokenModal extends Dialog<string> {
  static readonly frame: DialogFrame = { label: 'CHANGE_CONFIG_TOKEN' };

  /**
   * Required, so reading it before the view exists throws; the field therefore must stay outside
   * conditional blocks of the template.
   */
  private readonly token = viewChild.required<ElementRef<HTMLInputElement>>('token');

  /**
   * Runs once the dialog has finished entering, when the field is there and can take the focus, so
   * that typing can start without a tap.
   */
  ionViewDidEnter(): void {
    this.token().nativeElement.focus();
  }
}
