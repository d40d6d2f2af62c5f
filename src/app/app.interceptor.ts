import { HttpErrorResponse, HttpEventType, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { catchError, from, switchMap, tap, timeout } from 'rxjs';

import { shownAddress } from './domain/server-address';
import { ApiError } from './services/api-error';
import { serverText } from './services/api.service';
import { CurrentUser } from './services/current-user';
import { HelperService } from './services/helper.service';
import { Texts } from './services/texts';
import { UserService } from './services/user.service';

const TIME_OUT = 120_000;

/** Refusals that a new login with the same name and password can't mend. */
const BAD_CREDENTIALS = [
  'auth_token no válido',
  'La contraseña no es válida',
  'Contraseña incorrecta',
  'El nombre de usuario indicado no está registrado',
];

/** Gives every request a time-out, renews an expired login once and says when the server is out of reach. */
export const apiErrorInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.url.startsWith('./')) return next(request); // the app's own files
  const failures = inject(RequestFailures);
  const send = (sent: HttpRequest<unknown>) =>
    next(sent).pipe(
      timeout(TIME_OUT),
      tap((event) => event.type === HttpEventType.Response && failures.isOver()),
    );
  return send(request).pipe(
    catchError((failure: unknown) => {
      if (failure instanceof HttpErrorResponse && failure.status === 401) {
        return from(failures.withNewLogin(request, failure)).pipe(switchMap(send));
      }
      if (failure instanceof HttpErrorResponse) failures.report(request, failure);
      throw failure;
    }),
  );
};

@Injectable({ providedIn: 'root' })
class RequestFailures {
  private readonly currentUser = inject(CurrentUser);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly texts = inject(Texts);
  private readonly users = inject(UserService);

  /** The request as it can be sent again after a new login; fails with the server's text when none helps. */
  async withNewLogin(
    request: HttpRequest<unknown>,
    failure: HttpErrorResponse,
  ): Promise<HttpRequest<unknown>> {
    const text = serverText(failure.error) ?? '';
    const refused = new ApiError(text || shownAddress(failure.message), 401, failure.error);
    if (!this.currentUser.isEnabled() || request.url.includes('/api/AppDevice/')) throw refused;

    const { auth } = this.currentUser.user();
    const sentToken = new URL(request.url).searchParams.get('token');
    // Sent before the login was renewed: that says nothing about the new one.
    if (sentToken !== null && auth.token && sentToken !== String(auth.token)) return this.repeated(request);
    this.currentUser.update({ auth: { ...auth, auth: false } });
    if (this.belongsToLogin(request, sentToken)) throw refused;
    if (!auth.token || BAD_CREDENTIALS.some((start) => text.startsWith(start))) {
      void this.nav.navigateRoot('/login');
      throw refused;
    }
    if (!(await this.users.renewLogin())) throw refused;
    return this.repeated(request);
  }

  private repeated(request: HttpRequest<unknown>): HttpRequest<unknown> {
    return request.clone({ setParams: { token: String(this.currentUser.user().auth.token ?? '') } });
  }

  /** Tells of failures that concern the person, whatever the page makes of them. */
  report(request: HttpRequest<unknown>, { status, error }: HttpErrorResponse): void {
    if (status === 0) {
      const details = `${this.texts.get('E:NO_CONNECTION_HELP')}\n\nURL: ${shownAddress(request.url)}`;
      void this.helper.displayToast('E:NO_CONNECTION', { details, topic: 'connection' });
    } else {
      this.isOver(); // a refusal is an answer too
    }
    const reply = (error as { text?: unknown } | null)?.text;
    if (status === 200 && typeof reply === 'string' && reply.includes('Allowed memory size')) {
      void this.helper.displayToast('E:OUT_OF_MEMORY_ERROR', { color: 'warning', closable: true });
    }
  }

  /** The server answers again. */
  isOver(): void {
    void this.helper.closeMessages('connection');
  }

  /** A refused login must not start another one. */
  private belongsToLogin({ url }: HttpRequest<unknown>, token: string | null): boolean {
    const { freshToken } = this.users;
    // Requests to addresses of their own carry no token.
    const isOwn = token === null || token === String(freshToken);
    return url.includes('/api/Auth/login/') || (!!freshToken && isOwn);
  }
}
