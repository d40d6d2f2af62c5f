/*
 * Answers HTTP requests in tests from a small set of made-up data, in place of the real network.
 * It takes the place of Angular's HttpBackend, so the app's own HttpClient code still runs before
 * a request arrives here. Each request is noted by its path, then either fails as `trouble` or
 * `isDown` demands or gets the body that `reply` picks for it. Tests steer it through these public
 * fields and can change `devices` while they run.
 */
import { HttpBackend, HttpErrorResponse, HttpRequest, HttpResponse } from '@angular/common/http';
import { Provider } from '@angular/core';
import { Observable } from 'rxjs';

/** Why a request fails: 0 for no answer at all. */
export interface Trouble {
  /**
   * Compared as a prefix of the path after "/api/", so 'Auth' also hits 'Auth/login/'.
   */
  path: string;
  status: number;
  error?: string;
}

const RESTAURANTS = [
  { codigo: '1', empresa: '1', nombre: 'Obrador', almacen_defecto_zantivo: '1' },
  { codigo: '2', empresa: '1', nombre: 'Puerto', almacen_defecto_zantivo: '4' },
];
const CHAMBER = { empresa: '1', restaurante: '1', almacen: '3', nombre: 'Cámara' };
const PEOPLE = {
  demo: { codigo: '1', restaurante: '1', tipo_usuario: 'jefe' },
  lucia: { codigo: '2', restaurante: '2', tipo_usuario: 'sala' },
};
const DEVICES = {
  DEMO: { restaurante: '1', almacen_configurado: JSON.stringify(CHAMBER) },
  PUERTO: { restaurante: '2', almacen_configurado: '-' },
};

/**
 * What a start and a login ask of the back office: lucia works in restaurant 2, demo in both, and there is a tablet in each
 * (DEMO, PUERTO). A token is the name of its person. `trouble` befalls the next request for its path.
 */
export class FakeOffice {
  readonly requests: string[] = [];
  /**
   * Forgotten once it has struck, so a repeated request succeeds unless a test sets it again.
   */
  trouble?: Trouble;
  isDown = false;
  /**
   * A copy for each office, so a change made by one test doesn't reach the shared constant and the
   * next test.
   */
  readonly devices = structuredClone(DEVICES);

  readonly providers: Provider[] = [
    { provide: HttpBackend, useValue: { handle: (request) => this.handle(request) } satisfies HttpBackend },
  ];

  private handle(request: HttpRequest<unknown>): Observable<HttpResponse<unknown>> {
    // The body runs on subscription, so a request that nobody subscribes to is neither noted nor
    // answered, and a repeated subscription counts as a new request.
    return new Observable((answer) => {
      const { pathname, searchParams } = new URL(request.urlWithParams);
      // Drops everything up to the first "/api/", so the rest of the code doesn't depend on the
      // address of the server.
      const path = pathname.replace(/^.*?\/api\//, '');
      this.requests.push(path);
      // While the office is down, the trouble takes the path of the request itself, so every
      // request is hit and fails with status 0.
      const trouble = this.isDown ? { path, status: 0 } : this.trouble;
      const isHit = !!trouble && path.startsWith(trouble.path);
      if (isHit) this.trouble = undefined;
      // Answers later, as a network does, and never during the subscription. With faked timers the
      // clock has to be moved before an answer comes. Whether the request fails was settled above,
      // when it was sent.
      setTimeout(() => {
        if (isHit) {
          const error = trouble.error === undefined ? undefined : { error: trouble.error };
          answer.error(new HttpErrorResponse({ status: trouble.status, error, url: request.url }));
          return;
        }
        answer.next(new HttpResponse({ status: 200, body: this.reply(path, searchParams, request.body) }));
        answer.complete();
      });
    });
  }

  private reply(path: string, query: URLSearchParams, body: unknown): unknown {
    // For 'ElementoGestion/Almacen/1/2/3' the name is 'Almacen' and the codes are '1', '2' and
    // '3'. The first segment is dropped.
    const [, name = '', ...codes] = path.split('/');
    const device = this.devices[query.get('auth_token') as keyof typeof DEVICES];
    if (path === 'AppDevice/all')
      return device
        ? [
            {
              token_config: query.get('auth_token'),
              api_key: 'k',
              empresa: '1',
              restaurante: device.restaurante,
            },
          ]
        : [];
    // Turns the fields of the device into rows, such as { clave: 'restaurante', valor: '2' } for
    // PUERTO.
    if (path === 'AppDevice/Config/all')
      return Object.entries({ ...device, cod_empresa: '1', cod_restaurante: device.restaurante }).map(
        ([clave, valor]) => ({ clave, valor }),
      );
    if (path === 'Auth/login/') return { token: query.get('user'), read: true, create: true };
    if (path === 'ElementoGestion/Usuario/login') {
      const { nombre } = body as { nombre: keyof typeof PEOPLE };
      return { ...PEOPLE[nombre], nombre, empresa: '1' };
    }
    if (path.endsWith('ZantivoPermission/all'))
      return [{ idOpcionMenu: query.get('idTipoUsuario'), url: '' }];
    if (path.endsWith('Restaurante/user/1/1/1'))
      return RESTAURANTS.map(({ codigo }) => ({ idRestauranteAsociado: codigo }));
    // Must stand before the lookup by name below: there 'all' would be taken for a code and no
    // restaurant would be found.
    if (path === 'ElementoGestion/Restaurante/all') return RESTAURANTS;
    if (name === 'Restaurante') return RESTAURANTS.find(({ codigo }) => codigo === codes[0]);
    if (name === 'Almacen')
      return { restaurante: codes[1], almacen: codes[2], nombre: `Almacén ${codes[2]}` };
    if (path.endsWith('get-app-params')) {
      // The entities arrive as JSON text inside the body. The scales asked for are sent back as
      // they came, and an empty entry gives an empty list.
      const wanted = JSON.parse((body as { entidades: string }).entidades) as Record<string, object | ''>;
      return { Config: [], TOV_Perifericos_Balanza: [wanted['TOV_Perifericos_Balanza']].filter(Boolean) };
    }
    // Any other path gets an empty list rather than a failure, so a request without an answer here
    // doesn't stop a test by itself.
    return [];
  }
}
