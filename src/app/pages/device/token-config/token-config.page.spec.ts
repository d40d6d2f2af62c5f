/*
 * Tests the page that ties the device to the back office, through its input fields, its QR button
 * and its `save`. The services around it are replaced by mocks, and `tried` collects the addresses
 * that the page looks for a device at. Before each test the page is created and entered, so a test
 * begins with an open page and a back office that answers with the device DEMO. What a test needs
 * otherwise it sets on the mocks before it saves.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { CodeScanner, ScannedCode } from '../../../platform/camera/code-scanner';
import { SETTING } from '../../../models/settings';
import { AuditService } from '../../../services/audit/audit.service';
import { UserService } from '../../../services/centre/user.service';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { DeviceService } from '../../../services/start/device.service';
import { InitAppService } from '../../../services/start/init-app.service';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import TokenConfigPage from './token-config.page';

/**
 * Status 0 is how these tests express that no reply came. It is one shared object, so `toBe` can
 * prove that the page passes on the very error it got.
 */
const NO_REPLY = new ApiError('Sin conexión', 0, null, 'http://host');

describe('TokenConfigPage', () => {
  let page: ComponentFixture<TokenConfigPage>;
  let address: HTMLInputElement;
  let token: HTMLInputElement;
  // Filled before `find` settles, so addresses that fail are in it too, in the order of the tries.
  let tried: string[];
  const find = vi.fn<(address: string, token: string) => Promise<object>>();
  const putInForce = vi.fn();
  const initApp = vi.fn<() => Promise<void>>();
  const scan = vi.fn<() => Promise<ScannedCode | undefined>>();
  const displayToast = vi.fn();
  const isTiedToServer = vi.fn();
  const leaveDevice = vi.fn();
  const logout = vi.fn();

  beforeEach(async () => {
    // Also drops rejections that an earlier test set or left queued, so the default answers have
    // to be set after it.
    vi.resetAllMocks();
    tried = [];
    leaveDevice.mockResolvedValue(true);
    find.mockResolvedValue({ address: '', record: { token_config: 'DEMO' } });
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: AuditService, useValue: { isTiedToServer, leaveDevice } },
        { provide: CodeScanner, useValue: { scan } },
        {
          provide: DeviceService,
          useValue: {
            find: (address: string, token: string) => {
              tried.push(address);
              return find(address, token);
            },
            // Preparing and putting in force are two steps: a test can count the second one, which
            // the page takes after `mayBecome` has agreed.
            prepare: () => Promise.resolve(putInForce),
          },
        },
        { provide: HelperService, useValue: { displayToast, playBeep: vi.fn() } },
        { provide: InitAppService, useValue: { initApp } },
        { provide: UserService, useValue: { logout } },
        { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    page = TestBed.createComponent(TokenConfigPage);
    // No router outlet enters the page here, so the test calls the hook itself. Without it
    // `isOpen` would stay false and the fields wouldn't be set from what is in force.
    await page.componentInstance.ionViewWillEnter();
    expect(logout).toHaveBeenCalled();
    await page.whenStable();
    // Relies on the template having the address as its first input and the token as its second.
    const fields = (page.nativeElement as HTMLElement).querySelectorAll('input');
    [address, token] = fields as unknown as [HTMLInputElement, HTMLInputElement];
  });

  const type = async (field: HTMLInputElement, text: string) => {
    // Setting the value from code raises no event, so the page learns of it through the one
    // dispatched next.
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await page.whenStable();
  };
  // `save` is protected; access by brackets gets past the type check. Its promise is returned so
  // that a test can wait for a failure.
  const save = () => page.componentInstance['save']();
  /** Whether the page takes the key for itself. */
  const takes = (event: 'keydown' | 'keypress', key: string) =>
    !document.body.dispatchEvent(new KeyboardEvent(event, { key, bubbles: true, cancelable: true }));

  it.each([
    ['a server out of reach', NO_REPLY],
    ['some other page', new ApiError('Unexpected token <', 200)],
  ])('corrects an address that leads to %s until the back office answers', async (_, failure) => {
    // Two failures are queued, then the default answer applies: https fails, http fails, and http
    // on port 81 is the third try, which succeeds.
    find.mockRejectedValueOnce(failure).mockRejectedValueOnce(failure);
    await type(address, 'https://host/Marbelo');
    await type(token, ' demo ');
    await save();
    expect(tried).toEqual(['https://host/Marbelo', 'http://host/Marbelo', 'http://host:81/Marbelo']);
    // The token was typed as " demo ", so this also covers the trimming and the capitals.
    expect(find).toHaveBeenLastCalledWith('http://host:81/Marbelo', 'DEMO');
    expect(putInForce).toHaveBeenCalledOnce();
    expect(initApp).toHaveBeenCalledOnce();
  });

  // A 401 comes from a back office that did answer, so correcting the address would be pointless.
  // In the second case the same NO_REPLY that sets off corrections in `find` comes from `initApp`,
  // after the device was found, and must not set off any.
  it.each([
    ['the back office refuses the token', find, new ApiError('auth_token no válido', 401)],
    ['the start-up after it fails', initApp, NO_REPLY],
  ])('keeps the address when %s', async (_, step, failure) => {
    step.mockRejectedValue(failure);
    await type(address, 'https://host/Marbelo');
    await type(token, 'demo');
    await expect(save()).rejects.toBe(failure);
    expect([tried, address.value, token.value]).toEqual([
      ['https://host/Marbelo'],
      'https://host/Marbelo',
      'DEMO',
    ]);
  });

  it('begins again with the address as entered when the network was down', async () => {
    find.mockRejectedValue(NO_REPLY);
    await type(address, 'https://host/Marbelo');
    await type(token, 'demo');
    await expect(save()).rejects.toBe(NO_REPLY);
    // The last guess was sent to the server, yet the field shows the entered address again. The
    // second save proves that the page really starts from there: its first try is https, and it
    // succeeds.
    expect(tried.at(-1)).toBe('http://host:81/Marbelo');
    expect(address.value).toBe('https://host/Marbelo');
    find.mockResolvedValue({ address: '', record: { token_config: 'DEMO' } });
    await save();
    expect(tried.at(-1)).toBe('https://host/Marbelo');
  });

  // The last two columns are whether the device is tied to its server and how often it must ask.
  // The slash at the end in the first row still means the same server. With the same token, a new
  // server matters only if the device is tied to the old one; another token asks in any case.
  it.each([
    ['the same device', 'demo', 'http://host/Marbelo/', true, 0],
    ['a server that has moved', 'demo', 'http://otro/Marbelo', false, 0],
    ['another server', 'demo', 'http://otro/Marbelo', true, 1],
    ['another device', 'puerto', 'http://host/Marbelo', true, 1],
  ])('asks about what was taken along before it becomes %s: %s at %s', async (_, name, to, isTied, times) => {
    // What the device is before saving; the page compares the found device with it.
    await TestBed.inject(SettingsService).setValues({
      [SETTING.API_SERVER_URL]: 'http://host/Marbelo',
      [SETTING.DEVICE_CONFIG]: { token_config: 'DEMO' },
    });
    isTiedToServer.mockResolvedValue(isTied);
    // The person declines, so each case that asks must put nothing in force: 1 asked gives 0
    // calls, 0 asked gives 1.
    leaveDevice.mockResolvedValue(false);
    find.mockResolvedValue({ address: to, record: { token_config: name.toUpperCase() } });
    await type(address, to);
    await type(token, name);
    await save();
    expect(leaveDevice).toHaveBeenCalledTimes(times);
    expect(putInForce).toHaveBeenCalledTimes(1 - times);
  });

  it('saves once however often it is asked to', async () => {
    await type(address, 'https://host/Marbelo');
    await type(token, 'demo');
    // Both calls are made before the first has finished; without `oneAtATime` two addresses would
    // be tried.
    await Promise.all([save(), save()]);
    expect(tried).toHaveLength(1);
  });

  it('takes address and token from the QR code of a device alone', async () => {
    await type(address, 'host');
    address.dispatchEvent(new Event('focusout'));
    const read = async (format: string, text: string) => {
      scan.mockResolvedValue({ format, text });
      // Clicks the real button inside the reader, so the way through its `scanned` output is
      // covered as well.
      (page.nativeElement as HTMLElement).querySelector<HTMLElement>('app-qr-reader ion-button')?.click();
      await page.whenStable();
    };
    // Holds more than is wanted: the address ends before "/mants", and the token has a blank after
    // it.
    const code = 'https://host/Marbelo/mants/app_device/splash.html?x=1&token_config=demo ';
    await read('EAN_13', '8410000000017');
    await read('CODE_128', code);
    // The second code has the right text but the wrong format. Both are refused with a toast, and
    // the address stays "host".
    expect([address.value, displayToast.mock.calls.length]).toEqual(['host', 2]);
    await read('QR_CODE', code);
    expect([address.value, token.value]).toEqual(['https://host/Marbelo', 'DEMO']);
    // Saving works only if reading the QR code has left the address marked as valid.
    await save();
    expect(initApp).toHaveBeenCalledOnce();
  });

  it('listens to the keys of the whole window only while it is open', async () => {
    // Nothing has been typed yet, so Enter on keydown has nothing to save and passes through,
    // while the keypresses of a scanner are taken.
    expect([takes('keypress', '8'), takes('keypress', 'Enter'), takes('keydown', 'Enter')]).toEqual([
      true,
      true,
      false,
    ]);
    // With both fields filled Enter would save, so the empty `tried` below is due to the page
    // having been left.
    await type(address, 'https://host/Marbelo');
    await type(token, 'demo');
    page.componentInstance.ionViewWillLeave();
    await page.whenStable();
    expect([takes('keypress', '8'), takes('keydown', 'Enter')]).toEqual([false, false]);
    expect(tried).toEqual([]);
  });
});
