import { HttpErrorResponse, HttpEventType, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { catchError, from, NEVER, switchMap, tap, timeout } from 'rxjs';

import { WINDOW_TURN } from './platform/window-turn';
import { CurrentUser } from './services/centre/current-user';
import { Duty, OnDuty } from './services/centre/duty';
import { UserService } from './services/centre/user.service';
import { ApiError, toApiError } from './services/server/api-error';
import { Connection } from './services/server/connection';
import { SENDER } from './services/server/sender';
import { Texts } from './services/texts';

const TIME_OUT = 120_000;

const BAD_DEVICE_TOKEN = 'auth_token no válido';

/** Refusals that a new login with the same name and password can't mend. */
const BAD_CREDENTIALS = [
  BAD_DEVICE_TOKEN,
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
  const sender = request.context.get(SENDER);
  const { server, user } = inject(Duty).inForce();
  // An address that is only tried says nothing about the back office.
  const isElsewhere = !!sender && sender.address !== server.address;
  const send = (sent: HttpRequest<unknown>) =>
    next(sent).pipe(
      timeout(TIME_OUT),
      tap({
        next: ({ type }) => type === HttpEventType.Response && !isElsewhere && connection.noteAnswer(),
        error: (failure: unknown) => {
          if (isElsewhere || !(failure instanceof HttpErrorResponse)) return;
          if (failure.status)
            connection.noteAnswer(); // a refusal is an answer too
          else void connection.noteSilence();
        },
      }),
    );
  return send(request).pipe(
    catchError((failure: unknown) => {
      if (sender || !(failure instanceof HttpErrorResponse && failure.status === 401)) throw failure;
      return from(logins.withNewLogin(request, failure, { server, user })).pipe(switchMap(send));
    }),
  );
};

@Injectable({ providedIn: 'root' })
class ExpiredLogins {
  private readonly currentUser = inject(CurrentUser);
  private readonly duty = inject(Duty);
  private readonly nav = inject(NavController);
  private readonly texts = inject(Texts);
  private readonly users = inject(UserService);

  /** The request as it can be sent again after a new login of who `asked`; fails with the server's text when none helps. */
  async withNewLogin(
    request: HttpRequest<unknown>,
    failure: HttpErrorResponse,
    asked: Pick<OnDuty, 'server' | 'user'>,
  ): Promise<HttpRequest<unknown>> {
    const refused = toApiError(failure, this.texts);
    const isOfDevice =
      request.url.includes('/api/AppDevice/') && refused.message.startsWith(BAD_DEVICE_TOKEN);
    const { server, user } = this.duty.inForce();
    const isOver = user.nombre !== asked.user.nombre || server.address !== asked.server.address;
    if (user.disabled || isOfDevice || isOver) throw refused;

    const { auth } = user;
    const sentToken = new URL(request.url).searchParams.get('token');
    // Sent before the login was renewed: that says nothing about the new one.
    if (sentToken !== null && auth.token && sentToken !== String(auth.token)) return this.repeated(request);
    this.currentUser.update({ auth: { ...auth, auth: false } });
    if (!auth.token || BAD_CREDENTIALS.some((start) => refused.message.startsWith(start))) {
      void this.nav.navigateRoot('/login');
      throw refused;
    }
    const isIn = await this.users.renewLogin().catch((failure: Error) => {
      // Whatever kept them from logging in, what was asked for has been refused.
      const details = failure instanceof ApiError ? failure.details : undefined;
      throw new ApiError(failure.message, refused.status, refused.body, details);
    });
    if (!isIn) throw refused;
    return this.repeated(request);
  }

  private repeated(request: HttpRequest<unknown>): HttpRequest<unknown> {
    return request.clone({ setParams: { token: String(this.currentUser.user().auth.token ?? '') } });
  }
}
