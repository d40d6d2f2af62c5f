/*
 * Pins the handling of server addresses: completing and checking what was typed, trying variants
 * when a server doesn't answer, reading a QR code, and blanking secrets in texts and bodies before
 * they are shown. Each group calls its function directly; only the corrections are run as a
 * sequence, where one result feeds the next call.
 */
import { describe, expect, it } from 'vitest';

import {
  changeUrl,
  checkServerURL,
  checkWizardURL,
  readQrText,
  shownAddress,
  withoutSecrets,
  withScheme,
} from './server-address';

it.each([
  ['host/Marbelo', 'http://host/Marbelo/'],
  ['https://host/', 'https://host/'],
  ['Http://host', 'Http://host/'],
])('%s becomes the base %s', (address, base) => {
  expect(withScheme(address)).toBe(base);
});

// Valid takes a scheme of http or https and a path behind the host. Page, query, fragment and
// closing slashes are dropped from a valid address.
it.each([
  ['https://host/Marbelo', 'https://host/Marbelo', true],
  ['HTTPS://Host:81/Marbelo//', 'https://host:81/Marbelo', true],
  ['https://host/Marbelo/user.html?x=1#/login', 'https://host/Marbelo', true],
  ['https://host/Marbelo#/login', 'https://host/Marbelo', true],
  ['https://host/', 'https://host/', false],
  ['host/Marbelo/', 'host/Marbelo', false],
  ['ftp://host/Marbelo', 'ftp://host/Marbelo', false],
  ['', '', false],
])('on the token page, %s is corrected to %s', (typed, address, valid) => {
  expect(checkServerURL(typed)).toEqual({ address, valid });
});

// Unlike on the token page, an empty address is accepted here, and a query stays unless a page
// name precedes it.
it.each([
  ['', '', true],
  ['https://host/Marbelo/user.html?x=y', 'https://host/Marbelo', true],
  ['https://host/Marbelo?x=y', 'https://host/Marbelo?x=y', true],
  ['https://host', 'https://host/', false],
  ['host/a/b/c/d', 'host/a/b/c/d', false],
])('in the wizard, %s is corrected to %s', (typed, address, valid) => {
  expect(checkWizardURL(typed)).toEqual({ address, valid });
});

describe('corrections of an address that does not answer', () => {
  const attempts = (address: string) => {
    const tried = [];
    // The loop has no increment: changeUrl returns the step to go on with, so it must move forward
    // or this never ends. Steps that don't apply are skipped, which is why some lists are shorter
    // than six.
    for (let step = 1; step <= 6;) {
      ({ address, step } = changeUrl(address, step));
      tried.push(address);
    }
    return tried;
  };

  // An address with its own port keeps it, so its last two attempts are the same.
  it.each([
    [
      'host/user.html?x',
      [
        'host',
        'http://host',
        'https://host',
        'https://host/Marbelo',
        'http://host/Marbelo',
        'http://host:81/Marbelo',
      ],
    ],
    ['https://host/Marbelo', ['http://host/Marbelo', 'http://host:81/Marbelo']],
    ['https://host/Marbelo/', ['http://host/Marbelo/', 'http://host:81/Marbelo/']],
    ['https://host:8080/Marbelo', ['http://host:8080/Marbelo', 'http://host:8080/Marbelo']],
  ])('%s', (address, tried) => {
    expect(attempts(address)).toEqual(tried);
  });
});

it('reads address and token of a QR code, or nothing', () => {
  const page = 'https://host/Marbelo/mants/app_device/splash.html';
  // The blank behind the token belongs to it and is not trimmed.
  expect(readQrText(`${page}?a=1&token_config=abc `)).toEqual({
    address: 'https://host/Marbelo',
    token: 'abc ',
  });
  // Nothing is read when the token is absent or empty, when the address has no path, or when the
  // code is a plain barcode.
  for (const text of [page, `${page}?token_config=`, 'https://host?token_config=abc', '4006381333931']) {
    expect(readQrText(text)).toBeUndefined();
  }
});

describe('secrets', () => {
  // A name counts when the word stands alone or is joined by an underscore, so "mytoken" keeps its
  // value. The value may hold blanks and quotes, and JSON may be escaped or cut off in the middle.
  it.each([
    ['http://h/x?token=abc&t=1&auth_token=d', 'http://h/x?token=&t=1&auth_token='],
    ['http://h/x?user=ana&password_usuario=a: "b" c&t=1', 'http://h/x?user=ana&password_usuario=&t=1'],
    [
      'Http failure response for http://h/x?t=1&api_key=abc: 500 Server Error\nat http://h/y?token=d',
      'Http failure response for http://h/x?t=1&api_key=: 500 Server Error\nat http://h/y?token=',
    ],
    ['http://h/x?mytoken=abc', 'http://h/x?mytoken=abc'],
    [
      String.raw`Notice: line 7 {"token_config": "abc", "online":"[{\"app_device_token_bloqueo\":\"def\",\"n`,
      String.raw`Notice: line 7 {"token_config": "", "online":"[{\"app_device_token_bloqueo\":\"\",\"n`,
    ],
  ])('stay out of %s', (text, shown) => {
    expect(shownAddress(text)).toBe(shown);
  });

  it('stay out of bodies at any depth, in objects and in texts', () => {
    const body = {
      user: 'ana',
      password: 'x',
      list: [{ token: { a: 1 }, url: 'http://h?api_key=x' }],
      none: null,
    };
    // A token that is an object is blanked as a whole; null stays null.
    const clean = { user: 'ana', password: '', list: [{ token: '', url: 'http://h?api_key=' }], none: null };
    expect(withoutSecrets(body)).toEqual(clean);
    expect(withoutSecrets(JSON.stringify(body))).toBe(JSON.stringify(clean));
    // JSON inside a text field is cleaned as well and goes back as text.
    expect(withoutSecrets({ data: JSON.stringify(body) })).toEqual({ data: JSON.stringify(clean) });
    expect(withoutSecrets('user=ana&password=x')).toBe('user=ana&password=');
    // The body passed in must keep its password: the blanking works on a copy.
    expect(body.password).toBe('x');
  });
});
