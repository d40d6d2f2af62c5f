import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { filter, firstValueFrom } from 'rxjs';

import { listOf } from '../../domain/list';
import { pause } from '../../domain/pause';
import { segment } from '../../domain/server/path';
import { Centre, FoundWarehouse, Restaurante } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { Auth, Permission, User, Usuario } from '../../models/usuario';
import { ArticleGroups } from '../articles/article-groups';
import { BalanzasService } from '../equipment/balanzas.service';
import { DeviceStore, ENTRY } from '../kept/device-store';
import { DONE, HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError, isOutage, notUnderstood } from '../server/api-error';
import { ApiService, QueryParams } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { BackOfficeData, BackSettingsService } from '../start/back-settings.service';
import { Texts } from '../texts';
import { CurrentUser } from './current-user';
import { centreOfDevice, Duty, Readable, warehouseChoice, workplaceOf } from './duty';
import { WarehousesService } from './warehouses.service';

const WRONG_PASSWORD = 'La contraseña no es válida';
const NO_CONNECTION = 'Error al conectarse al servidor, compruebe que la URL introducida es correcta';

/** Milliseconds after which a dialog is looked at again that somebody is still at. */
const DIALOG_CLOSES = 1000;

type Credentials = Pick<User, 'nombre' | 'password'>;

/** Somebody who may log in, with all that their work needs: nothing of it is in force yet. */
interface Login {
  user: User;
  data: BackOfficeData;
}

