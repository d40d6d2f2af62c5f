import { HttpClient, HttpContext, HttpEventType, HttpHeaders, HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { filter, firstValueFrom, map, Observable, raceWith, Subject, tap } from 'rxjs';

import { fromJson } from '../../domain/json';
import { listOf } from '../../domain/list';
import { shownAddress, withoutSecrets, withScheme } from '../../domain/server/server-address';
import { Endpoint } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { Usuario } from '../../models/usuario';
import { WINDOW_TURN } from '../../platform/window-turn';
import { Duty } from '../centre/duty';
import { ZebraPrintService } from '../equipment/zebra-print.service';
import { LogService } from '../log.service';
import { Overlays } from '../screen/overlays';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { ApiError, serverText, toApiError } from './api-error';
import { Sender, SENDER } from './sender';

export type QueryParams = Record<string, string | number | boolean>;
type Body = string | object;

/**
 * The one client of the back-office server. It knows addresses, who asks, errors and the label jobs in
 * replies; the paths belong to the clients of the entity families. Every failure is an {@link ApiError}.
 */
@Injectable({ providedIn: 'root' })
export class ApiService {
  private readonly http = inject(HttpClient);
  private readonly settings = inject(SettingsService);
  private readonly duty = inject(Duty);
  private readonly log = inject(LogService);
  private readonly overlays = inject(Overlays);
  private readonly texts = inject(Texts);
  private readonly window = inject(WINDOW_TURN);
  private readonly zebraPrint = inject(ZebraPrintService);
  private tellingLabels?: Promise<void>;

  private readonly givenUp = new Subject<void>();
  private readonly noReply = this.givenUp.pipe(
    map((): never => {
      throw new ApiError(this.texts.get('E:NO_ANSWER_IN_TIME'), 0, undefined, '');
    }),
  );

  /** Nobody waits any longer for the requests under way: they end like those of a lost connection. */
  giveUp(): void {
    this.givenUp.next();
  }

  /** Who sends, when that isn't who works here now. */
  private readonly other?: Sender;

  private get sender(): Sender {
    return this.other ?? this.inForce;
  }

  private get inForce(): Sender {
    const { server, device, user } = this.duty.inForce();
    return { ...server, device, token: (!user.disabled && user.auth.token) || undefined };
  }

  /** The same client for another server, or for who isn't in force yet: their requests change nothing here. */
  as(other: Partial<Sender>): ApiService {
    return Object.create(this, { other: { value: { ...this.inForce, ...other } } }) as ApiService;
  }

  async get<T>(path: string, params: QueryParams = {}): Promise<T> {
    const url = this.getURL(path);
    const query = this.getParamsUsuarioImpersonado(params) as QueryParams;
    this.log.logInfo(
      `\n\tNetwork GET: ${shownAddress(url)}\n\tParams: ${JSON.stringify(withoutSecrets(query))}`,
    );
    return this.reply(
      this.http.get<T>(url, { params: query, headers: this.headers(), context: this.context() }),
    );
  }

  post<T>(path: string, body: Body, headers = this.jsonHeaders()): Promise<T> {
    return this.write<T>('POST', path, body, headers);
  }

  put<T>(path: string, body: Body, headers = this.jsonHeaders()): Promise<T> {
    return this.write<T>('PUT', path, body, headers);
  }

  /** Asks for labels and nothing else: without room for them on the device it has failed, and can be asked again. */
  async print(path: string, body: object): Promise<void> {
    await this.zebraPrint.enqueueFromResponse(await this.request('POST', path, body));
  }

  async delete<T>(path: string, data: Body = {}): Promise<T> {
    this.log.logInfo(`\n\tNetwork DELETE: ${path}`);
    const body = this.getParamsUsuarioImpersonado(data);
    return this.reply(
      this.http.delete<T>(this.getURL(path), {
        body,
        headers: this.jsonHeaders(),
        context: this.context(),
      }),
    );
  }

  /** For the very end of the app, which waits for nothing: the browser sends it all the same. */
  sendAtEnd(method: 'POST' | 'PUT', path: string, data: object): void {
    if (this.window.isLost) return;
    const headers = this.jsonHeaders();
    const body = JSON.stringify(this.getParamsUsuarioImpersonado(data));
    void fetch(this.getURL(path), {
      method,
      keepalive: true,
      headers: headers.keys().map((name): [string, string] => [name, headers.get(name) ?? '']),
      body,
    }).catch(() => undefined);
  }

  /**
   * Sends files, each under its own name. The time for it runs out only when nothing moves any more; `onProgress` hears
   * how much has gone, of 1.
   */
  async xhr<T>(
    path: string,
    files: readonly File[],
    params: QueryParams = {},
    onProgress?: (share: number) => void,
  ): Promise<T> {
    const form = new FormData();
    for (const file of files) form.append(file.name, file, file.name);
    const url = this.getURL(path);
    const names = files.map(({ name }) => name).join(', ');
    this.log.logInfo(`\n\tNetwork XHR: ${shownAddress(url)}\n\tFiles: ${names}`);
    const events = this.http.post<T>(url, form, { params, reportProgress: true, observe: 'events' });
    const response = events.pipe(
      tap((event) => {
        if (event.type === HttpEventType.UploadProgress)
          onProgress?.(event.loaded / (event.total ?? Infinity));
      }),
      filter((event) => event instanceof HttpResponse),
    );
    const { body, status } = await this.reply(response);
    const refusal = serverText(body);
    if (refusal) throw new ApiError(refusal, status, body);
    return body as T;
  }

  /** The full address of a path, with who asks and a time stamp that makes it unique. */
  getURL(path: string): string {
    const { address, apiKey, token } = this.sender;
    const stamp = `&t=${Date.now()}`;
    const key = apiKey && `api_key=${queryValue(apiKey)}`;
    const override = this.getEndpointsPersonalizados(path).find(({ endpoint }) => path.startsWith(endpoint));
    if (override) {
      return `${withScheme(override.url)}${path}?${key}&original=${queryValue(address)}${stamp}`;
    }
    return `${withScheme(address)}${path}?${token ? `token=${queryValue(token)}` : key}${stamp}`;
  }

  /** While the user acts for another one, requests say so: in the query or in the body. */
  getParamsUsuarioImpersonado(data: Body): Body {
    const taskUser =
      this.settings.value(SETTING.MOSTRAR_SELECTOR_USUARIO_TAREAS_HOY) &&
      this.settings.value(SETTING.TASKS_USER);
    const orderUser = this.settings.value(SETTING.ORDER_USER);
    const users = {
      ...(taskUser && { user_task_today: userKey(taskUser) }),
      ...(orderUser && { user_pedido: userKey(orderUser) }),
    };
    if (!Object.keys(users).length) return data;
    if (typeof data === 'string') {
      const object = fromJson(data);
      return isRecord(object) ? JSON.stringify({ ...object, ...users }) : data;
    }
    return isRecord(data) ? { ...data, ...users } : data;
  }

  /** Addresses that the back office sets for some paths. */
  private getEndpointsPersonalizados(path: string): Endpoint[] {
    const text = this.sender.device.endpoints;
    if (!text) return [];
    try {
      return listOf<Endpoint | null>(JSON.parse(text)).filter(
        (override): override is Endpoint => !!override?.url && typeof override.endpoint === 'string',
      );
    } catch (error) {
      // The device's own paths are the way to repair such a text, so they stay open.
      if (path.startsWith('api/AppDevice/')) return [];
      throw new ApiError(
        `Las direcciones propias del dispositivo no son válidas: ${(error as Error).message}`,
      );
    }
  }

  private headers(): HttpHeaders {
    const token = this.sender.device.token_config;
    return new HttpHeaders({ Accept: 'application/json', ...(token && { 'Device-Token': token }) });
  }

  private context(): HttpContext {
    return new HttpContext().set(SENDER, this.other);
  }

  private jsonHeaders(): HttpHeaders {
    return this.headers().set('Content-Type', 'application/json');
  }

  private async write<T>(method: 'POST' | 'PUT', path: string, data: Body, headers: HttpHeaders): Promise<T> {
    const reply = await this.request<T>(method, path, data, headers);
    // The labels are safe on the device before anyone hears that the request succeeded.
    await this.zebraPrint.enqueueFromResponse(reply).catch((error: unknown) => this.tellLabelsLost(error));
    return reply;
  }

  private request<T>(
    method: 'POST' | 'PUT',
    path: string,
    data: Body,
    headers = this.jsonHeaders(),
  ): Promise<T> {
    const url = this.getURL(path);
    const body = this.getParamsUsuarioImpersonado(data);
    const shown = withoutSecrets(body);
    const line = typeof shown === 'string' ? shown : JSON.stringify(shown);
    this.log.logInfo(`\n\tNetwork ${method}: ${shownAddress(url)}\n\tBody: ${line}`);
    return this.reply(this.http.request<T>(method, url, { body, headers, context: this.context() }));
  }

  /** The server has done what it was asked, so the request succeeds all the same. Many labels are told of once. */
  private tellLabelsLost(error: unknown): void {
    this.tellingLabels ??= this.overlays
      .tell(['E:LABELS_NOT_KEPT', { error: this.texts.say(error as Error) }])
      .finally(() => (this.tellingLabels = undefined));
  }

  private async reply<T>(request: Observable<T>): Promise<T> {
    try {
      return await firstValueFrom(request.pipe(raceWith(this.noReply)));
    } catch (failure) {
      throw toApiError(failure, this.texts);
    }
  }
}

const userKey = ({ empresa, restaurante, codigo }: Usuario) => `${empresa}_${restaurante}_${codigo}`;

/** Escapes only what would end or change the value; ordinary values stay as they are. */
const queryValue = (value: unknown) => String(value).replace(/[%&#+\s]/g, encodeURIComponent);

/** A plain object: no list and no form. */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === '[object Object]';
