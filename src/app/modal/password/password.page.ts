import { Component, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { Icon } from '../../components/icon';
import { TextPipe } from '../../components/text.pipe';
import { TextKey } from '../../models/texts';
import { Dialog, DialogFrame } from '../../services/screen/dialog';

/** Asks for the code that guards an action. Closes with true once it was right. */
@Component({
  selector: 'app-password',
  imports: [Icon, IonButton, TextPipe],
  templateUrl: './password.page.html',
  styleUrl: './password.page.scss',
})
export default class PasswordPage extends Dialog<true> {
  static readonly frame: DialogFrame = { label: 'PASSWORD' };

  private readonly nav = inject(NavController);

  /** What the code guards. */
  readonly purpose = input<TextKey>();
  /** The expected code; without one no code is right. */
  readonly password = input<string>();

  protected readonly typedPassword = signal('');
  protected readonly wrongPassword = signal(false);
  protected readonly digits = ['7', '8', '9', '4', '5', '6', '1', '2', '3', '0'];

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  ionViewDidEnter(): void {
    this.field().nativeElement.focus();
  }

  protected checkPassword(): void {
    const expected = this.password();
    if (expected && this.typedPassword() === String(expected)) {
      void this.leave(true);
      return;
    }
    this.wrongPassword.set(true);
    this.typedPassword.set('');
    this.field().nativeElement.value = ''; // a card is read faster than the field is drawn, which then sees no change
    this.field().nativeElement.focus();
  }

  /** A key of the pad: a digit, "<" for the last character or "x" for all of them. */
  protected inputButton(key: string): void {
    this.typedPassword.update((typed) => {
      if (key === '<') return typed.slice(0, -1);
      return key === 'x' ? '' : typed + key;
    });
  }

  protected async leave(isRight?: true): Promise<void> {
    if (this.isPage) await this.nav.navigateBack('/menu');
    else await this.close(isRight);
  }
}
