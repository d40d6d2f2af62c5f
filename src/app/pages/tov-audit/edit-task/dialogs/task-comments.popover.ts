/*
 * Edits the comment of one record in a dialog. The text lives in a signal that starts from the
 * record and follows each input event, while the record itself is only read. Accepting closes with
 * the trimmed text; emptying only changes the signal and leaves the dialog open.
 */
import { Component, computed, ElementRef, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { Typing } from '../../../../components/fields/typing';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../../components/text.pipe';
import { Registro } from '../../../../models/registro';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HoldsWork } from '../../../../services/screen/holds-work';
import { nameOf } from '../../shown-reading/record-texts';

/** The comment on a record. Closes with it, "" once it was taken away. */
@Component({
  selector: 'app-task-comments-popover',
  imports: [IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe, Typing],
  template: `
    <app-page-header back="" [title]="'COMMENTS' | text" [close]="dismiss" />

    <ion-content>
      <label class="sheet">
        {{ name() }}
        <textarea
          #area
          class="entry"
          rows="6"
          placeholder="Si lo necesita, puede añadir un comentario"
          appTyping="text"
          [typingClears]="false"
          [value]="observaciones()"
          (input)="observaciones.set(area.value)"
        ></textarea>
      </label>
    </ion-content>

    <ion-footer>
      <div class="actions">
        <ion-button size="large" fill="outline" color="danger" (click)="clear()">
          {{ 'DELETE' | text }}
        </ion-button>
        <ion-button size="large" (click)="closepopover()">{{ 'ACCEPT' | text }}</ion-button>
      </div>
    </ion-footer>
    <app-keyboard />
  `,
  styles: `
    label {
      font-size: var(--text);
      font-weight: 650;
      overflow-wrap: anywhere;
    }
    textarea {
      display: block;
      padding-block: 12px;
      font-weight: 400;
      line-height: 1.4;
      resize: none;
    }
  `,
})
export class TaskCommentsPopover extends Dialog<string> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'COMMENTS', cssClass: 'modal-fullscreen80' };

  readonly registro = input.required<Registro>();

  protected readonly name = computed(() => nameOf(this.registro()));
  /**
   * A record without a comment counts as "", so null and "" don't look like a change in hasWork().
   */
  private readonly before = computed(() => this.registro().observaciones ?? '');
  /**
   * Writable, yet tied to the record: when the comment underneath changes, what was typed gives
   * way to it.
   */
  protected readonly observaciones = linkedSignal(() => this.before());
  private readonly area = viewChild.required<ElementRef<HTMLTextAreaElement>>('area');

  /** What is there already is written on. */
  ionViewDidEnter(): void {
    const area = this.area().nativeElement;
    area.focus();
    // Both ends at the length put the caret behind the last character without selecting anything:
    // for "abc" that is 3 and 3.
    area.setSelectionRange(area.value.length, area.value.length);
  }

  hasWork(): boolean {
    // Compares the text untrimmed: "ok" with a blank typed behind it counts as work, though
    // accepting it would give "ok" again.
    return this.observaciones() !== this.before();
  }

  protected clear(): void {
    // Nothing is given to the opener yet: only ACCEPT closes with the "". The focus goes back to
    // the text so that typing can go on.
    this.observaciones.set('');
    this.area().nativeElement.focus();
  }

  /** Blanks are no remedy. */
  protected closepopover(): Promise<void> {
    return this.close(this.observaciones().trim());
  }
}
