import { ErrorHandler, inject, Injectable } from '@angular/core';
import { v7 as uuid } from 'uuid';

import { listOf } from '../../domain/list';
import { deviceParameters, DeviceParamRow } from '../../domain/server/app-params';
import { DeviceConfig } from '../../models/centro';
import { SETTING, SettingKey, Settings } from '../../models/settings';
import { User } from '../../models/usuario';
import { AppVersion } from '../../platform/app-version';
import { asSettings, centreOfDevice, Duty, isSamePlace } from '../centre/duty';
import { WorkCentre } from '../centre/work-centre';
import { isOutage, notUnderstood } from '../server/api-error';
import { ApiService } from '../server/api.service';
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

/** What was chosen for one restaurant: its codes name something else in another one. */
export const CHOSEN_FOR_A_RESTAURANT: readonly SettingKey<unknown>[] = [
  SETTING.PRINTER,
  SETTING.PRINTER_REPARTO,
  SETTING.PRINTER_LABEL_REPARTO,
  SETTING.SCALE,
  SETTING.DEFAULT_PREPARER,
  SETTING.ALMACEN_CONFIGURADO,
  SETTING.ALMACEN_SELECCIONADO,
  SETTING.ALMACEN_SELECCIONADO_USUARIO,
  SETTING.AVAILABLE_WAREHOUSES,
  SETTING.MACROGROUP_SELECTED,
  SETTING.PRODUCTION_AREAS_SELECTED,
  SETTING.SELECTED_SCALE,
  SETTING.SELECTED_BALANZA,
  SETTING.EMPLOYEE,
];

/**
 * How far the device is set up: "untied" has no back office that knows it, "unknown" has one that keeps no
 * parameters for it yet.
 */
export type DeviceState = 'ready' | 'untied' | 'unknown';

/** A device as its back office describes it. */
export interface FoundDevice {
  address: string;
  record: DeviceConfig;
  parameters: DeviceParamRow[];
}

/** Ties the device to its record in the back office. */
@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);
  private readonly version = inject(AppVersion);
  private readonly errors = inject(ErrorHandler);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  /** Loads the settings and the device's configuration. Fails when the back office can't be asked for it. */
  async load(): Promise<DeviceState> {
    try {
      await this.settings.read();
      void this.settings.setValues(Object.fromEntries(CHOICES_OF_A_RUN.map((key) => [key, undefined])));
      this.workCentre.resetEmpresaRestaurante();
      if (!this.settings.value(SETTING.DEVICE_CONFIG))
        await this.settings.setValue(SETTING.DEVICE_CONFIG, {});
      if (!this.duty.deviceCentre().restaurante) {
        // Set up without a token by an earlier version, which kept the centre here alone.
        const empresa = this.settings.value(SETTING.COD_EMPRESA);
        const restaurante = this.settings.value(SETTING.COD_RESTAURANTE);
        void this.settings.setValue(SETTING.DEVICE_CENTRE, { empresa, restaurante });
      }
      if (!this.settings.value(SETTING.API_SERVER_URL)) return 'untied';
      if (!this.duty.inForce().device.token_config) {
        if (this.settings.value(SETTING.API_KEY)) return 'untied';
        void this.settings.setValues(this.identity());
        return 'ready';
      }
      return await this.renew();
    } catch (error) {
      if (isOutage(error)) throw error;
      this.errors.handleError(error);
      return 'untied';
    }
  }

  /** Puts in force what the back office says of this device by now; `mayMove` comes when that may be another restaurant. */
  async renew(mayMove?: () => Promise<void>): Promise<DeviceState> {
    const { server, device } = this.duty.inForce();
    const isSameDevice = this.duty.watchDevice();
    const found = await this.find(server.address, device.token_config ?? '');
    const next = centreOfDevice(asSettings(this.settingsOf(found)));
    if (!isSamePlace(next, this.duty.deviceCentre())) await mayMove?.();
    if (isSameDevice()) await this.putInForce(found);
    // What it was set up with holds on.
    return found.parameters.length || this.settings.value(SETTING.DEVICE_CENTRE)?.restaurante
      ? 'ready'
      : 'unknown';
  }

  /** What the back office at an address says of the device with a token; that changes nothing here. */
  async find(address: string, token: string): Promise<FoundDevice> {
    const { server, device } = this.duty.inForce();
    const isThis = server.address === address && device.token_config === token;
    // Nobody's login is any business of another server, nor is another device's key.
    const asker = { address, device: { token_config: token }, token: undefined };
    const record = await this.loadAppDevice(token, isThis ? this.api : this.api.as({ ...asker, apiKey: '' }));
    const apiKey = record.api_key ?? '';
    const isKeyInForce = isThis && (!apiKey || apiKey === server.apiKey);
    const api = isKeyInForce ? this.api : this.api.as({ ...asker, apiKey });
    return { address, record, parameters: await this.loadAppSettingsFromBackOffice(token, api) };
  }

  /** Makes this device the one that was found, in one step. `more` goes with it, and so does a new person. */
  async putInForce(found: FoundDevice, more: Settings = {}, user?: User): Promise<void> {
    await this.duty.change(this.settingsOf(found, more), user);
  }

  /** What changes in the settings when this device becomes the one that was found. */
  settingsOf({ address, record, parameters }: FoundDevice, more: Settings = {}): Settings {
    const { server, device } = this.duty.inForce();
    const isKnown = device.token_config === record.token_config;
    const given: Settings = { ...deviceParameters(parameters), ...more };
    const centre = { empresa: given[SETTING.COD_EMPRESA], restaurante: given[SETTING.COD_RESTAURANTE] };
    const saysNothing = isKnown && !Object.keys(given).length;
    const values: Settings = {
      ...given,
      // What is missing must not cut the device off from where it could be put right.
      [SETTING.API_SERVER_URL]: given[SETTING.API_SERVER_URL] || address,
      [SETTING.API_KEY]: given[SETTING.API_KEY] || record.api_key || (isKnown ? server.apiKey : ''),
      [SETTING.DEVICE_CONFIG]: record,
      [SETTING.DEVICE_CENTRE]: saysNothing ? this.settings.value(SETTING.DEVICE_CENTRE) : centre,
      ...this.identity(),
    };
    const stays = isKnown && isSamePlace(centreOfDevice(asSettings(values)), this.duty.deviceCentre());
    const foreign: Settings = {};
    if (!stays) for (const key of CHOSEN_FOR_A_RESTAURANT) foreign[key] = undefined;
    return { ...foreign, ...values };
  }

  /** By this the server tells whose a lock is, from the first one on. */
  identity(): Settings {
    return { [SETTING.CLIENT_ID]: this.settings.value(SETTING.CLIENT_ID) || uuid() };
  }

  /** Fetches the device's record for a configuration token. */
  private async loadAppDevice(token: string, api: ApiService): Promise<DeviceConfig> {
    const query = { auth_token: token, version: await this.getVersion() };
    const reply = await api.get<DeviceConfig[] | null>('api/AppDevice/all', query);
    if (!Array.isArray(reply)) throw notUnderstood(reply, this.texts);
    const [device] = reply;
    if (!device) throw new Error(DEVICE_NOT_FOUND);
    return device;
  }

  /** The device's parameters as the back office keeps them. */
  private async loadAppSettingsFromBackOffice(token: string, api: ApiService): Promise<DeviceParamRow[]> {
    const query = { auth_token: token, version: await this.getVersion() };
    return listOf(await api.get('api/AppDevice/Config/all', query));
  }

  /** The installed app's version; "" in a browser. */
  getVersion(): Promise<string> {
    return this.version.read().catch(() => '');
  }
}
