import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Centre, Restaurante } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { Auth, Permission, Usuario } from '../../models/usuario';
import { ArticleGroups } from '../articles/article-groups';
import { DeviceStore, ENTRY } from '../kept/device-store';
import { DONE, HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError, isOutage, notUnderstood } from '../server/api-error';
import { ApiService, QueryParams } from '../server/api.service';
import { ServerConfig } from '../server/server-config';
import { SettingsService } from '../settings.service';
import { BackSettingsService } from '../start/back-settings.service';
import { Texts } from '../texts';
import { CurrentUser } from './current-user';
import { WorkCentre } from './work-centre';

const WRONG_PASSWORD = 'La contraseña no es válida';
const NO_CONNECTION = 'Error al conectarse al servidor, compruebe que la URL introducida es correcta';

/** Logs users in and out, and knows the company and restaurant that the user works in. */
@Injectable({ providedIn: 'root' })
export class UserService {
  private readonly api = inject(ApiService);
  private readonly articleGroups = inject(ArticleGroups);
  private readonly backSettings = inject(BackSettingsService);
  private readonly currentUser = inject(CurrentUser);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(ServerConfig);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  /** Every restaurant of the back office, as fetched from this server. */
  private allRestaurantes?: { server: string; list: Restaurante[] };

  /** The device's own centre and the one in which the user works, as the last login found them. */
  private deviceCentre?: Centre;
  private centre?: Centre;

  /** The name of the restaurant in which the user works. */
  desc_restaurante = '';

  /** The company and restaurant in which the user works; business requests name them. */
  get empresa_default(): string {
    return (this.centre ?? this.workCentre.ofDevice).empresa;
  }
  get restaurante_default(): string {
    return (this.centre ?? this.workCentre.ofDevice).restaurante;
  }
  /** Both, as they stand in the paths of the server. */
  get centrePath(): string {
    return [this.empresa_default, this.restaurante_default].map(segment).join('/');
  }

  /** The token that a login under way has just been given: its own requests carry it. */
  freshToken?: string;

  /** Logs in again after an expired login; requests that expire together share one login. */
  renewLogin(): Promise<boolean> {
    return (this.currentUser.renewal ??= this.doLogin().finally(
      () => (this.currentUser.renewal = undefined),
    ));
  }

  /**
   * Logs the current user in, with what the user may do and where. False when there is nobody to log in or
   * the device isn't configured; fails with the reason, after leading to the login page. Without an answer whoever was
   * logged in stays so: the next request tries again, and nobody leaves their work for a network that comes and goes.
   */
  async doLogin(): Promise<boolean> {
    if (!this.currentUser.user().nombre) return false;
    const company = this.settings.value(SETTING.COD_EMPRESA);
    if (!this.settings.value(SETTING.API_SERVER_URL) || !company || company === '0') {
      await this.logout();
      void this.nav.navigateRoot('/wizard');
      this.helper.displayToast('MUST_SPECIFY_MINIMUM_CONFIG');
      return false;
    }
    const before = this.currentUser.user();
    try {
      await this.overlays.loading('LOGING_IN', () => this.logIn());
      this.greet();
      await this.backSettings.loadBackOfficeData();
      return true;
    } catch (failure) {
      const wasLoggedIn = !!before.auth.permissions;
      if (isOutage(failure) && wasLoggedIn) {
        this.currentUser.update({ ...before, auth: { ...before.auth, auth: true } });
        if (this.currentUser.renewal) throw failure;
      }
      const error = await this.explained(failure as Error);
      void this.nav.navigateRoot('/login');
      throw error;
    } finally {
      this.freshToken = undefined;
    }
  }

  logout(): Promise<void> {
    return this.currentUser.logout();
  }

