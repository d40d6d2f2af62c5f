/*
 * Lets a person type a name for an article in a dialog with an on-screen keyboard. The text starts
 * as the description passed in and lives in `name` while it is edited. Submitting the form and the
 * save button both close with that text; cancelling closes without a value.
 */
import { Component, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { FormField } from '../../../../components/fields/form-field';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HoldsWork } from '../../../../services/screen/holds-work';

/** Asks what was sampled when no article that is offered was. Closes with its name. */
@Component({
  selector: 'app-article-name-modal',
  imports: [FormField, IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe],
  template: `
    <app-page-header back="" [title]="'SET_ARTICLE_NAME' | text" />

    <ion-content>
      <form class="fields" (submit)="$event.preventDefault(); close(name())">
        <app-form-field
          kind="text"
          [name]="'ARTICLE_NAME' | text"
          [value]="name()"
          (typed)="name.set($event)"
        />
      </form>
    </ion-content>

    <ion-footer>
      <div class="actions">
        <ion-button size="large" fill="outline" (click)="close()">{{ 'CANCEL' | text }}</ion-button>
        <ion-button size="large" (click)="close(name())">{{ 'SAVE' | text }}</ion-button>
      </div>
    </ion-footer>
    <app-keyboard />
  `,
})
export class ArticleNameModal extends Dialog<string> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'SET_ARTICLE_NAME', cssClass: 'modal-fullscreen80' };

  readonly campo_descripcion_libre = input.required<string>();

  /**
   * A writable copy: typing changes it and leaves the input alone, which `hasWork` needs for its
   * comparison.
   */
  protected readonly name = linkedSignal(() => this.campo_descripcion_libre());
  private readonly field = viewChild.required(FormField);

  ionViewDidEnter(): void {
    // Waits until the dialog has entered, when the field is rendered and `viewChild.required` can
    // give it.
    this.field().focus();
  }

  hasWork(): boolean {
    // Compares the exact text: "Ham" with a space added counts as work, while typing back to "Ham"
    // no longer does.
    return this.name() !== this.campo_descripcion_libre();
  }
}
