/*
 * Drives logins from start to end against a faked back office, screen, navigation and device, and
 * checks what they leave behind. The replies are looked up by the end of the requested path, so a
 * test changes one entry and then logs in to see the effect. Results are read from the current
 * user, from the duty (company and restaurant of work) and from what the device has stored.
 * Several tests log in twice or let two logins overlap, because who is in force when the answers
 * come decides whether they count.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING } from '../../models/settings';
import { User } from '../../models/usuario';
import { FakeDevice } from '../../testing/fakes';
import { BalanzasService } from '../equipment/balanzas.service';
import { AtMenu } from '../screen/at-menu';
import { HelperService } from '../screen/helper.service';
import { Overlays } from '../screen/overlays';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { CurrentUser } from './current-user';
import { Duty } from './duty';
import { UserService } from './user.service';

/**
 * All three belong to company 1, and there is no 99: a user associated with that code gets no
 * restaurant for it.
 */
const RESTAURANTS = ['1', '2', '3'].map((codigo) => ({ codigo, empresa: '1', nombre: `Casa ${codigo}` }));

describe('UserService', () => {
  let device: FakeDevice;
  let duty: Duty;
  let users: UserService;
  let user: CurrentUser;
  let settings: SettingsService;
  /** What the back office answers, by the end of the path. */
  let replies: Record<string, unknown>;
  const nav = { navigateRoot: vi.fn() };
  // Requests in anybody's name end up in the same two mocks, since `as` hands back this very
  // object whatever token it gets.
  const api = { get: vi.fn(), post: vi.fn(), as: () => api };
  // Set anew for each test by the promise that `reached` returns; calling it is the moment at
  // which the person arrives at the menu.
  let reachMenu: () => void;
  const atMenu = { reached: vi.fn(), dialogsClosed: () => Promise.resolve() };

  // The first entry whose key ends the path wins. An Error as reply rejects, as a failed request
  // would, and a path without an entry resolves to undefined.
  const answer = (path: string): Promise<unknown> => {
    const reply = Object.entries(replies).find(([end]) => path.endsWith(end))?.[1];
    return reply instanceof Error ? Promise.reject(reply) : Promise.resolve(reply);
  };

  beforeEach(async () => {
    // Has to come before the implementations below, as it takes them away along with the recorded
    // calls.
    vi.resetAllMocks();
    api.get.mockImplementation(answer);
    atMenu.reached.mockReturnValue(new Promise<void>((resolve) => (reachMenu = resolve)));
    api.post.mockImplementation(answer);
    device = new FakeDevice();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: ApiService, useValue: api },
        { provide: AtMenu, useValue: atMenu },
        { provide: NavController, useValue: nav },
        { provide: HelperService, useValue: { displayToast: vi.fn() } },
        {
          provide: Overlays,
          useValue: { loading: (_: string, work: () => unknown) => work(), depth: () => 0 },
        },
        { provide: Texts, useValue: { get: (key: string) => key } },
        { provide: BalanzasService, useValue: { setSelectedScale: () => Promise.resolve() } },
      ],
    });
    // By default the user 9 of company 1 has restaurant 3 as home and is associated with 2 and 99.
    // The device stands in 2, so that is where a login leads.
    replies = {
      'Auth/login/': { token: 't', read: true, create: true },
      'Usuario/login': { codigo: '9', empresa: '1', restaurante: '3', tipo_usuario: '4' },
      'ZantivoPermission/all': [
        { idOpcionMenu: 'MERMAS', url: '' },
        { idOpcionMenu: 'PANEL', url: '/panel' },
      ],
      'user/1/3/9': [{ idRestauranteAsociado: '2' }, { idRestauranteAsociado: '99' }],
      'Restaurante/all': RESTAURANTS,
      almacen_principal: { valor: '7' },
      'Grupo/all': [],
      'get-app-params': { Config: [] },
    };
    duty = TestBed.inject(Duty);
    users = TestBed.inject(UserService);
    user = TestBed.inject(CurrentUser);
    settings = TestBed.inject(SettingsService);
    // Nobody is logged in yet, but `doLogin()` without arguments takes its credentials from here.
    user.update({ nombre: 'ana', password: 'clave' });
    // Without a server address and a company the login would stop at the wizard and return false
    // before asking anything.
    await settings.setValues({
      [SETTING.API_SERVER_URL]: 'http://cocina/Marbelo',
      [SETTING.COD_EMPRESA]: '1',
      [SETTING.DEVICE_CONFIG]: { empresa: '1', restaurante: '2' },
    });
  });

  it('logs in with permissions, shortcuts and the restaurants that exist', async () => {
    await expect(users.doLogin()).resolves.toBe(true);
    // Arrays have to agree in length too, so restaurant 99 must be gone and the permission without
    // a url must be no shortcut, though it stays a permission.
    expect(user.user()).toMatchObject({
      auth: { auth: true, token: 't', permissions: [{ idOpcionMenu: 'MERMAS' }, { idOpcionMenu: 'PANEL' }] },
      shortcuts: [{ idOpcionMenu: 'PANEL' }],
      restaurantes: [{ codigo: '2' }],
    });
    expect(device.entries.get('user')).toMatchObject({ nombre: 'ana', auth: { token: 't' } });
    expect(duty.restaurante_default).toBe('2');
  });

  // With no associated restaurants the list falls back to the home restaurant, 3, so the device's
  // 2 isn't among them. The second login has 2 in its list again and works there.
  it('works at home when the device stands in a restaurant that isn’t the user’s, unlike who comes next', async () => {
    const associated = replies['user/1/3/9'];
    replies['user/1/3/9'] = [];
    await users.doLogin();
    expect([duty.restaurante_default, duty.desc_restaurante]).toEqual(['3', 'Casa 3']);
    replies['user/1/3/9'] = associated;
    await users.doLogin();
    expect(duty.restaurante_default).toBe('2');
  });

  // The place is company, restaurant and name. A device in 1/2 gives Casa 2; one in 8/2 gives the
  // home restaurant 3, because the user's restaurant 2 is that of company 1.
  it.each([
    ['1', ['1', '2', 'Casa 2']],
    ['8', ['1', '3', 'Casa 3']],
  ])('takes no restaurant of company %s for one with the same code', async (empresa, place) => {
    // The foreign restaurant comes first, so a search by code alone would find Ajena before Casa
    // 2.
    replies['Restaurante/all'] = [{ codigo: '2', empresa: '8', nombre: 'Ajena' }, ...RESTAURANTS];
    await settings.setValue(SETTING.DEVICE_CONFIG, { empresa, restaurante: '2' });
    await users.doLogin();
    expect([duty.empresa_default, duty.restaurante_default, duty.desc_restaurante]).toEqual(place);
  });

  it('needs both grants', async () => {
    // The token comes all the same; it is the missing `create` that turns the answer into a
    // refusal, which leads to the login page and logs out.
    replies['Auth/login/'] = { token: 't', read: true, create: false };
    await expect(users.doLogin()).rejects.toThrow('USER_VALID_WITHOUT_ACCESS');
    expect(user.isAuthenticated()).toBe(false);
    expect(nav.navigateRoot).toHaveBeenCalledWith('/login');
  });

  it('forgets a stored password that the server refuses, and says whose it was', async () => {
    await user.save();
    // These exact words matter: they alone make the service name the stored user in the message
    // and leave the credentials unsaved after logging out. With another reason they would be saved
    // again.
    replies['Auth/login/'] = new ApiError('La contraseña no es válida', 401);
    await expect(users.doLogin()).rejects.toThrow('el usuario "ana" no es válida');
    expect(device.secrets.size).toBe(0);
  });

  const refused = new ApiError('El usuario está dado de baja', 403);
  it.each([
    ['succeeds', undefined],
    ['is refused', refused],
  ])('changes nothing by a login that %s once people have turned away from it', async (_, failure) => {
    await users.doLogin();
    const before = user.user();
    if (failure) replies['Usuario/login'] = failure;
    // `isWanted` is asked once the answers are there. After a success it stops the change, after a
    // refusal it stops the message, the logout and the way to the login page; both end in false.
    await expect(users.doLogin({ nombre: 'lucia', password: 'x' }, () => false)).resolves.toBe(false);
    expect(user.user()).toEqual(before);
  });

  it('leaves whoever has just logged in alone, though an earlier login ends in that moment', async () => {
    await users.doLogin();
    // Started first and not awaited, so that both logins are under way together. Both get the
    // token `t` here, so the late one can tell that it is outdated only by name and password.
    const late = users.logInLate();
    const typed = users.doLogin({ nombre: 'lucia', password: 'x' });
    await Promise.all([late, typed]);
    expect([user.user().nombre, (device.entries.get('user') as User).nombre]).toEqual(['lucia', 'lucia']);
  });

  // The person has been identified by then, so this is a reply of no use and not a refusal.
  it('lets nobody in without the restaurants, or they would work in one that isn’t theirs', async () => {
    replies['Restaurante/all'] = [];
    await expect(users.doLogin()).rejects.toThrow('E:REPLY_NOT_UNDERSTOOD');
    expect(user.isAuthenticated()).toBe(false);
  });

  it('moves nobody to another restaurant while they work', async () => {
    await users.doLogin();
    replies['user/1/3/9'] = []; // by now only their own is theirs
    const late = users.logInLate();
    // The late login asks for the menu only after its answers have come and name another place, 3
    // instead of 2. From there it waits, and the person still works in 2.
    await vi.waitFor(() => expect(atMenu.reached).toHaveBeenCalled());
    expect(duty.restaurante_default).toBe('2');
    // Now the login fetches everything once more and moves the person to 3.
    reachMenu();
    await late;
    expect(duty.restaurante_default).toBe('3');
  });

  // The second call comes while the first is still running and gets the same promise, hence a
  // single request to the login path.
  it('shares one new login between requests that expire together', async () => {
    const both = [users.renewLogin(), users.renewLogin()];
    await expect(Promise.all(both)).resolves.toEqual([true, true]);
    const logins = api.get.mock.calls.filter(([path]) => String(path).includes('Auth'));
    expect(logins).toHaveLength(1);
  });

  const gone = new ApiError('Sin conexión', 0, undefined, '');
  // A renewal passes on the failure as it came, so the message is that of the reply and not the
  // general one about the connection.
  it.each<[string, unknown, string]>([
    ['Auth/login/', gone, 'Sin conexión'],
    ['ZantivoPermission/all', gone, 'Sin conexión'],
    ['Auth/login/', null, 'E:REPLY_NOT_UNDERSTOOD'],
    ['Usuario/login', {}, 'E:REPLY_NOT_UNDERSTOOD'],
  ])(
    'leaves people at their work when %s has no answer of use while their login is renewed',
    async (path, reply, message) => {
      await users.doLogin();
      const before = user.user();
      // The token stays as it was, so the renewal is still wanted when it fails; otherwise it
      // would return false instead of rejecting.
      user.update({ auth: { ...before.auth, auth: false } }); // it has expired
      replies[path] = reply;
      await expect(users.renewLogin()).rejects.toThrow(message);
      expect(user.user()).toEqual(before);
      // The router hasn't navigated in this test, so a refusal would have led to the login page.
      // None of these four replies may count as one.
      expect(nav.navigateRoot).not.toHaveBeenCalled();
    },
  );

  it('keeps the groups of the latest refresh, whichever answers last', async () => {
    const waiting: ((groups: unknown) => void)[] = [];
    // No request is answered until the test calls its resolver, which lets it choose the order.
    api.get.mockImplementation(() => new Promise((resolve) => waiting.push(resolve)));
    const refreshes = [users.checkMacrogroup(), users.checkMacrogroup()];
    await vi.waitFor(() => expect(waiting).toHaveLength(2));
    // The second refresh is answered first. The older answer comes last and must not overwrite
    // `nuevo`.
    waiting[1]?.([{ idGrupo: 'nuevo', desglose: [] }]);
    waiting[0]?.([{ idGrupo: 'viejo', desglose: [] }]);
    await Promise.all(refreshes);
    expect(device.entries.get('groups_with_articles')).toMatchObject([{ idGrupo: 'nuevo' }]);
  });
});