/** Logs users in and out. */
@Injectable({ providedIn: 'root' })
export class UserService {
  private readonly api = inject(ApiService);
  private readonly articleGroups = inject(ArticleGroups);
  private readonly backSettings = inject(BackSettingsService);
  private readonly balanzas = inject(BalanzasService);
  private readonly currentUser = inject(CurrentUser);
  private readonly duty = inject(Duty);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly router = inject(Router);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);
  private readonly warehouses = inject(WarehousesService);

  /** Every restaurant of the back office, as fetched from this server. */
  private allRestaurantes?: { server: string; list: Restaurante[] };

  /** Logs in again after an expired login; requests that expire together share one login. */
  renewLogin(): Promise<boolean> {
    return (this.currentUser.renewal ??= this.doLogin().finally(
      () => (this.currentUser.renewal = undefined),
    ));
  }

  /**
   * Logs somebody in, with what they may do and where: the current user again, unless `typed` names who takes their place.
   * False when there is nobody to log in or the device isn't configured; fails with the reason, after leading to the login
   * page. Without an answer whoever was logged in stays so: the next request tries again, and nobody leaves their work for
   * a network that comes and goes.
   */
  async doLogin(typed?: Credentials): Promise<boolean> {
    const credentials = typed ?? this.currentUser.user();
    if (!credentials.nombre) return false;
    if (!this.duty.inForce().server.address || ['', '0'].includes(this.duty.deviceCentre().empresa)) {
      await this.logout();
      void this.nav.navigateRoot('/wizard');
      this.helper.displayToast('MUST_SPECIFY_MINIMUM_CONFIG');
      return false;
    }
    try {
      const isIn = await this.overlays.loading('LOGING_IN', () => this.logIn(credentials, !!typed));
      if (isIn) this.greet();
      return isIn;
    } catch (failure) {
      if (!typed && this.isGone(credentials)) return false;
      if (isOutage(failure) && this.currentUser.renewal) {
        this.currentUser.goOn();
        throw failure;
      }
      void this.nav.navigateRoot('/login');
      const reason = await this.reasonFor(failure as Error, typed);
      if (!isOutage(failure)) await this.shutOut(typed ? undefined : credentials, failure as Error);
      throw reason;
    }
  }

  /** Logs in who went on without a connection, while they work: nothing covers that. Fails only without an answer. */
  async logInLate(): Promise<void> {
    const credentials = this.currentUser.user();
    if (!credentials.nombre) return;
    try {
      await this.logIn(credentials, false);
    } catch (failure) {
      if (isOutage(failure)) throw failure;
      if (this.isGone(credentials)) return;
      this.helper.displayToast(await this.reasonFor(failure as Error));
      void this.leadOut(credentials, failure as Error);
    }
  }

  /** They finish what they are at: a dialog can't say whether it may go, and a page asks them. */
  private async leadOut(refused: Credentials, reason: Error): Promise<void> {
    while (this.overlays.depth()) await pause(DIALOG_CLOSES);
    while (!this.isGone(refused) && !(await this.nav.navigateRoot('/login'))) {
      await firstValueFrom(this.router.events.pipe(filter((event) => event instanceof NavigationEnd)));
    }
    if (!this.isGone(refused)) await this.shutOut(refused, reason);
  }

  logout(): Promise<void> {
    return this.currentUser.logout();
  }

  /** Tells the user when purchase orders have passed their delivery date, if the device is set to. */
  async verifyIfPendingOrders(): Promise<void> {
    if (!this.settings.value(SETTING.VERIFY_PENDING_PURCHASE_ORDERS_DELIVERY_DATE)) return;
    try {
      await this.api.get('api/ElementoGestion/PedidoCompra/pending-delivery-date-before-today', {
        empresa: this.duty.empresa_default,
        restaurante: this.duty.restaurante_default,
        show_error_if_exist_at_least_one: true,
        ver_pedidos_historicos: 'N',
        devolver_lineas_pedido: 'N',
        offset: 0,
        limit: 1,
      });
    } catch (error) {
      await this.overlays.tell(error as Error);
    }
  }

  /** The users for whom audit tasks can be done. */
  async getUsers(query: QueryParams): Promise<Usuario[]> {
    return listOf(
      await this.api.get('api/plugins/tov_audit/ElementoGestion/Usuario/ZantivoTasksToday/all', query),
    );
  }

  /** The users for whom orders can be handled. */
  async getUsersPedidos(query: QueryParams): Promise<Usuario[]> {
    return listOf(await this.api.get('api/ElementoGestion/TipoUsuario/ZantivoSeleccionUsuarios/all', query));
  }

  /** Renews the article groups of the tile pickers for the warehouse in use. */
  checkMacrogroup(): Promise<void> {
    return this.articleGroups.refresh(this.duty.deviceCentre());
  }

  /** False when its answers come for somebody who is no longer in force: they change nothing. */
  private async logIn(credentials: Credentials, isTyped: boolean): Promise<boolean> {
    const isSameDevice = this.duty.watchDevice();
    const { user, data } = await this.fetchLogin(credentials);
    if (!isTyped && this.isGone(credentials)) return false;
    if (!isSameDevice()) return this.logIn(credentials, isTyped); // what was fetched belongs to where it was
    void this.backSettings.keepIncidents(data);
    await this.duty.change(data.settings, user);
    void this.balanzas.setSelectedScale(this.settings.value(SETTING.SCALE));
    // Whose login is renewed has them: asking anew could end in the next renewal.
    if (!this.currentUser.renewal) void this.checkMacrogroup();
    return true;
  }

  private async fetchLogin({ nombre, password }: Credentials): Promise<Login> {
    const auth = await this.authenticate(nombre, password);
    const api = this.api.as({ token: auth.token });
    const data = await api.post<Usuario | null>('api/ElementoGestion/Usuario/login', { nombre, password });
    if (!data?.codigo) throw notUnderstood(data, this.texts);
    const [places, permissions] = await Promise.all([
      this.userRestaurants(data, api),
      this.permissionsOf(data, api),
    ]);
    const shortcuts = listOf<Permission>(permissions).filter(({ url }) => url !== '' && url !== null);
    const user = {
      nombre,
      password,
      auth: { ...auth, permissions },
      shortcuts,
      data,
      ...places,
      disabled: false,
    };
    return { user, data: await this.fetchWork(user, this.settings, api) };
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

  private async authenticate(user: string, password: string): Promise<Auth> {
    // Whoever is logged in has nothing to do with it.
    const api = this.api.as({ token: undefined });
    const reply = await api.get<Auth | null>('api/Auth/login/', { user, password });
    if (!reply?.token && reply?.read === undefined) throw notUnderstood(reply, this.texts);
    if (reply.read !== true || reply.create !== true)
      throw new Error(this.texts.get('USER_VALID_WITHOUT_ACCESS'));
    return { ...reply, auth: true };
  }

  private async permissionsOf(
    { empresa, tipo_usuario }: Usuario,
    api: ApiService,
  ): Promise<Permission[] | undefined> {
    const path = 'api/ElementoGestion/TipoUsuario/ZantivoPermission/all';
    return (
      (await api.get<Permission[] | null>(path, { idEmpresa: empresa, idTipoUsuario: tipo_usuario })) ??
      undefined
    );
  }

  /** The restaurants that the user may work in; without any of their own, the user's home restaurant. */
  private async userRestaurants(
    { empresa, restaurante, codigo }: Usuario,
    api: ApiService,
  ): Promise<Pick<User, 'restaurantes' | 'home'>> {
    const path = `api/ElementoGestion/Usuario/Restaurante/user/${[empresa, restaurante, codigo].map(segment).join('/')}`;
    const [associated, all] = await Promise.all([
      api.get(path, { order_by: 'nombre' }),
      this.getRestaurantes(api),
    ]);
    const codes = listOf<{ idRestauranteAsociado: string }>(associated).map(
      (row) => row.idRestauranteAsociado,
    );
    const record = (code: string) => all.find((other) => other.codigo === code);
    const restaurantes = (codes.length ? codes : [restaurante]).flatMap((code) => record(code) ?? []);
    return { restaurantes, home: record(restaurante) };
  }

  private async getRestaurantes(api: ApiService): Promise<Restaurante[]> {
    const server = this.duty.inForce().server.address;
    // An empty list is a mishap of the server's: the next login asks again.
    if (this.allRestaurantes?.server === server && this.allRestaurantes.list.length)
      return this.allRestaurantes.list;
    const list = listOf<Restaurante>(
      await api.get('api/ElementoGestion/Restaurante/all', { order_by: 'nombre' }),
    );
    this.allRestaurantes = { server, list };
    return list;
  }

  private greet(): void {
    const message = this.texts.get('LOGGED_OK').toUpperCase();
    this.helper.displayToast(message, { ...DONE, duration: 1000 });
  }

  /** Somebody else is in force by now: what becomes of this login changes nothing. */
  private isGone({ nombre, password }: Credentials): boolean {
    const user = this.currentUser.user();
    return user.nombre !== nombre || user.password !== password;
  }

  /** The failure in the words of the person who logs in. */
  private async reasonFor(failure: Error, typed?: Credentials): Promise<Error> {
    if (failure instanceof ApiError && failure.status === 0) return new ApiError(NO_CONNECTION, 0);
    if (typed || failure.message !== WRONG_PASSWORD) return failure;
    const name = (await this.store.get(ENTRY.USER))?.nombre;
    return name ? new Error(`La contraseña introducida para el usuario "${name}" no es válida`) : failure;
  }

  /** Whoever was refused may do nothing more. They can try again at once; only a wrong password isn't kept for that. */
  private async shutOut(refused: Credentials | undefined, { message }: Error): Promise<void> {
    await this.logout();
    if (!refused) return;
    const { nombre, password } = refused;
    this.currentUser.update({ nombre, password });
    if (message !== WRONG_PASSWORD) await this.currentUser.save();
  }
}
