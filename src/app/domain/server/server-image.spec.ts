/*
 * Runs serverImage on pairs of server and path: the parts are joined with one slash and
 * percent-encoded, while an empty path, a missing server or an unparsable address gives undefined.
 */
import { expect, it } from 'vitest';

import { serverImage } from './server-image';

it.each([
  ['http://host/Marbelo', '/imgs/a b.jpg', 'http://host/Marbelo/imgs/a%20b.jpg'],
  ['host/Marbelo/', 'imgs/ñ.jpg', 'http://host/Marbelo/imgs/%C3%B1.jpg'],
  ['http://host', 'a"), url("//other/x', 'http://host/a%22),%20url(%22//other/x'],
  ['http://host', '//other/x.jpg', 'http://host/other/x.jpg'],
  ['http://host', '', undefined],
  ['http://[', 'x.jpg', undefined],
  [undefined, 'x.jpg', undefined],
])('the picture of %s at %s', (server, path, address) => {
  expect(serverImage(server, path)).toBe(address);
});
