import { HttpErrorResponse, HttpEventType, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { catchError, from, NEVER, switchMap, tap, timeout } from 'rxjs';

import { WINDOW_TURN } from './platform/window-turn';
import { CurrentUser } from './services/centre/current-user';
import { UserService } from './services/centre/user.service';
import { toApiError } from './services/server/api-error';
import { Connection } from './services/server/connection';
import { Texts } from './services/texts';

const TIME_OUT = 120_000;

/** Refusals that a new login with the same name and password can't mend. */
const BAD_CREDENTIALS = [
  'auth_token no válido',
  'La contraseña no es válida',
  'Contraseña incorrecta',
  'El nombre de usuario indicado no está registrado',
];

/** Gives every request a time-out, renews an expired login once and notes whether the server can be reached. */
export const apiErrorInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.url.startsWith('./')) return next(request); // the app's own files
  if (inject(WINDOW_TURN).isOver) return NEVER;
  const connection = inject(Connection);
  const logins = inject(ExpiredLogins);
  const send = (sent: HttpRequest<unknown>) =>
    next(sent).pipe(
      timeout(TIME_OUT),
      tap({
        next: ({ type }) => type === HttpEventType.Response && connection.noteAnswer(),
        error: (failure: unknown) => {
          if (!(failure instanceof HttpErrorResponse)) return;
          if (failure.status)
            connection.noteAnswer(); // a refusal is an answer too
          else void connection.noteSilence();
        },
      }),
    );
  return send(request).pipe(
    catchError((failure: unknown) => {
      if (!(failure instanceof HttpErrorResponse && failure.status === 401)) throw failure;
      return from(logins.withNewLogin(request, failure)).pipe(switchMap(send));
    }),
  );
};

@Injectable({ providedIn: 'root' })
class ExpiredLogins {
  private readonly currentUser = inject(CurrentUser);
  private readonly nav = inject(NavController);
  private readonly texts = inject(Texts);
  private readonly users = inject(UserService);

  /** The request as it can be sent again after a new login; fails with the server's text when none helps. */
  async withNewLogin(
    request: HttpRequest<unknown>,
    failure: HttpErrorResponse,
  ): Promise<HttpRequest<unknown>> {
    const refused = toApiError(failure, this.texts);
    if (!this.currentUser.isEnabled() || request.url.includes('/api/AppDevice/')) throw refused;

    const { auth } = this.currentUser.user();
    const sentToken = new URL(request.url).searchParams.get('token');
    // Sent before the login was renewed: that says nothing about the new one.
    if (sentToken !== null && auth.token && sentToken !== String(auth.token)) return this.repeated(request);
    this.currentUser.update({ auth: { ...auth, auth: false } });
    if (this.belongsToLogin(request, sentToken)) throw refused;
    if (!auth.token || BAD_CREDENTIALS.some((start) => refused.message.startsWith(start))) {
      void this.nav.navigateRoot('/login');
      throw refused;
    }
    if (!(await this.users.renewLogin())) throw refused;
    return this.repeated(request);
  }

  private repeated(request: HttpRequest<unknown>): HttpRequest<unknown> {
    return request.clone({ setParams: { token: String(this.currentUser.user().auth.token ?? '') } });
  }

  /** A refused login must not start another one. */
  private belongsToLogin({ url }: HttpRequest<unknown>, token: string | null): boolean {
    const { freshToken } = this.users;
    // Requests to addresses of their own carry no token.
    const isOwn = token === null || token === String(freshToken);
    return url.includes('/api/Auth/login/') || (!!freshToken && isOwn);
  }
}
