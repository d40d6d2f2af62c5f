/*
 * Tries the scale out on request. The selected scale's setting becomes a `SerialConfig`, with
 * which `SerialScaleService` takes a reading; failures end up in `error`, most of them sorted by
 * their name. A missing permission leads through a question and the choice of a port to another
 * reading. The service belongs to the whole app, so an open port and the lock outlast this page.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../components/frame/page-header';
import { Icon } from '../../components/icon';
import { TextPipe } from '../../components/text.pipe';
import { plainText } from '../../domain/plain-text';
import { SETTING } from '../../models/settings';
import { goBack } from '../../services/screen/go-back';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { SerialConfig, SerialScaleService } from './serial-scale.service';

/** Shows whether the device's scale, its cable and its port work: reads the weight when asked. */
@Component({
  selector: 'app-scale',
  imports: [Icon, IonButton, IonContent, IonFooter, IonSpinner, JsonPipe, PageHeader, TextPipe],
  templateUrl: './scale.page.html',
  styleUrl: './scale.page.scss',
})
export default class ScalePage {
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  protected readonly scale = inject(SerialScaleService);
  protected readonly config = signal<SerialConfig | undefined>(undefined);
  /** Why the last thing that was tried didn't work. */
  protected readonly error = signal('');

  ionViewWillEnter(): void {
    this.config.set(this.getDefaultConfig());
  }

  protected async getPeso(): Promise<void> {
    // When entering found no usable scale, the setting is looked up again, with its toast if there
    // is still none.
    const config = this.config() ?? this.getDefaultConfig();
    if (!config) return;
    this.error.set('');
    try {
      await this.scale.getWeigth(config);
      this.error.set(''); // a second tap meanwhile was told that the scale is busy
    } catch (failure) {
      await this.processScaleErrors(failure as Error, config);
    }
  }

  protected async closePort(): Promise<void> {
    this.error.set('');
    try {
      await this.scale.closePort();
      this.error.set(''); // a reading that it ended says so
    } catch (failure) {
      this.error.set(`No es posible cerrar el puerto\n${plainText((failure as Error).message)}`);
    }
  }

  protected toogleLock(): void {
    // The lock is kept in the service, which also lifts it whenever it frees the port.
    this.scale.locked.update((locked) => !locked);
  }

  protected close(): void {
    void goBack(this.nav);
  }

  /** None when the device has no scale with a serial port; the person is told so. */
  private getDefaultConfig(): SerialConfig | undefined {
    const scale = this.settings.value(SETTING.SELECTED_SCALE);
    if (scale?.puerto_serie) {
      // Only the port's name comes from the setting; the line is the same for every scale. The
      // name, such as "COM3", serves for messages: the service finds the port by the remembered
      // device.
      return { baudRate: 9600, dataBits: 8, stopBits: 1, parity: 'none', port: scale.puerto_serie };
    }
    const message = scale
      ? `La balanza ${scale.nombre ?? ''} no tiene un puerto definido`
      : 'No se ha podido recuperar la balanza';
    this.helper.displayToast(message);
    return undefined;
  }

  private async processScaleErrors({ name, message }: Error, config: SerialConfig): Promise<void> {
    if (name === 'AuthSerialError') {
      await this.showAlertAuthorizeSerial(config);
    } else if (name === 'PongaProductoBalanzaError') {
      this.error.set('PONGA PRODUCTO EN BALANZA');
    } else if (name === 'NetworkError') {
      // A port that doesn't open gets a text of its own. Other network errors, such as a scale
      // unplugged during a reading, get the general one.
      const isNotThere = message.includes('Failed to open serial');
      const text = isNotThere ? 'E:NETWORK_ERROR_SERIAL_CHECK' : 'E:NETWORK_ERROR_SERIAL';
      this.error.set(this.texts.get(text, { error_message: message }));
    } else if (message.includes('port is already closed')) {
      // By now the service has dropped the port, because `free` clears its state even when closing
      // fails. This reading therefore finds and opens a port anew.
      await this.scale.getWeigth(config);
    } else {
      this.error.set(plainText(message));
    }
  }

  /** The browser shows its list of ports only after a tap: the one on the answer. */
  private async showAlertAuthorizeSerial(config: SerialConfig): Promise<void> {
    const isSure = await this.overlays.confirm({
      message: ['E:AUTH_SERIALPORT', { port: config.port }],
      yes: 'OK',
      no: 'NO',
    });
    if (!isSure) return;
    // The second handler takes only a failed choice of port; `getPeso` deals with its own
    // failures. It reads from the port just chosen, which the service has kept.
    await this.scale.requestPort(config).then(
      () => this.getPeso(),
      ({ message }: Error) => this.error.set(plainText(message)),
    );
  }
}
