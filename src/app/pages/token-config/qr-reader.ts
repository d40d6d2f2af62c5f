import { Component, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ToastController } from '@ionic/angular/toast-controller';

import { Icon } from '../../components/icon';
import { TextPipe } from '../../components/text.pipe';
import { SETTING } from '../../models/settings';
import { CodeScanner, ScannedCode } from '../../platform/code-scanner';
import { HelperService } from '../../services/helper.service';
import { Overlays } from '../../services/overlays';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';

/** Reads a code with the camera. While it is on screen it also takes the codes that a hand scanner types. */
@Component({
  selector: 'app-qr-reader',
  imports: [Icon, IonButton, TextPipe],
  template: `
    <ion-button expand="block" size="large" fill="outline" (click)="openCamera()">
      <app-icon slot="start" name="qr-code" />
      {{ 'READ_QR' | text }}
    </ion-button>
  `,
  styles: `
    app-icon {
      margin-inline-end: 8px;
    }
  `,
  host: { '(window:keypress)': 'handleKeyboardEvent($event)' },
})
export class QrReaderComponent {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly scanner = inject(CodeScanner);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly toasts = inject(ToastController);

  /** What the camera read, or a typed text. */
  readonly barcode = output<ScannedCode | string>();

  /** What has been typed since the last Enter. */
  private barCodeInput = '';

  protected async openCamera(): Promise<void> {
    const code = await this.overlays.loading(this.texts.get('A:LOADING'), () => this.scanner.scan());
    if (code) this.barcode.emit(code);
  }

  protected handleKeyboardEvent(event: KeyboardEvent): void {
    // Enter on a button is a person's, unless a scanner has just typed a code.
    if (event.key === 'Enter' && !this.barCodeInput && pressesButton(event)) return;
    event.stopPropagation();
    event.preventDefault();
    if (event.key === 'Enter') {
      if (this.barCodeInput) this.barcode.emit(this.barCodeInput);
      else void this.inexistentBarcodeError();
      this.barCodeInput = '';
    } else if (event.key === 'Backspace') {
      this.barCodeInput = this.barCodeInput.slice(0, -1);
    } else if (event.key !== ' ') {
      this.barCodeInput += event.key;
    }
  }

  private async inexistentBarcodeError(): Promise<void> {
    this.helper.playBeep(this.settings.value(SETTING.BEEP_TYPE));
    const toast = await this.toasts.create({
      message: this.texts.get('E:INEXISTENT_BARCODE'),
      color: 'danger',
      cssClass: 'toast',
      position: 'middle',
      duration: 2000,
      buttons: [{ text: 'x', role: 'cancel' }],
    });
    await toast.present();
  }
}

/** Whether the key was pressed on a button, which Enter presses. */
export const pressesButton = (event: KeyboardEvent): boolean =>
  event.composedPath()[0] instanceof HTMLButtonElement;