  /** Tells the user when purchase orders have passed their delivery date, if the device is set to. */
  async verifyIfPendingOrders(): Promise<void> {
    if (!this.settings.value(SETTING.VERIFY_PENDING_PURCHASE_ORDERS_DELIVERY_DATE)) return;
    try {
      await this.api.get('api/ElementoGestion/PedidoCompra/pending-delivery-date-before-today', {
        empresa: this.settings.value(SETTING.COD_EMPRESA) ?? '',
        restaurante: this.settings.value(SETTING.COD_RESTAURANTE) ?? '',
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
    return this.articleGroups.refresh(this.deviceCentre ?? this.workCentre.ofDevice);
  }

  private async logIn(): Promise<void> {
    await this.authenticate();
    const { nombre, password } = this.currentUser.user();
    const data = await this.api.post<Usuario | null>('api/ElementoGestion/Usuario/login', {
      nombre,
      password,
    });
    if (!data?.codigo) throw notUnderstood(data, this.texts);
    this.currentUser.update({ data });
    const [restaurantes] = await Promise.all([this.userRestaurants(data), this.loadPermissions(data)]);
    this.currentUser.update({ restaurantes });
    this.chooseCentre(data, restaurantes);
    void this.checkMacrogroup();
    await this.currentUser.save();
  }

  private async authenticate(): Promise<void> {
    const { nombre: user, password } = this.currentUser.user();
    const reply = await this.api.get<Auth | null>('api/Auth/login/', { user, password });
    if (!reply?.token && reply?.read === undefined) throw notUnderstood(reply, this.texts);
    const auth = reply.read === true && reply.create === true;
    this.freshToken = reply.token;
    this.currentUser.update({ auth: { ...reply, auth }, disabled: false });
    if (!auth) throw new Error(this.texts.get('USER_VALID_WITHOUT_ACCESS'));
  }

  private async loadPermissions({ empresa, tipo_usuario }: Usuario): Promise<void> {
    const path = 'api/ElementoGestion/TipoUsuario/ZantivoPermission/all';
    const query = { idEmpresa: empresa, idTipoUsuario: tipo_usuario };
    const permissions = await this.api.get<Permission[] | null>(path, query);
    this.currentUser.update({
      auth: { ...this.currentUser.user().auth, permissions: permissions ?? undefined },
      shortcuts: listOf<Permission>(permissions).filter(({ url }) => url !== '' && url !== null),
    });
  }

  /** The restaurants that the user may work in; without any of their own, the user's home restaurant. */
  private async userRestaurants({ empresa, restaurante, codigo }: Usuario): Promise<Restaurante[]> {
    const path = `api/ElementoGestion/Usuario/Restaurante/user/${[empresa, restaurante, codigo].map(segment).join('/')}`;
    const [associated, all] = await Promise.all([
      this.api.get(path, { order_by: 'nombre' }),
      this.getRestaurantes(),
    ]);
    const codes = listOf<{ idRestauranteAsociado: string }>(associated).map(
      (row) => row.idRestauranteAsociado,
    );
    return (codes.length ? codes : [restaurante]).flatMap(
      (code) => all.find((other) => other.codigo === code) ?? [],
    );
  }

  private async getRestaurantes(): Promise<Restaurante[]> {
    const server = this.server.serverBaseUrl;
    if (this.allRestaurantes?.server !== server) {
      const reply = await this.api.get('api/ElementoGestion/Restaurante/all', { order_by: 'nombre' });
      this.allRestaurantes = { server, list: listOf(reply) };
    }
    return this.allRestaurantes.list;
  }

  /** The user works in the device's restaurant, or at home when that one isn't theirs. */
  private chooseCentre(user: Usuario, restaurantes: Restaurante[]): void {
    const wasElsewhere = this.centre !== this.deviceCentre;
    const device = (this.deviceCentre = this.workCentre.ofDevice);
    const mayWorkHere = restaurantes.some(({ codigo }) => codigo === device.restaurante);
    const centre = (this.centre = mayWorkHere
      ? device
      : { empresa: user.empresa, restaurante: user.restaurante });
    const record = this.allRestaurantes?.list.find(({ codigo }) => codigo === centre.restaurante);
    if (record) this.desc_restaurante = record.nombre;
    if (!mayWorkHere || wasElsewhere) void this.workCentre.setOwn(centre);
  }

  private greet(): void {
    const message = this.texts.get('LOGGED_OK').toUpperCase();
    this.helper.displayToast(message, { ...DONE, duration: 1000 });
  }

  /** The failure in the words of the person who logs in. A refused password is forgotten on the device. */
  private async explained(failure: Error): Promise<Error> {
    if (failure.message === WRONG_PASSWORD) {
      const name = (await this.store.get(ENTRY.USER))?.nombre;
      await this.currentUser.forgetStored();
      return name ? new Error(`La contraseña introducida para el usuario "${name}" no es válida`) : failure;
    }
    return failure instanceof ApiError && failure.status === 0 ? new ApiError(NO_CONNECTION, 0) : failure;
  }
}
