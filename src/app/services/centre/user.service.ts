import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { filter, firstValueFrom } from 'rxjs';

import { listOf } from '../../domain/list';
import { SETTING } from '../../models/settings';
import { User, Usuario } from '../../models/usuario';
import { ArticleGroups } from '../articles/article-groups';
import { BalanzasService } from '../equipment/balanzas.service';
import { DeviceStore, ENTRY } from '../kept/device-store';
import { AtMenu } from '../screen/at-menu';
import { DONE, HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError, isOutage } from '../server/api-error';
import { ApiService, QueryParams } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { BackSettingsService } from '../start/back-settings.service';
import { Texts } from '../texts';
import { CurrentUser } from './current-user';
import { Duty, isSamePlace, workplaceOf } from './duty';
import { Credentials, LoginData, LoginRefused } from './login-data';

const WRONG_PASSWORD = 'La contraseña no es válida';
const NO_CONNECTION = 'Error al conectarse al servidor, compruebe que la URL introducida es correcta';

/** In whose name, and for whom, somebody worked: the next person is asked anew. */
const CHOSEN_BY_A_PERSON = { [SETTING.EMPLOYEE]: undefined, [SETTING.TASKS_EMPLOYEE]: undefined };

/** One login. */
interface Attempt {
  credentials: Credentials;
  /** They take the place of whoever is logged in, which was typed. */
  isTyped?: boolean;
  /** A request waits for it. */
  isRenewal?: boolean;
  /** Otherwise the answers change nothing: they are for somebody who is no longer in force, or thought better of it. */
  isWanted: () => boolean;
  /** Comes when the person may find themselves in another restaurant than before. */
  mayMove?: () => Promise<void>;
}

