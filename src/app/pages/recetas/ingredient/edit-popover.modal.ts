/*
 * Edits one long text in a dialog, on a draft that leaves the text passed in untouched. Typing
 * copies the textarea into the draft, and the button closes the dialog with that draft as its
 * result. The header gets the inherited dismiss instead, which doesn't pass through closePopover.
 * The draft is also compared with the original to tell whether there is unsaved work.
 */
import { Component, ElementRef, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { Typing } from '../../../components/fields/typing';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HoldsWork } from '../../../services/screen/holds-work';

/** One long text, to read and to write. Closes with it, also when it has been emptied. */
@Component({
  selector: 'app-edit-popover',
  imports: [IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe, Typing],
  template: `
    <app-page-header back="" [title]="title()" [close]="dismiss" />

    <ion-content [scrollY]="false">
      <textarea
        #area
        class="entry"
        rows="33"
        placeholder="Indique los pasos para realizar la receta"
        appTyping="text"
        [typingClears]="false"
        [attr.aria-label]="title()"
        [value]="text()"
        (input)="text.set(area.value)"
      ></textarea>
    </ion-content>

    <ion-footer>
      <ion-button expand="block" size="large" (click)="closePopover()">{{ 'SAVE' | text }}</ion-button>
    </ion-footer>
    <app-keyboard />
  `,
  styles: `
    ion-content::part(scroll) {
      padding: var(--gap);
    }
    textarea {
      display: block;
      block-size: 100%;
      padding-block: 12px;
      font-size: 1.25rem; /* it is read beside the stove */
      line-height: 1.5;
      resize: none;
    }
  `,
})
export class EditPopover extends Dialog<{ result: string }> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'PREPARATION_LARGE', cssClass: 'modal-fullscreen95' };

  readonly title = input.required<string>();
  readonly data = input.required<string>();

  /**
   * Starts as the text passed in and is writable, which a computed wouldn't be. Should data get
   * another value, the draft starts again from it and what was typed is dropped.
   */
  protected readonly text = linkedSignal(() => this.data());
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  /** Where there is nothing to read, it is written at once. */
  ionViewDidEnter(): void {
    // The textarea is a required view child, so it can be read only once the view exists, as it
    // does when the dialog has entered.
    if (!this.data()) this.area().nativeElement.focus();
  }

  /**
   * Compares texts rather than remembering that a key was pressed: a letter typed and deleted
   * again leaves no work.
   */
  hasWork(): boolean {
    return this.text() !== this.data();
  }

  /**
   * Hands over the draft as it stands, untrimmed, and also when nothing was changed.
   */
  protected closePopover(): Promise<void> {
    return this.close({ result: this.text() });
  }
}
