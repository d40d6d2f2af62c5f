import { ErrorHandler, inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { deviceParameters, DeviceParamRow } from '../../domain/server/app-params';
import { DeviceConfig } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { AppVersion } from '../../platform/app-version';
import { WorkCentre } from '../centre/work-centre';
import { isOutage, notUnderstood } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { ServerConfig } from '../server/server-config';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';

const DEVICE_NOT_FOUND =
  'No se ha encontrado el dispositivo con este token de configuración. Revisa que has introducido correctamente ' +
  'el token, tal y como aparece en la opción Dispositivos con Fornaxo o Tov Zantivo del BackOffice';

/** Choices that last until the next start of the app. */
const CHOICES_OF_A_RUN = [
  SETTING.TASKS_USER,
  SETTING.TASKS_RESTAURANTE,
  SETTING.ORDER_USER,
  SETTING.ORDER_USER_OPTION,
  SETTING.ORDER_USER_NEXT,
  SETTING.ORDER_USER_CENTER,
];

/**
 * How far the device is set up: "untied" has no back office that knows it, "unknown" has one that keeps no
 * parameters for it yet.
 */
export type DeviceState = 'ready' | 'untied' | 'unknown';

/** Ties the device to its record in the back office. */
@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly api = inject(ApiService);
  private readonly settings = inject(SettingsService);
  private readonly server = inject(ServerConfig);
  private readonly version = inject(AppVersion);
  private readonly errors = inject(ErrorHandler);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  /** Loads the settings and the device's configuration. Fails when the back office can't be asked for it. */
  async load(): Promise<DeviceState> {
    try {
      await this.settings.read();
      void this.settings.setValues(Object.fromEntries(CHOICES_OF_A_RUN.map((key) => [key, undefined])));
      void this.workCentre.resetEmpresaRestaurante(); // the app may have ended in another one
      this.putConnectionInForce();
      if (!this.settings.value(SETTING.DEVICE_CONFIG))
        await this.settings.setValue(SETTING.DEVICE_CONFIG, {});
      if (!this.server.serverBaseUrl) return 'untied';
      const token = this.settings.value(SETTING.DEVICE_CONFIG)?.token_config;
      if (!token) return this.server.apiKey ? 'untied' : 'ready';
      await this.loadAppDevice(token);
      const parameters = await this.loadAppSettingsFromBackOffice();
      if (!parameters.length) return 'unknown';
      this.applyParameters(parameters);
      return 'ready';
    } catch (error) {
      if (isOutage(error)) throw error;
      this.errors.handleError(error);
      return 'untied';
    }
  }

  /** Fetches the device's record for a configuration token and keeps it. */
  async loadAppDevice(token: string): Promise<void> {
    const query = { auth_token: token, version: await this.getVersion() };
    const reply = await this.api.get<DeviceConfig[] | null>('api/AppDevice/all', query);
    if (!Array.isArray(reply)) throw notUnderstood(reply, this.texts);
    const [device] = reply;
    if (!device) throw new Error(DEVICE_NOT_FOUND);
    // A record without a key leaves the device the one it has, or it would be cut off.
    const isKnown = this.settings.value(SETTING.DEVICE_CONFIG)?.token_config === device.token_config;
    const apiKey = device.api_key || (isKnown && this.settings.value(SETTING.API_KEY)) || '';
    this.server.apiKey = apiKey;
    void this.settings.setValues({ [SETTING.API_KEY]: apiKey, [SETTING.DEVICE_CONFIG]: device });
  }

  /** The device's parameters as the back office keeps them. */
  async loadAppSettingsFromBackOffice(): Promise<DeviceParamRow[]> {
    const token = this.settings.value(SETTING.DEVICE_CONFIG)?.token_config ?? '';
    const query = { auth_token: token, version: await this.getVersion() };
    return listOf(await this.api.get('api/AppDevice/Config/all', query));
  }

  /** Turns the device's parameters into settings. */
  applyParameters(parameters: DeviceParamRow[]): void {
    // An empty address or key would cut the device off from where it could be put right.
    const vital: string[] = [SETTING.API_SERVER_URL, SETTING.API_KEY];
    const usable = parameters.filter(({ clave, valor }) => valor || !vital.includes(clave));
    void this.settings.setValues(deviceParameters(usable));
    this.putConnectionInForce();
  }

  /** The installed app's version; "" in a browser. */
  getVersion(): Promise<string> {
    return this.version.read().catch(() => '');
  }

  /** Requests go to the stored address with the stored key, from now on. */
  putConnectionInForce(): void {
    this.server.serverBaseUrl = this.settings.value(SETTING.API_SERVER_URL) ?? '';
    this.server.apiKey = this.settings.value(SETTING.API_KEY) ?? '';
  }
}
