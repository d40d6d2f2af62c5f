/*
 * Runs `hasPage` on small route tables, one row for each case.
 */
import { expect, it } from 'vitest';

import { hasPage } from './tiles';

// 'providers-list/' splits into two segments, the last one empty, so the one-part path
// 'providers-list' doesn't match it.
it.each([
  ['escandallos', ['escandallos'], true],
  ['escandallos', ['recipes', 'escandallos/:code'], false],
  ['employee-selection/production', ['employee-selection/:page'], true],
  ['employee-selection/production', ['employee-selection', 'other/:page'], false],
  ['inventories/', ['inventories/:path'], true],
  ['providers-list/', ['providers-list/'], true],
  ['providers-list/', ['providers-list'], false],
  ['scale', ['', '*'], false],
])('the page at %j with the routes %j: %s', (address, paths, there) => {
  expect(
    hasPage(
      address,
      paths.map((path) => ({ path })),
    ),
  ).toBe(there);
});
