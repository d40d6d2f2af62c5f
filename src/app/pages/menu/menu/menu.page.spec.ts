/*
 * Checks what a visit to the menu does to the stored settings and where it leads the user. The
 * services around the page are mostly faked, while settings, connection and current user come from
 * the test bed, so a test can prepare them before it calls `visit`. The outcome is read from the
 * settings or from the recorded calls of `nav` and `helper`, which all tests share.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING } from '../../../models/settings';
import { Auth } from '../../../models/usuario';
import { AppWindow } from '../../../platform/app-window';
import { CurrentUser } from '../../../services/centre/current-user';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiService } from '../../../services/server/api.service';
import { Connection } from '../../../services/server/connection';
import { SettingsService } from '../../../services/settings.service';
import { DeviceService } from '../../../services/start/device.service';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import MenuPage from './menu.page';

/**
 * A definite warehouse. The page asks for one only where the selected warehouse is '*'.
 */
const COLD_ROOM = { almacen: '1', nombre: 'Cámara' };
/**
 * The code that the tiles for pulling and pushing tasks share. Holding it is what makes `mustSend`
 * find a tile with the work 'push'.
 */
const SENDS = 'TOV_AUDIT_OFFLINE_LOAD_SEND_TASKS';
const ANA = { codigo: '7', nombre: 'ana', empresa: '1', restaurante: '1', tipo_usuario: '1' };

describe('MenuPage', () => {
  let settings: SettingsService;
  const nav = { navigateForward: vi.fn() };
  const helper = { displayToast: vi.fn() };
  const route = { snapshot: { paramMap: convertToParamMap({}), queryParamMap: convertToParamMap({}) } };

  // Nothing drives Ionic's view hooks here, so this calls them in their order. Passing a menu in
  // plays the return to a page that was kept alive, with the same component instance.
  const visit = async (menu = TestBed.createComponent(MenuPage)) => {
    await menu.componentInstance.ionViewWillEnter();
    // Change detection must have run before the next hook: it measures through `AreaWays`, whose
    // required `list` input throws until it is bound.
    await menu.whenStable();
    menu.componentInstance.ionViewDidEnter();
    await menu.whenStable();
    return menu;
  };

  beforeEach(async () => {
    // `nav` and `helper` outlive a single test, so calls left over from one would be counted in
    // the next. The route's parameters aren't reset here: the warehouse rows set their own, and
    // the last row leaves them empty.
    vi.resetAllMocks();
    // The fake `loading` runs the work at once and hands back its result, so the page's awaits go
    // through without an overlay. The empty objects have no methods: a call to one would throw.
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: ActivatedRoute, useValue: route },
        { provide: ApiService, useValue: {} },
        { provide: AppWindow, useValue: {} },
        { provide: DeviceService, useValue: { getVersion: () => Promise.resolve('') } },
        { provide: HelperService, useValue: helper },
        { provide: NavController, useValue: nav },
        { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    settings = TestBed.inject(SettingsService);
    // Without a server address the page goes to the wizard and skips the rest of its entry, so the
    // other tests need one.
    await settings.setValues({
      [SETTING.API_SERVER_URL]: 'http://cocina/Marbelo',
      [SETTING.ALMACEN_CONFIGURADO]: COLD_ROOM,
    });
  });

  it('forgets on every visit what was chosen for the last feature', async () => {
    const menu = await visit();
    await settings.setValues({
      [SETTING.ALMACEN_SELECCIONADO]: { almacen: '2', nombre: 'Otro' },
      [SETTING.TASKS_USER]: ANA,
      [SETTING.ORDER_USER]: ANA,
      [SETTING.ORDER_USER_OPTION]: 'x',
      [SETTING.ORDER_USER_NEXT]: 'x',
      [SETTING.ORDER_USER_CENTER]: 'x',
    });
    // The same component again, since the choices must go on a return and not just on a first
    // start.
    await visit(menu);
    // `toEqual` passes over keys whose value is undefined, which is how the page clears the
    // choices. Everything else is compared, so a further setting written during a visit would fail
    // here.
    expect(settings.currentSettings()).toEqual({
      [SETTING.API_SERVER_URL]: 'http://cocina/Marbelo',
      [SETTING.ALMACEN_CONFIGURADO]: COLD_ROOM,
      [SETTING.ALMACEN_SELECCIONADO]: COLD_ROOM,
      [SETTING.OPEN_CHAPTER_TYPES_MODAL]: true,
    });
  });

  it.each([
    ['asks for the warehouse', '*', {}, false, ['/warehouse-selection']],
    ['does not ask again after the choice', '*', { is_warehouse_selected: 'true' }, false, []],
    ['does not ask where the warehouse is fixed', COLD_ROOM, {}, false, []],
    ['does not ask while the server can’t be reached', '*', {}, true, []],
  ])('%s', async (_, configured, params, isLost, opened) => {
    vi.spyOn(TestBed.inject(Connection), 'isLost').mockReturnValue(isLost);
    await settings.setValues({
      [SETTING.ALMACEN_CONFIGURADO]: configured,
      [SETTING.ALMACEN_SELECCIONADO_USUARIO]: COLD_ROOM,
    });
    // The page only looks whether the parameter is there and not empty; the text 'true' has no
    // meaning of its own.
    route.snapshot.paramMap = convertToParamMap(params);
    await visit();
    // Flattening turns the calls [['/warehouse-selection']] into ['/warehouse-selection'], and no
    // call at all into [].
    expect(nav.navigateForward.mock.calls.flat()).toEqual(opened);
  });

  it('leads a device that knows no back office to the wizard, and nowhere else', async () => {
    await settings.setValue(SETTING.API_SERVER_URL, undefined);
    await visit();
    // Both hooks have run by now, so this also shows that the second one adds no navigation to the
    // first.
    expect(nav.navigateForward.mock.calls).toEqual([['/wizard']]);
  });

  it.each<[who: string, auth: Auth, stays: boolean]>([
    ['whoever can send them', { auth: true, permissions: [{ idOpcionMenu: SENDS }] }, true],
    ['nobody who can’t', { auth: true, permissions: [{ idOpcionMenu: 'MERMAS' }] }, false],
    ['nobody whose login was refused', { auth: false, permissions: [] }, false],
  ])('while audit tasks wait on the device it keeps %s', async (_, auth, stays) => {
    // Tiles without a route are left out. Without this one the push tile would be missing and
    // nobody would be kept.
    TestBed.inject(Router).resetConfig([{ path: 'tasks-today', children: [] }]);
    TestBed.inject(CurrentUser).update({ nombre: 'ana', auth });
    // It has to be exactly `true`: the page compares strictly.
    await settings.setValue(SETTING.OFFLINE_DATA_KEY, true);
    const menu = await visit();
    // A missing element wouldn't throw here, but each row expects either a toast or a navigation
    // and would still fail.
    (menu.nativeElement as HTMLElement).querySelector<HTMLElement>('.user')?.click();
    expect(helper.displayToast.mock.calls).toEqual(stays ? [['BLOCK_LOGIN']] : []);
    expect(nav.navigateForward.mock.calls).toEqual(stays ? [] : [['/login']]);
  });
});
