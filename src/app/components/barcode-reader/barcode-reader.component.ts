import { Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { SETTING } from '../../models/settings';
import { CodeScanner } from '../../platform/camera/code-scanner';
import { Overlays } from '../../services/screen/overlays';
import { SettingsService } from '../../services/settings.service';
import { SelectAll } from '../fields/select-all';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { ScannerKeys } from './scanner-keys';

/** Gives its page the codes that a hand scanner types or the camera reads, as they come. */
@Component({
  selector: 'app-barcode-reader',
  imports: [Icon, IonButton, SelectAll, TextPipe],
  hostDirectives: [{ directive: ScannerKeys, outputs: ['barcode'] }],
  template: `
    <input
      #field
      class="entry"
      readonly
      [attr.aria-label]="'READ_BAR_CODE' | text"
      [placeholder]="'READ_BAR_CODE' | text"
      [value]="keys.barCodeInput()"
      appSelectAll
    />
    @if (hasCamera()) {
      <ion-button fill="outline" [attr.aria-label]="'READ_WITH_CAMERA' | text" (click)="openCamera()">
        <app-icon name="camera" />
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--gap);
    }
    .entry {
      flex: 1;
      min-inline-size: 0;
      color: var(--ion-color-primary);
      font-weight: 650;
      text-align: center;
    }
    ion-button {
      inline-size: 72px;
      font-size: var(--text-large);
    }
  `,
})
export class BarcodeReaderComponent {
  private readonly overlays = inject(Overlays);
  private readonly scanner = inject(CodeScanner);
  private readonly settings = inject(SettingsService);
  protected readonly keys = inject(ScannerKeys);

  protected readonly hasCamera = computed(() => this.settings.value(SETTING.USE_CAM_AS_BARCODE_READER));

  protected async openCamera(): Promise<void> {
    const code = await this.overlays.loading('A:LOADING', () => this.scanner.scan());
    if (!code?.text) return;
    console.log('Barcode data', code);
    this.keys.barcode.emit(code.text);
  }
}
