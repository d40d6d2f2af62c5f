import { ErrorHandler, inject, Injectable, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom, fromEvent, race, Subject, timer } from 'rxjs';

import { SETTING } from '../../models/settings';
import { CurrentUser } from '../centre/current-user';
import { Overlays } from '../screen/overlays';
import { ApiError, isOutage } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { InitAppService } from './init-app.service';

/** Milliseconds after which a device without a connection tries again. */
const AGAIN_AFTER = 5000;
/** Milliseconds for which a server is waited for that isn't needed. */
const PATIENCE = 5000;

/** Where the app begins without the server. */
type Way = '/menu' | '/tasks-today' | '/token-config';

/** The way to the first page, however long the back office takes to answer. */
@Injectable({ providedIn: 'root' })
export class StartUp {
  private readonly api = inject(ApiService);
  private readonly currentUser = inject(CurrentUser);
  private readonly errors = inject(ErrorHandler);
  private readonly init = inject(InitAppService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  /** What the person sees: that the app starts, or that it lacks a connection. Nothing once the first page is there. */
  readonly stage = signal<'starting' | 'unconnected' | undefined>('starting');
  /** The server's own words for why it can't work. */
  readonly reason = signal('');

  private readonly called = new Subject<void>();
  /** What somebody wants instead of what is under way. */
  private wanted?: 'another try' | Way;

  async run(): Promise<void> {
    const online = fromEvent(window, 'online').subscribe(() => this.call('another try'));
    while (!(await this.openFirstPage())) {
      if (!this.wanted && this.holdsTasks()) this.wanted = '/tasks-today';
      if (!this.wanted) {
        this.stage.set('unconnected');
        await firstValueFrom(race(this.called, timer(AGAIN_AFTER)));
      }
      if (this.wanted && this.wanted !== 'another try') {
        await this.nav.navigateRoot(this.wanted);
        break;
      }
      this.wanted = undefined;
    }
    online.unsubscribe();
    this.stage.set(undefined);
    void this.init.catchUp();
  }

  stopWaiting(): void {
    this.api.giveUp();
  }

  tryAgain(): void {
    this.stage.set('starting');
    this.call('another try');
  }

  /** Audit tasks were taken along by who is still logged in: that is what the app was opened for. */
  private holdsTasks(): boolean {
    return !!this.settings.value(SETTING.OFFLINE_DATA_KEY) && this.currentUser.holds('TOV_AUDIT_TAREAS_HOY');
  }

  /** Somebody was logged in and would be again: what was taken along can be worked on without the server. */
  mayGoOn(): boolean {
    return this.currentUser.isAuthenticated() && !!this.currentUser.user().password;
  }

  goOn(): void {
    this.call('/menu');
  }

  /** For a back office that has moved: the device's configuration holds its address. */
  async setUp(): Promise<void> {
    const name = this.currentUser.user().nombre;
    const question = { message: ['SETUP_LOGS_OUT', { name }], yes: 'DEVICE_CONFIG' } as const;
    if (!this.mayGoOn() || (await this.overlays.confirm(question))) this.call('/token-config');
  }

  private call(wanted: 'another try' | Way): void {
    this.wanted = wanted;
    this.api.giveUp();
    this.called.next();
  }

  /** False when the back office can't be reached. */
  private async openFirstPage(): Promise<boolean> {
    const patience = setTimeout(() => this.holdsTasks() && this.api.giveUp(), PATIENCE);
    try {
      await this.init.initApp();
    } catch (error) {
      if (isOutage(error)) {
        const isTold = error instanceof ApiError && error.answered && (error.status ?? 0) >= 500;
        this.reason.set(isTold ? error.message : '');
        return false;
      }
      this.errors.handleError(error);
      await this.nav.navigateRoot(this.currentUser.isAuthenticated() ? '/menu' : '/token-config');
    } finally {
      clearTimeout(patience);
    }
    return true;
  }
}
