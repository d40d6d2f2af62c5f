import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Centre, FoundWarehouse, Restaurante } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { Auth, Permission, User, Usuario } from '../../models/usuario';
import { isOutage, notUnderstood } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { BackOfficeData, BackSettingsService } from '../start/back-settings.service';
import { Texts } from '../texts';
import { centreOfDevice, Duty, Readable, warehouseChoice, workplaceOf } from './duty';
import { WarehousesService } from './warehouses.service';

export type Credentials = Pick<User, 'nombre' | 'password'>;

/** Somebody who may log in, with all that their work needs. */
export interface Login {
  user: User;
  work: BackOfficeData;
}

/** The server doesn't let the person in. Any other failure says nothing about who they are. */
export class LoginRefused extends Error {
  constructor(readonly reason: Error) {
    super(reason.message);
  }
}

/** Fetches all that a login brings, in the name of who isn't in force yet. Nothing changes by that. */
@Injectable({ providedIn: 'root' })
export class LoginData {
  private readonly api = inject(ApiService);
  private readonly backSettings = inject(BackSettingsService);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly warehouses = inject(WarehousesService);

  /** Every restaurant of the back office, as fetched from this server. */
  private allRestaurantes?: { server: string; list: Restaurante[] };

  async fetch(credentials: Credentials): Promise<Login> {
    const user = await this.fetchUser(credentials);
    const api = this.api.as({ token: user.auth.token });
    return { user, work: await this.fetchWork(user, this.settings, api) };
  }

  /** Somebody with what they may do. */
  async fetchUser({ nombre, password }: Credentials): Promise<User> {
    const { auth, data } = await this.identify({ nombre, password }).catch((failure: Error) => {
      throw isOutage(failure) ? failure : new LoginRefused(failure);
    });
    const api = this.api.as({ token: auth.token });
    const [places, permissions] = await Promise.all([
      this.userRestaurants(data, api),
      this.permissionsOf(data, api),
    ]);
    const shortcuts = listOf<Permission>(permissions).filter(({ url }) => url !== '' && url !== null);
    return {
      nombre,
      password,
      auth: { ...auth, permissions },
      shortcuts,
      data,
      ...places,
      disabled: false,
    };
  }

  /** What somebody's work needs on a device with these settings, in force or not; `api` asks for it. */
  async fetchWork(user: User, settings: Readable, api: ApiService): Promise<BackOfficeData> {
    const centre = workplaceOf(user, centreOfDevice(settings));
    const choice = warehouseChoice(settings, centre);
    const [work, found] = await Promise.all([
      this.backSettings.fetchBackOfficeData(centre, user.data.autorizacion, api),
      typeof choice === 'string' && choice ? this.warehouseIn(centre, choice, api) : undefined,
    ]);
    return { ...work, settings: { ...work.settings, [SETTING.WAREHOUSE_FOUND]: found } };
  }

  private async identify({ nombre, password }: Credentials): Promise<{ auth: Auth; data: Usuario }> {
    // Whoever is logged in has nothing to do with it.
    const query = { user: nombre, password };
    const auth = await this.api.as({ token: undefined }).get<Auth | null>('api/Auth/login/', query);
    if (!auth?.token && auth?.read === undefined) throw notUnderstood(auth, this.texts);
    if (auth.read !== true || auth.create !== true)
      throw new Error(this.texts.get('USER_VALID_WITHOUT_ACCESS'));
    const api = this.api.as({ token: auth.token });
    const data = await api.post<Usuario | null>('api/ElementoGestion/Usuario/login', { nombre, password });
    if (!data?.codigo) throw notUnderstood(data, this.texts);
    return { auth: { ...auth, auth: true }, data };
  }

  private async permissionsOf(
    { empresa, tipo_usuario }: Usuario,
    api: ApiService,
  ): Promise<Permission[] | undefined> {
    const path = 'api/ElementoGestion/TipoUsuario/ZantivoPermission/all';
    const query = { idEmpresa: empresa, idTipoUsuario: tipo_usuario };
    return (await api.get<Permission[] | null>(path, query)) ?? undefined;
  }

  /** The restaurants that the user may work in; without any of their own, the user's home restaurant. */
  private async userRestaurants(
    { empresa, restaurante, codigo }: Usuario,
    api: ApiService,
  ): Promise<Pick<User, 'restaurantes' | 'home'>> {
    const path = `api/ElementoGestion/Usuario/Restaurante/user/${[empresa, restaurante, codigo].map(segment).join('/')}`;
    const [associated, known] = await Promise.all([
      api.get(path, { order_by: 'nombre' }),
      this.getRestaurantes(api),
    ]);
    const codes = listOf<{ idRestauranteAsociado: string }>(associated).map(
      (row) => row.idRestauranteAsociado,
    );
    const isNew = [restaurante, ...codes].some((code) => !known.some(({ codigo }) => codigo === code));
    const all = isNew ? await this.getRestaurantes(api, true) : known;
    // Companies may use the same codes.
    const own = all.filter((other) => String(other.empresa) === String(empresa));
    const record = (code: string) => [...own, ...all].find((other) => other.codigo === code);
    const restaurantes = (codes.length ? codes : [restaurante]).flatMap((code) => record(code) ?? []);
    return { restaurantes, home: record(restaurante) };
  }

  private async getRestaurantes(api: ApiService, isAskedAnew = false): Promise<Restaurante[]> {
    const server = this.duty.inForce().server.address;
    if (this.allRestaurantes?.server === server && !isAskedAnew) return this.allRestaurantes.list;
    const reply = await api.get('api/ElementoGestion/Restaurante/all', { order_by: 'nombre' });
    const list = listOf<Restaurante>(reply);
    // Without any, people would work in a restaurant that isn't theirs.
    if (!list.length) throw notUnderstood(reply, this.texts);
    this.allRestaurantes = { server, list };
    return list;
  }

  /** Whoever has no warehouse can log in all the same: the menu says so. */
  private async warehouseIn(
    centre: Centre,
    choice: string,
    api: ApiService,
  ): Promise<FoundWarehouse | undefined> {
    try {
      return await this.warehouses.find(centre, choice, api);
    } catch (failure) {
      if (isOutage(failure)) throw failure;
      return undefined;
    }
  }
}
