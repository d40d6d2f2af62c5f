import { ErrorHandler, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { pause } from '../../domain/pause';
import { AppUpdates } from '../../platform/app-updates';
import { CurrentUser } from '../centre/current-user';
import { Duty } from '../centre/duty';
import { UserService } from '../centre/user.service';
import { DeviceStore, ENTRY } from '../kept/device-store';
import { AtMenu } from '../screen/at-menu';
import { Overlays } from '../screen/overlays';
import { ApiError, isOutage } from '../server/api-error';
import { Connection } from '../server/connection';
import { ChosenLook } from './chosen-look';
import { DeviceService, DeviceState } from './device.service';

/** Milliseconds after which a server that could not do all is asked again. */
const AGAIN_AFTER = 5000;
/** One that goes on failing is asked ever less often, down to this. */
const AT_THE_LATEST = 5 * 60 * 1000;

/** Brings the app up, and again after the device was tied to a back office. */
@Injectable({ providedIn: 'root' })
export class InitAppService {
  private readonly atMenu = inject(AtMenu);
  private readonly connection = inject(Connection);
  private readonly currentUser = inject(CurrentUser);
  private readonly device = inject(DeviceService);
  private readonly duty = inject(Duty);
  private readonly errors = inject(ErrorHandler);
  private readonly look = inject(ChosenLook);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly router = inject(Router);
  private readonly store = inject(DeviceStore);
  private readonly updates = inject(AppUpdates);
  private readonly users = inject(UserService);

  /** The server could not be asked for all that a start needs. */
  private isLacking = false;

  /** The login with which the app was opened. */
  private earlierToken?: string;

  /**
   * Loads what the device knows and opens the page to begin with. A device without parameters in the back
   * office begins at `pageToSetUp`. Fails when the back office can't be reached.
   */
  async initApp(pageToSetUp = '/token-config'): Promise<void> {
    this.isLacking = true;
    this.earlierToken = this.currentUser.user().auth.token;
    const wasLoggedIn = this.currentUser.isAuthenticated();
    const isRefused = () => wasLoggedIn && !this.currentUser.isAuthenticated();
    const state = await this.overlays.loading('STARTING_APP', async () => {
      const first = await this.loadDevice().catch((failure: unknown) => {
        if (!isRefused()) throw failure;
        this.errors.handleError(failure);
        return 'untied' as const;
      });
      return isRefused() ? this.loadDevice() : first; // in the device's own name
    });
    this.isLacking = false;
    if (state !== 'ready') {
      await this.open(state === 'unknown' ? pageToSetUp : '/token-config');
      return;
    }
    void this.updates.check(this.duty.inForce().server.address).catch(() => undefined);
    if (isRefused()) await this.open('/login');
    else await this.logInAgain();
  }

  private async loadDevice(): Promise<DeviceState> {
    let language: Promise<void> | undefined;
    const state = await this.device.load().finally(() => (language = this.look.show()));
    if (state !== 'ready') return state;
    await this.initDataStorage();
    await language;
    return state;
  }

  /** Fetches what the start lacked as soon as the server answers, while somebody works without it. */
  async catchUp(): Promise<void> {
    let wait = AGAIN_AFTER;
    let isTold = false;
    while (this.isLacking) {
      await pause(wait);
      // A lost server is looked for there. In the wizard the device asks for itself.
      const isAtWork = this.currentUser.isAuthenticated() && this.currentUser.isEnabled();
      if (this.connection.isLost() || !isAtWork || this.users.isLeadingOut) continue;
      try {
        await this.fetchLacking();
      } catch (failure) {
        wait = Math.min(2 * wait, AT_THE_LATEST);
        if (!isOutage(failure) && !isTold) this.errors.handleError(failure);
        isTold ||= !isOutage(failure);
      }
    }
  }

  private async fetchLacking(): Promise<void> {
    if (this.currentUser.user().auth.token === this.earlierToken) await this.users.logInLate();
    if (this.users.isLeadingOut) return;
    await this.device.renew(undefined, () => this.atMenu.reached());
    this.isLacking = false;
    void this.users.checkMacrogroup();
    await this.atMenu.reached();
    await this.users.verifyIfPendingOrders();
  }

  /** Unsent work has its place from the first start on; what is there stays untouched. */
  private async initDataStorage(): Promise<void> {
    if (!(await this.store.get(ENTRY.DATA_KEY)))
      await this.store.update(ENTRY.DATA_KEY, (stored) => stored ?? {});
  }

  private async logInAgain(): Promise<void> {
    const { nombre, password } = this.currentUser.user();
    if (!nombre || !password) {
      await this.open('/login');
      return;
    }
    try {
      const isLoggedIn = await this.users.doLogin();
      await this.open(isLoggedIn ? '/menu' : '/login');
      if (isLoggedIn) void this.users.verifyIfPendingOrders();
    } catch (error) {
      this.isLacking = this.currentUser.isAuthenticated(); // unless it was them who were refused
      const isToldByServer = error instanceof ApiError && !!error.status && error.answered;
      if (isOutage(error) && !isToldByServer) throw error; // it can succeed without the person
      this.errors.handleError(error); // the login has led to its page, where the person can mend it
    }
  }

  /**
   * Back must not return to the page that tied the device. The address that the app was opened with stays behind the
   * first page: a back there closes a dialog instead of leaving the app.
   */
  private open(page: string): Promise<boolean> {
    return this.nav.navigateRoot(page, { replaceUrl: this.router.navigated });
  }
}
