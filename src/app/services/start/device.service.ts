import { ErrorHandler, inject, Injectable } from '@angular/core';
import { v7 as uuid } from 'uuid';

import { listOf } from '../../domain/list';
import { deviceParameters, DeviceParamRow } from '../../domain/server/app-params';
import { isSameServer } from '../../domain/server/server-address';
import { DeviceConfig } from '../../models/centro';
import { SETTING, SettingKey, Settings } from '../../models/settings';
import { emptyUser, User } from '../../models/usuario';
import { AppVersion } from '../../platform/app-version';
import { ArticleGroups } from '../articles/article-groups';
import { asSettings, centreOfDevice, Duty, isSamePlace } from '../centre/duty';
import { LoginData } from '../centre/login-data';
import { WorkCentre } from '../centre/work-centre';
import { BalanzasService } from '../equipment/balanzas.service';
import { isOutage, notUnderstood } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { BackSettingsService } from './back-settings.service';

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
  SETTING.CENTRAL_ORDER_CLIENT_CODE,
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
  private readonly articleGroups = inject(ArticleGroups);
  private readonly backSettings = inject(BackSettingsService);
  private readonly balanzas = inject(BalanzasService);
  private readonly duty = inject(Duty);
  private readonly loginData = inject(LoginData);
  private readonly settings = inject(SettingsService);
  private readonly version = inject(AppVersion);
  private readonly errors = inject(ErrorHandler);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  /** Loads the settings and the device's configuration. Fails when the back office can't be asked for it. */
  async load(): Promise<DeviceState> {
    let found: FoundDevice;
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
      const { server, device } = this.duty.inForce();
      if (!server.address || (!device.token_config && server.apiKey)) return 'untied';
      found = await this.findThis();
    } catch (error) {
      if (isOutage(error)) throw error;
      this.errors.handleError(error);
      return 'untied';
    }
    const putInForce = await this.prepare(found);
    await putInForce();
    return this.stateOf(found);
  }

  /**
   * Puts in force what the back office says of this device by now, if it `isWanted` still. `mayMove` comes when that may be
   * another restaurant or warehouse.
   */
  async renew(isWanted = () => true, mayMove?: () => Promise<void>): Promise<void> {
    const before = this.settings.value(SETTING.DEVICE_CONFIG);
    const found = await this.findThis();
    const putInForce = await this.prepare(found);
    if (mayMove && !this.isSameWork({ ...this.settings.currentSettings(), ...this.settingsOf(found) })) {
      await mayMove();
      return this.renew(isWanted); // that may have taken hours
    }
    // Whatever was put in force meanwhile is newer.
    if (this.settings.value(SETTING.DEVICE_CONFIG) === before && isWanted()) await putInForce();
  }

  /**
   * Fetches all that goes with the device that was found, and with who logs in there, and gives what puts it in force: in one
   * step. `more` is to hold beside what the back office says.
   */
  async prepare(found: FoundDevice, more: Settings = {}, login?: User): Promise<() => Promise<void>> {
    const { server, user } = this.duty.inForce();
    const settings = { ...this.settings.currentSettings(), ...this.settingsOf(found, more) };
    const address = settings[SETTING.API_SERVER_URL] as string;
    // Another server knows people by name and password alone, until it has logged them in.
    const { nombre, password } = user;
    const person = isSameServer(address, server.address) ? login : { ...emptyUser(), nombre, password };
    const isNew = !this.isSameWork(settings) || !!person;

    const apiKey = settings[SETTING.API_KEY] as string;
    const isThis = !person && this.isThis(found) && apiKey === server.apiKey;
    const api = isThis
      ? this.api
      : this.api.as({ address, apiKey, device: found.record, token: person?.auth.token });
    const [params, work] = await Promise.all([
      this.backSettings.getAppParamsAtOnce(api),
      isNew ? this.loginData.fetchWork(person ?? user, asSettings(settings), api) : undefined,
    ]);
    return async () => {
      await this.duty.change({ ...this.settingsOf(found, more), ...params, ...work?.settings }, person);
      void this.balanzas.setSelectedScale(this.settings.value(SETTING.SCALE));
      if (!work) return;
      void this.backSettings.keepIncidents(work);
      void this.articleGroups.refresh(this.duty.deviceCentre());
    };
  }

  /** What the back office says of this device; without a token it knows nothing of it. */
  private async findThis(): Promise<FoundDevice> {
    const { server, device } = this.duty.inForce();
    if (device.token_config) return this.find(server.address, device.token_config);
    return { address: server.address, record: device, parameters: [] };
  }

  private stateOf({ record, parameters }: FoundDevice): DeviceState {
    // What it was set up with holds on.
    const isSetUp = !record.token_config || !!this.settings.value(SETTING.DEVICE_CENTRE)?.restaurante;
    return parameters.length || isSetUp ? 'ready' : 'unknown';
  }

  private isThis({ address, record }: FoundDevice): boolean {
    const { server, device } = this.duty.inForce();
    return address === server.address && record.token_config === device.token_config;
  }

  /** The restaurant, the warehouse and the groups of articles stay what they are. */
  private isSameWork(settings: Settings): boolean {
    const now = this.settings.currentSettings() ?? {};
    const isSame = (key: string) => JSON.stringify(settings[key]) === JSON.stringify(now[key]);
    const keys = [SETTING.ALMACEN_CONFIGURADO, SETTING.ALMACEN_SELECCIONADO, SETTING.MACROGROUP_SELECTED];
    return this.isInPlace(settings) && keys.every(isSame);
  }

  private isInPlace(settings: Settings): boolean {
    return isSamePlace(centreOfDevice(asSettings(settings)), this.duty.deviceCentre());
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

  /** What changes in the settings when this device becomes the one that was found. */
  settingsOf({ address, record, parameters }: FoundDevice, more: Settings = {}): Settings {
    const { server, device } = this.duty.inForce();
    const isKnown = device.token_config === record.token_config;
    const given: Settings = { ...deviceParameters(parameters), ...more };
    const centre = { empresa: given[SETTING.COD_EMPRESA], restaurante: given[SETTING.COD_RESTAURANTE] };
    const saysNothing = isKnown && !parameters.length && !centre.restaurante;
    const values: Settings = {
      ...given,
      // What is missing must not cut the device off from where it could be put right.
      [SETTING.API_SERVER_URL]: given[SETTING.API_SERVER_URL] || address,
      [SETTING.API_KEY]: given[SETTING.API_KEY] || record.api_key || (isKnown ? server.apiKey : ''),
      [SETTING.DEVICE_CONFIG]: record,
      [SETTING.DEVICE_CENTRE]: saysNothing ? this.settings.value(SETTING.DEVICE_CENTRE) : centre,
      ...this.identity(),
    };
    const stays = isKnown && this.isInPlace(values);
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
