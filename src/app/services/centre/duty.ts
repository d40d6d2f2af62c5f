import { computed, inject, Injectable } from '@angular/core';

import { segment } from '../../domain/server/path';
import { Almacen, Centre, DeviceConfig, Restaurante } from '../../models/centro';
import { AlmacenElegido, SETTING, SettingKey, Settings } from '../../models/settings';
import { User } from '../../models/usuario';
import { SettingsService } from '../settings.service';
import { CurrentUser } from './current-user';

/** A restaurant in which people work, with the name that they read. */
export interface Workplace extends Centre {
  nombre: string;
}

/** Who works where. */
export interface OnDuty {
  /** Where requests go, and the device's key there. */
  server: { address: string; apiKey: string };
  /** This device, as the back office knows it. */
  device: DeviceConfig;
  /** The person with their rights; an empty one while nobody is logged in. */
  user: User;
  /** The restaurant in which they work. */
  centre: Workplace;
  /** Its warehouse; none until it is known. */
  almacen?: Almacen;
}

/**
 * Who works where: the one place that says it. The record is computed from what the device keeps of itself (the settings)
 * and of the person (an entry of their own): whichever of them changes, the rest follows, and a start without a server has
 * the same one. What belongs together is fetched first and then put in force at once, by {@link change}.
 *
 * For a single feature a person may work in another centre. Requests name that one: see `WorkCentre`.
 */
@Injectable({ providedIn: 'root' })
export class Duty {
  private readonly currentUser = inject(CurrentUser);
  private readonly settings = inject(SettingsService);

  /** Where the device stands. */
  readonly deviceCentre = computed(() => centreOfDevice(this.settings), { equal: isSameCentre });

  readonly inForce = computed<OnDuty>(() => {
    const user = this.currentUser.user();
    const centre = workplaceOf(user, this.deviceCentre());
    return {
      server: {
        address: this.settings.value(SETTING.API_SERVER_URL) ?? '',
        apiKey: this.settings.value(SETTING.API_KEY) ?? '',
      },
      device: this.settings.value(SETTING.DEVICE_CONFIG) ?? {},
      user,
      centre,
      almacen: this.warehouseOf(centre, this.choiceIn(centre)),
    };
  });

  /** The restaurant in which the person works: the device's, or their own one when that isn't theirs. */
  readonly centre = computed(() => this.inForce().centre, { equal: isSameCentre });

  /** They work where the device stands, not in a restaurant of their own. */
  readonly isAtDevice = computed(() => isSamePlace(this.centre(), this.deviceCentre()));

  get empresa_default(): string {
    return this.centre().empresa;
  }
  get restaurante_default(): string {
    return this.centre().restaurante;
  }
  get desc_restaurante(): string {
    return this.centre().nombre;
  }
  /** Company and restaurant as they stand in the paths of the server. */
  get centrePath(): string {
    return [this.empresa_default, this.restaurante_default].map(segment).join('/');
  }

  /** What is chosen for the work in a restaurant. */
  choiceIn(centre: Centre): AlmacenElegido {
    return warehouseChoice(this.settings, centre);
  }

  /** The record of a choice, where the device has it. */
  warehouseOf({ empresa, restaurante }: Centre, choice: AlmacenElegido): Almacen | undefined {
    if (typeof choice === 'object') return choice;
    const found = this.settings.value(SETTING.WAREHOUSE_FOUND);
    const isIt = found?.empresa === empresa && found.restaurante === restaurante && found.choice === choice;
    return isIt ? found.almacen : undefined;
  }

  /**
   * Changes device and person in one step. Nothing changes when the device can't keep the person, nor when they are no longer
   * wanted by then: false.
   */
  async change(settings: Settings, user?: User, isWanted = () => true): Promise<boolean> {
    if (user) await this.currentUser.save(user);
    if (!isWanted()) {
      await this.currentUser.save(); // who is in force by now
      return false;
    }
    const writing = this.settings.setValues(settings);
    if (user) this.currentUser.set(user);
    await writing;
    return true;
  }

  /** For an answer that takes its time: gives whether it still speaks of who works here now, and where. */
  watch(): () => boolean {
    const isSameDevice = this.watchDevice();
    const { user } = this.inForce();
    const centre = this.centre();
    return () => isSameDevice() && this.inForce().user.nombre === user.nombre && this.centre() === centre;
  }

  /** The same whoever works here. */
  watchDevice(): () => boolean {
    const { server, device } = this.inForce();
    const centre = this.deviceCentre();
    return () => {
      const now = this.inForce();
      const isSame = now.server.address === server.address && now.device.token_config === device.token_config;
      return isSame && this.deviceCentre() === centre;
    };
  }
}

/** Codes that name nothing. */
const given = (code: unknown): string | undefined =>
  code && String(code) !== '0' ? String(code) : undefined;

export const isSamePlace = (one: Centre, other: Centre): boolean =>
  one.empresa === other.empresa && one.restaurante === other.restaurante;

const isSameCentre = (one: Centre & { nombre?: string }, other: Centre & { nombre?: string }): boolean =>
  isSamePlace(one, other) && one.nombre === other.nombre;

/** Settings, in force or not. */
export type Readable = Pick<SettingsService, 'value'>;

/** A plain record of settings, to be read like those that are in force. */
export const asSettings = (settings: Settings): Readable => ({
  value: <T>(key: SettingKey<T>) => settings[key] as T | undefined,
});

/** The centre that the device was given in the wizard, else the one of its record. */
export function centreOfDevice(settings: Readable): Centre {
  const { empresa, restaurante } = settings.value(SETTING.DEVICE_CONFIG) ?? {};
  const chosen = settings.value(SETTING.DEVICE_CENTRE);
  return {
    empresa: given(chosen?.empresa) ?? String(empresa ?? ''),
    restaurante: given(chosen?.restaurante) ?? String(restaurante ?? ''),
  };
}

/** The device's choice of a warehouse has a say only where the device stands. */
export function warehouseChoice(settings: Readable, centre: Centre): AlmacenElegido {
  if (!isSamePlace(centre, centreOfDevice(settings))) return '-';
  const selected = settings.value(SETTING.ALMACEN_SELECCIONADO);
  const chosen = selected === '*' ? settings.value(SETTING.ALMACEN_SELECCIONADO_USUARIO) : selected;
  return chosen ?? '-';
}

/** People work in the device's restaurant, or at home when that one isn't theirs. */
export function workplaceOf({ data, restaurantes, home }: User, device: Centre): Workplace {
  const isHere = ({ codigo, empresa }: Restaurante) =>
    codigo === device.restaurante && (!empresa || String(empresa) === device.empresa);
  const here = restaurantes.find(isHere);
  if (here || !data.restaurante) return { ...device, nombre: here?.nombre ?? '' };
  return { empresa: data.empresa ?? '', restaurante: data.restaurante, nombre: home?.nombre ?? '' };
}
