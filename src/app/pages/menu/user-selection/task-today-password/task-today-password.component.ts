import { Component, ElementRef, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { sha1 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

import { SelectAll } from '../../../../components/fields/select-all';
import { Typing } from '../../../../components/fields/typing';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';

/** Asks for the password of the user for whom the work is going to be done; closes with true when it is right. */
@Component({
  selector: 'app-task-today-password',
  imports: [IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, SelectAll, TextPipe, Typing],
  templateUrl: './task-today-password.component.html',
  styleUrl: './task-today-password.component.scss',
})
export class TaskTodayPasswordComponent extends Dialog<true> {
  static readonly frame: DialogFrame = { label: 'PASSWORD' };

  /** The digest of the password, as the back office sends it with the user: its letters may be of either case. */
  readonly password = input<string>();
  readonly nombre_usuario = input('');

  protected readonly wrongPassword = signal(false);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  ionViewDidEnter(): void {
    this.field().nativeElement.focus();
  }

  protected async checkPassword(): Promise<void> {
    const field = this.field().nativeElement;
    if (bytesToHex(sha1(utf8ToBytes(field.value))) === this.password()?.toLowerCase()) {
      await this.close(true);
      return;
    }
    this.wrongPassword.set(true);
    field.value = '';
    field.focus();
  }
}
