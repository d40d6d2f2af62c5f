/*
 * A button that opens the camera and passes the code it reads to the parent through `scanned`.
 * Format and text go out as they were read, so whoever listens has to judge whether the code is of
 * use.
 */
import { Component, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { ScannerKeys } from '../../../components/barcode-reader/scanner-keys';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { CodeScanner, ScannedCode } from '../../../platform/camera/code-scanner';
import { Overlays } from '../../../services/screen/overlays';

/** Reads a code with the camera. What a hand scanner types meanwhile has no meaning here and goes nowhere. */
@Component({
  selector: 'app-qr-reader',
  imports: [Icon, IonButton, TextPipe],
  hostDirectives: [ScannerKeys],
  template: `
    <ion-button expand="block" size="large" fill="outline" (click)="openCamera()">
      <app-icon slot="start" name="qr-code" />
      {{ 'READ_QR' | text }}
    </ion-button>
  `,
})
export class QrReaderComponent {
  private readonly overlays = inject(Overlays);
  private readonly scanner = inject(CodeScanner);

  readonly scanned = output<ScannedCode>();

  protected async openCamera(): Promise<void> {
    // The overlay wraps the whole scan and hands back its result.
    const code = await this.overlays.loading('A:LOADING', () => this.scanner.scan());
    // A scan that ends without a code emits nothing, so listeners needn't deal with undefined.
    if (code) this.scanned.emit(code);
  }
}
