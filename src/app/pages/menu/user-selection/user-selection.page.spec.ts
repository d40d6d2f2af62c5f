/*
 * Runs the real page and settings against faked users, audit service and navigation. The choose
 * helper stores the way in the settings, enters the page and taps the user twice; each test then
 * looks at what was stored, what was called and where the page went. Both outcomes that end on
 * this device are covered: handing over the user of an order and taking tasks along.
 */
import { signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, expect, it, vi } from 'vitest';

import { SETTING, Settings } from '../../../models/settings';
import { emptyUser } from '../../../models/usuario';
import { AuditService } from '../../../services/audit/audit.service';
import { CurrentUser } from '../../../services/centre/current-user';
import { UserService } from '../../../services/centre/user.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import UserSelectionPage from './user-selection.page';

/**
 * What must end up in the settings; the list below adds the digest, which must not.
 */
const ROSA = { codigo: '5', nombre: 'rosa', empresa: '1', restaurante: '2', tipo_usuario: '3' };
const PORT = { empresa: '1', codigo: '2', nombre: 'Puerto' };

let page: ComponentFixture<UserSelectionPage>;
let settings: SettingsService;
const nav = { pop: vi.fn(), navigateBack: vi.fn(), navigateForward: vi.fn() };
const audit = { getChapters: vi.fn() };
const users = { getUsers: vi.fn(), getUsersPedidos: vi.fn() };
const list = [{ ...ROSA, encoded_password: 'a9993e' }];

beforeEach(() => {
  vi.resetAllMocks();
  // The reset has wiped the answers of the mocks too, so they are given again for each test.
  nav.pop.mockResolvedValue(true);
  users.getUsers.mockResolvedValue(list);
  users.getUsersPedidos.mockResolvedValue(list);
  // The route is empty, so the way comes from the settings alone. Overlays runs the work directly,
  // and Texts gives back the key.
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: ActivatedRoute, useValue: { snapshot: { params: {}, queryParams: {} } } },
      { provide: AuditService, useValue: audit },
      { provide: CurrentUser, useValue: { user: signal({ ...emptyUser(), restaurantes: [PORT] }) } },
      { provide: NavController, useValue: nav },
      { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
      { provide: Texts, useValue: { get: (key: string) => key } },
      { provide: UserService, useValue: users },
    ],
  });
  settings = TestBed.inject(SettingsService);
});

/** Opens the page the way that the settings tell, and taps the user, twice as wet hands do. */
async function choose(way: Settings) {
  // Stored before the page enters, as that is when it reads them.
  await settings.setValues({ [SETTING.DEVICE_CONFIG]: { empresa: '1', restaurante: '2' }, ...way });
  page = TestBed.createComponent(UserSelectionPage);
  await page.componentInstance.ionViewWillEnter();
  await page.whenStable();
  const user = (page.nativeElement as HTMLElement).querySelector<HTMLElement>('button[appChoice]');
  user?.click();
  // Comes while the first tap is still being handled and must not choose again.
  user?.click();
}

it('hands the user of an order to the page that asked for one', async () => {
  await choose({ [SETTING.ORDER_USER_OPTION]: 'C', [SETTING.ORDER_USER_NEXT]: ['/providers-orders', ''] });
  await vi.waitFor(() => expect(nav.pop).toHaveBeenCalled());
  // Lets a second choice, if there were one, show up before the calls are counted.
  await page.whenStable();
  expect(nav.pop).toHaveBeenCalledOnce();
  expect(users.getUsersPedidos).toHaveBeenCalledWith(
    expect.objectContaining({ option: 'C', restaurante: '2' }),
  );
  expect(settings.value(SETTING.ORDER_USER)).toEqual(ROSA);
  // Once used, the next page is forgotten, or a later visit for tasks would be taken for an order.
  expect(settings.value(SETTING.ORDER_USER_NEXT)).toBeUndefined();
});

it('takes the tasks along in the name of the user, and forgets the user afterwards', async () => {
  audit.getChapters.mockImplementation(() => {
    // Looked at during the call, since the user is gone again once the tasks have arrived.
    expect(settings.value(SETTING.TASKS_USER)).toEqual(ROSA);
    return Promise.resolve();
  });
  // TASKS_ROOT false together with a restaurant means that its tasks are taken along.
  await choose({ [SETTING.TASKS_ROOT]: false, [SETTING.TASKS_RESTAURANTE]: PORT });
  await vi.waitFor(() => expect(nav.navigateBack).toHaveBeenCalledWith('/menu'));
  // The restaurant, the type of the user, and 0 as no zone was chosen; once, despite two taps.
  expect(audit.getChapters).toHaveBeenCalledExactlyOnceWith(PORT, '3', 0);
  expect(settings.value(SETTING.TASKS_USER)).toBeUndefined();
});

it('calls nobody back who has left while the tasks were on their way', async () => {
  let arrive: () => void = vi.fn();
  // Keeps the download open until the test calls arrive, which leaves time to go away in between.
  audit.getChapters.mockReturnValue(new Promise<void>((resolve) => (arrive = resolve)));
  await choose({ [SETTING.TASKS_ROOT]: false, [SETTING.TASKS_RESTAURANTE]: PORT });
  await vi.waitFor(() => expect(audit.getChapters).toHaveBeenCalled());
  page.componentInstance.ionViewWillLeave();
  arrive();
  // The user is forgotten even so; only the navigation is held back.
  await vi.waitFor(() => expect(settings.value(SETTING.TASKS_USER)).toBeUndefined());
  await page.whenStable();
  expect(nav.navigateBack).not.toHaveBeenCalled();
});
