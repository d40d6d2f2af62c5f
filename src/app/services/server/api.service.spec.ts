/*
 * Checks what the client puts into addresses, headers, bodies and the log, and how it turns
 * replies into results or failures. HTTP, the print queue, the messages on screen and the texts
 * are fakes that record calls or give fixed answers. A test sets the settings or user it needs,
 * calls the client, takes the open request from the HTTP controller and, where the outcome
 * matters, flushes a reply before it awaits the promise. Awaiting a sent request first would hang,
 * since nothing else answers it.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING, Settings } from '../../models/settings';
import { PrintQueueStore } from '../../platform/equipment/print-queue-store';
import { RawPrinter } from '../../platform/equipment/raw-printer';
import { ShellLog } from '../../platform/shell-log';
import { FakeDevice } from '../../testing/fakes';
import { CurrentUser } from '../centre/current-user';
import { Overlays } from '../screen/overlays';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { ApiService } from './api.service';

const ANA = { empresa: '1', restaurante: '3', codigo: '15' };

describe('ApiService', () => {
  let api: ApiService;
  let http: HttpTestingController;
  const log = { write: vi.fn() };
  const queue = { addMany: vi.fn() };
  const overlays = { tell: vi.fn<(message: string) => Promise<void>>() };

  const configure = (settings: Settings) => TestBed.inject(SettingsService).setValues(settings);
  // Takes the one request still open and fails if there is none or more than one. It can follow an
  // unawaited call directly, because the client sends before its first await gives way.
  const request = () => http.expectOne(() => true);

  beforeEach(async () => {
    // The fake texts return the key itself, so a message such as "E:SERVER_FAILED" in a test is
    // the key that was looked up.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        new FakeDevice().providers,
        { provide: ShellLog, useValue: log },
        { provide: PrintQueueStore, useValue: queue },
        { provide: RawPrinter, useValue: {} },
        { provide: Overlays, useValue: overlays },
        {
          provide: Texts,
          useValue: { get: (key: string) => key, say: ({ message }: Error) => message },
        },
      ],
    });
    // The mocks above are shared by the whole suite, so calls and return values of the last test
    // must go. This comes before the clock is fixed, because a reset would undo that as well.
    vi.resetAllMocks();
    vi.spyOn(Date, 'now').mockReturnValue(7);
    api = TestBed.inject(ApiService);
    http = TestBed.inject(HttpTestingController);
    await configure({ [SETTING.API_SERVER_URL]: 'cocina/Marbelo', [SETTING.API_KEY]: 'clave' });
  });

  it('says who asks: the user while enabled, else the device', () => {
    expect(api.getURL('api/x')).toBe('http://cocina/Marbelo/api/x?api_key=clave&t=7');
    TestBed.inject(CurrentUser).update({ auth: { token: 'a+b' } });
    // A bare "+" in a query is commonly read as a space, so the token "a+b" has to travel as
    // "a%2Bb".
    expect(api.getURL('api/x')).toBe('http://cocina/Marbelo/api/x?token=a%2Bb&t=7');
    TestBed.inject(CurrentUser).disableUser();
    expect(api.getURL('api/x')).toBe('http://cocina/Marbelo/api/x?api_key=clave&t=7');
  });

  it('tells another server neither who is logged in nor which device this is', async () => {
    await configure({ [SETTING.DEVICE_CONFIG]: { token_config: 'DEMO', endpoints: '[' } });
    TestBed.inject(CurrentUser).update({ auth: { token: 'secreto' } });
    const device = { token_config: 'OTRO' };
    // The token is named although it is undefined: `as` spreads these values over the sender in
    // force, so leaving it out would pass on "secreto".
    const other = api.as({ address: 'http://otro', apiKey: '', device, token: undefined });
    void other.get('api/AppDevice/all');
    const asked = request().request;
    expect([asked.url, asked.headers.get('Device-Token')]).toEqual([
      'http://otro/api/AppDevice/all?&t=7',
      'OTRO',
    ]);
    expect(api.getURL('api/AppDevice/all')).toContain('cocina/Marbelo/api/AppDevice/all?token=secreto');
  });

  it('sends some paths to addresses of their own, never with the user’s token', async () => {
    const endpoints = JSON.stringify([{ endpoint: 'api/plugins/', url: 'https://otro/' }]);
    await configure({ [SETTING.DEVICE_CONFIG]: { endpoints } });
    TestBed.inject(CurrentUser).update({ auth: { token: 'secreto' } });
    // The path starts with "api/plugins/", so the override's address replaces the usual one, which
    // goes along as `original`. Its slash stays, as only characters that would end or change the
    // value are escaped.
    expect(api.getURL('api/plugins/x')).toBe(
      'https://otro/api/plugins/x?api_key=clave&original=cocina/Marbelo&t=7',
    );
  });

  it('keeps the way open to repair addresses that can’t be read', async () => {
    // "[{" can't be parsed, which fails every path except those under "api/AppDevice/".
    await configure({ [SETTING.DEVICE_CONFIG]: { endpoints: '[{' } });
    await expect(api.get('api/x')).rejects.toThrow('no son válidas');
    expect(api.getURL('api/AppDevice/all')).toContain('cocina/Marbelo/api/AppDevice/all');
  });

  it('acts for the chosen user in query and body, without touching what it was given', async () => {
    // Both users are chosen, but the task user counts only once its selector is switched on below.
    // Until then the body gains `user_pedido` alone, made of company, restaurant and code:
    // "1_3_15".
    await configure({ [SETTING.ORDER_USER]: ANA, [SETTING.TASKS_USER]: ANA });
    const body = { a: 1 };
    void api.post('api/x', body);
    expect(request().request.body).toEqual({ a: 1, user_pedido: '1_3_15' });
    expect(body).toEqual({ a: 1 });

    await configure({ [SETTING.MOSTRAR_SELECTOR_USUARIO_TAREAS_HOY]: true });
    // A body given as JSON text is parsed, extended and sent as text again.
    void api.put('api/y', '{"a":1}');
    expect(http.expectOne(({ url }) => url.includes('/y')).request.body).toBe(
      '{"a":1,"user_task_today":"1_3_15","user_pedido":"1_3_15"}',
    );
  });

  // With a text from the server there are no details. The empty reply has none, so status 500
  // picks the sentence, and the details hold just the address line, its key blanked.
  it.each([
    [{ error: { message: 'Sin stock' } }, 'Sin stock'],
    [{ error: 'Pedido bloqueado' }, 'Pedido bloqueado'],
    [{}, 'E:SERVER_FAILED', 'Http failure response for http://cocina/Marbelo/api/x?api_key=&t=7: 500 Fallo'],
  ])('fails with the text to show: %o', async (reply, message, details = undefined) => {
    const failing = api.get('api/x');
    request().flush(reply, { status: 500, statusText: 'Fallo' });
    await expect(failing).rejects.toMatchObject({ message, status: 500, body: reply, details });
  });

  it('writes no secret to the log', async () => {
    await configure({ [SETTING.API_KEY]: 's3cret' });
    void api.post('api/x', { nombre: 'ana', password: 's3cret' });
    void api.get('api/y', { user: 'ana', password: 's3cret' });
    expect(log.write).toHaveBeenCalledTimes(2);
    // Proves that the bodies and parameters were logged at all; without it, an empty log would
    // pass the next check.
    expect(JSON.stringify(log.write.mock.calls)).toContain('ana');
    expect(JSON.stringify(log.write.mock.calls)).not.toContain('s3cret');
  });

  it('sends files under their names, and hears a refusal in a reply that says all went well', async () => {
    await configure({ [SETTING.ORDER_USER]: ANA });
    const photos = ['a.jpg', 'b.jpg'].map((name) => new File([name], name));
    const sending = api.xhr('api/x', photos, { field: 'foto' });
    const upload = request();
    // An order user is set, yet the query gains only `field`: uploads send their parameters as
    // given.
    expect(upload.request.urlWithParams).toBe('http://cocina/Marbelo/api/x?api_key=clave&t=7&field=foto');
    expect([...(upload.request.body as FormData)]).toEqual(photos.map((photo) => [photo.name, photo]));
    upload.flush({ error: 'Sin espacio' });
    await expect(sending).rejects.toMatchObject({ message: 'Sin espacio', status: 200 });
  });

  it('succeeds only once the labels of the reply are stored', async () => {
    const label = { data: '^XA^XZ', ip: ' 10.0.0.9 ', nombre: 'Croquetas' };
    const posting = api.post('api/x', {});
    // Replies may be lists; an entry whose labels are null adds nothing to the queue.
    request().flush([{ impresiones_ip: [label] }, { impresiones_ip: null }]);
    await posting;
    expect(queue.addMany).toHaveBeenCalledWith([
      expect.objectContaining({ data: '^XA^XZ', ip: '10.0.0.9', encoding: 'cp1252', intentos: 0 }),
    ]);
  });

  it('succeeds although its labels can’t be kept, and tells that once', async () => {
    // While this promise is pending the client holds on to it, so the second loss finds a message
    // already showing and adds none.
    overlays.tell.mockReturnValue(new Promise(() => undefined)); // still to be read
    const reply = { num_det: '2', impresiones_ip: [{ data: '^XA^XZ', ip: ' ' }] };
    for (let times = 0; times < 2; times++) {
      const posting = api.post('api/x', {});
      request().flush(reply);
      expect(await posting).toEqual(reply);
    }
    expect(overlays.tell).toHaveBeenCalledExactlyOnceWith([
      'E:LABELS_NOT_KEPT',
      { error: expect.stringContaining('sin datos o sin dirección de impresora') },
    ]);
  });

  it('has failed when it asks for labels alone and they can’t be kept', async () => {
    // Unlike `post`, `print` doesn't catch a failure to store labels, so it reaches the caller and
    // no message is shown.
    const printing = api.print('api/x', {});
    request().flush({ impresiones_ip: [{ data: '^XA^XZ', ip: ' ' }] });
    await expect(printing).rejects.toThrow('sin dirección de impresora');
    expect(overlays.tell).not.toHaveBeenCalled();
  });
});
