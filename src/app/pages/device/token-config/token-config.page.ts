import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { isPressedByEnter } from '../../../components/barcode-reader/key-target';
import { Typing } from '../../../components/fields/typing';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import {
  changeUrl,
  checkServerURL,
  isSameServer,
  readQrText,
  withScheme,
} from '../../../domain/server/server-address';
import { ScannedCode } from '../../../platform/camera/code-scanner';
import { AuditService } from '../../../services/audit/audit.service';
import { Duty } from '../../../services/centre/duty';
import { UserService } from '../../../services/centre/user.service';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { DeviceService, FoundDevice } from '../../../services/start/device.service';
import { InitAppService } from '../../../services/start/init-app.service';
import { QrReaderComponent } from './qr-reader';

/** How often an address at which no back office answers is corrected. */
const CORRECTIONS = 6;

/** Ties the device to the back office, by its address and the token that the back office gave the device. */
@Component({
  selector: 'app-token-config',
  imports: [IonButton, IonContent, IonFooter, PageHeader, QrReaderComponent, TextPipe, Typing],
  templateUrl: './token-config.page.html',
})
export default class TokenConfigPage {
  private readonly audit = inject(AuditService);
  private readonly device = inject(DeviceService);
  private readonly duty = inject(Duty);
  private readonly helper = inject(HelperService);
  private readonly init = inject(InitAppService);
  private readonly overlays = inject(Overlays);
  private readonly users = inject(UserService);

  protected readonly apiServerUrl = signal('');
  protected readonly authToken = signal('');
  protected readonly isURLValid = signal(true);
  protected readonly canValidate = computed(
    () => !!this.apiServerUrl() && !!this.authToken() && this.isURLValid(),
  );

  /** The keys of the whole window are listened to only while the page is on top. */
  protected readonly isOpen = signal(false);

  ionViewWillEnter(): Promise<void> {
    const { server, device } = this.duty.inForce();
    this.authToken.set(device.token_config ?? '');
    this.apiServerUrl.set(server.address);
    this.isURLValid.set(true);
    this.isOpen.set(true);
    return this.users.logout(); // nobody is logged in on a device that may be another one soon
  }

  ionViewWillLeave(): void {
    this.isOpen.set(false);
  }

  /** While an address is typed it is only forgiven; complaints wait until the field is left. */
  protected typeAddress(typed: string): void {
    this.apiServerUrl.set(typed.trim());
    if (!this.isURLValid()) this.isURLValid.set(checkServerURL(this.apiServerUrl()).valid);
  }

  protected checkServerURL(): void {
    const { address, valid } = checkServerURL(this.apiServerUrl());
    this.apiServerUrl.set(address);
    this.isURLValid.set(valid);
  }

  /** The back office writes its tokens in capitals, without blanks around them. */
  protected upperCaseToken(field: HTMLInputElement): void {
    const token = field.value.trim().toUpperCase();
    if (field.value !== token) {
      const caret = field.selectionStart;
      field.value = token;
      field.setSelectionRange(caret, caret);
    }
    this.authToken.set(token);
  }

  protected readQr({ format, text }: ScannedCode): void {
    const device = format === 'QR_CODE' ? readQrText(text) : undefined;
    if (!device) {
      this.helper.displayToast('E:NOT_DEVICE_QR', { color: 'warning', duration: 6000 });
      return;
    }
    this.apiServerUrl.set(device.address);
    this.authToken.set(device.token.trim().toUpperCase());
    this.isURLValid.set(true);
  }

  protected handleKeyboardEvent(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || !this.canValidate() || isPressedByEnter(event)) return;
    event.preventDefault(); // or the reader takes it for the end of a code
    void this.save();
  }

  protected readonly save = oneAtATime(async () => {
    if (!this.canValidate()) return;
    if (!URL.canParse(withScheme(this.apiServerUrl()))) {
      this.isURLValid.set(false);
      return;
    }
    await this.overlays.loading('A:LOADING', async () => {
      const found = await this.findDevice();
      if (!(await this.mayBecome(found))) return;
      const putInForce = await this.device.prepare(found);
      await putInForce();
      await this.init.initApp('/wizard');
    });
  });

  /** What this device has taken along belongs to the one that it was, and to its server. */
  private async mayBecome({ address, record }: FoundDevice): Promise<boolean> {
    const { server, device } = this.duty.inForce();
    const isSame =
      record.token_config === device.token_config &&
      (isSameServer(address, server.address) || !(await this.audit.isTiedToServer()));
    return isSame || this.audit.leaveDevice();
  }

  /** Finds the device, correcting the address step by step until a back office answers. */
  private async findDevice(): Promise<FoundDevice> {
    const entered = this.apiServerUrl();
    for (let step = 1; ;) {
      try {
        return await this.device.find(this.apiServerUrl(), this.authToken());
      } catch (error) {
        if (backOfficeAnswered(error)) throw error;
        if (step > CORRECTIONS) {
          this.apiServerUrl.set(entered); // or the next try would begin with a guess
          throw error;
        }
        const correction = changeUrl(this.apiServerUrl(), step);
        this.apiServerUrl.set(correction.address);
        step = correction.step;
      }
    }
  }
}

/** Other pages of a server answer too, but with something that isn't JSON. */
const backOfficeAnswered = (error: unknown): boolean =>
  !(error instanceof ApiError) || error.status === undefined || (error.answered && error.status !== 200);