/** Logs users in and out. */
@Injectable({ providedIn: 'root' })
export class UserService {
  private readonly api = inject(ApiService);
  private readonly articleGroups = inject(ArticleGroups);
  private readonly atMenu = inject(AtMenu);
  private readonly backSettings = inject(BackSettingsService);
  private readonly balanzas = inject(BalanzasService);
  private readonly currentUser = inject(CurrentUser);
  private readonly duty = inject(Duty);
  private readonly helper = inject(HelperService);
  private readonly loginData = inject(LoginData);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly router = inject(Router);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);

  /** Somebody who was refused is still at their work. */
  isLeadingOut = false;

  /** Logs in again after an expired login; requests that expire together share one login. */
  renewLogin(): Promise<boolean> {
    return (this.currentUser.renewal ??= this.enter({ ...this.again(), isRenewal: true }).finally(
      () => (this.currentUser.renewal = undefined),
    ));
  }

  /**
   * Logs somebody in, with what they may do and where: the current user again, unless `typed` names who takes their place
   * as long as that `isWanted`. False when nobody is logged in by it; fails with the reason, after leading to the login
   * page. Without an answer whoever was logged in stays so: the next request tries again, and nobody leaves their work for
   * a network that comes and goes.
   */
  doLogin(typed?: Credentials, isWanted = () => true): Promise<boolean> {
    return this.enter(typed ? { credentials: typed, isTyped: true, isWanted } : this.again());
  }

  private async enter(attempt: Attempt): Promise<boolean> {
    if (!attempt.credentials.nombre) return false;
    if (!this.duty.inForce().server.address || ['', '0'].includes(this.duty.deviceCentre().empresa)) {
      await this.logout();
      void this.nav.navigateRoot('/wizard');
      this.helper.displayToast('MUST_SPECIFY_MINIMUM_CONFIG');
      return false;
    }
    try {
      const isIn = await this.overlays.loading('LOGING_IN', () => this.logIn(attempt));
      if (isIn) this.greet();
      return isIn;
    } catch (failure) {
      if (!attempt.isWanted()) return false;
      const isRefused = failure instanceof LoginRefused;
      const reason = await this.reasonFor(failure as Error, attempt);
      const isAtWork = this.router.navigated;
      if (attempt.isRenewal && (!isRefused || isAtWork)) {
        this.currentUser.goOn();
        if (!isRefused) throw failure;
        void this.leadOut(attempt, failure);
      } else {
        void this.nav.navigateRoot('/login');
        if (attempt.isTyped && !isOutage(failure)) await this.logout();
        else if (isRefused) await this.shutOut(attempt.credentials, failure);
      }
      throw reason;
    }
  }

  /** Logs in who went on without a connection, while they work: nothing covers that, and nothing changes under it. */
  async logInLate(): Promise<void> {
    const attempt = { ...this.again(), mayMove: () => this.atMenu.reached() };
    if (!attempt.credentials.nombre) return;
    try {
      await this.logIn(attempt);
    } catch (failure) {
      if (!attempt.isWanted()) return;
      if (!(failure instanceof LoginRefused)) throw failure;
      this.helper.displayToast(await this.reasonFor(failure, attempt));
      void this.leadOut(attempt, failure);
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

  /** Whoever is logged in, unless they have been logged in otherwise by the time of the answers, or somebody else has. */
  private again(): Attempt {
    const credentials = this.currentUser.user();
    const isWanted = () => {
      const { nombre, password, auth } = this.currentUser.user();
      const isSamePerson = nombre === credentials.nombre && password === credentials.password;
      return isSamePerson && auth.token === credentials.auth.token;
    };
    return { credentials, isWanted };
  }

  /** False when nobody wants it any more. */
  private async logIn(attempt: Attempt): Promise<boolean> {
    const isSameDevice = this.duty.watchDevice();
    const { user, work } = await this.loginData.fetch(attempt.credentials);
    if (!attempt.isWanted()) return false;
    if (!isSameDevice()) return this.logIn(attempt); // what was fetched belongs to where it was
    if (!isSamePlace(workplaceOf(user, this.duty.deviceCentre()), this.duty.centre())) {
      if (attempt.isRenewal) return this.renewOnly(user);
      if (attempt.mayMove) {
        await attempt.mayMove();
        return this.logIn({ ...attempt, mayMove: undefined }); // that may have taken hours
      }
    }
    const chosen = user.nombre === this.currentUser.user().nombre ? {} : CHOSEN_BY_A_PERSON;
    if (!(await this.duty.change({ ...work.settings, ...chosen }, user, attempt.isWanted))) return false;
    void this.backSettings.keepIncidents(work);
    void this.balanzas.setSelectedScale(this.settings.value(SETTING.SCALE));
    // Whose login is renewed has them: asking anew could end in the next renewal.
    if (!attempt.isRenewal) void this.checkMacrogroup();
    return true;
  }

  /** They go on with what they are at, and move once they have ended it. */
  private async renewOnly({ auth }: User): Promise<boolean> {
    await this.duty.change({}, { ...this.currentUser.user(), auth });
    void this.logInLate().catch(() => undefined); // the next start does it
    return true;
  }

  /** Tells somebody that they are logged in. */
  greet(): void {
    const message = this.texts.get('LOGGED_OK').toUpperCase();
    this.helper.displayToast(message, { ...DONE, duration: 1000 });
  }

  /** The failure in the words of the person who logs in. */
  private async reasonFor(failure: Error, { isTyped }: Attempt): Promise<Error> {
    if (failure instanceof ApiError && failure.status === 0) return new ApiError(NO_CONNECTION, 0);
    const reason = failure instanceof LoginRefused ? failure.reason : failure;
    if (isTyped || reason.message !== WRONG_PASSWORD) return reason;
    const name = (await this.store.get(ENTRY.USER))?.nombre;
    return name ? new Error(`La contraseña introducida para el usuario "${name}" no es válida`) : reason;
  }

  /** Whoever is refused while they work finishes what they are at: until then a page asks them before it goes. */
  private async leadOut({ credentials, isWanted }: Attempt, refusal: LoginRefused): Promise<void> {
    if (this.isLeadingOut) return;
    this.isLeadingOut = true;
    try {
      await this.atMenu.dialogsClosed();
      const isThere = () => this.router.url.startsWith('/login');
      while (isWanted() && !isThere() && !(await this.nav.navigateRoot('/login'))) {
        await firstValueFrom(this.router.events.pipe(filter((event) => event instanceof NavigationEnd)));
      }
      if (isWanted()) await this.shutOut(credentials, refusal);
    } finally {
      this.isLeadingOut = false;
    }
  }

  /** Whoever was refused may do nothing more. They can try again at once; only a wrong password isn't kept for that. */
  private async shutOut({ nombre, password }: Credentials, { message }: LoginRefused): Promise<void> {
    await this.logout();
    this.currentUser.update({ nombre, password });
    if (message !== WRONG_PASSWORD) await this.currentUser.save();
  }
}
