/*
 * Runs CountedInventory against a fake device and checks that its lines, waiting counts and seals
 * agree in memory and in storage. Most tests count something, some start the app again, and then
 * they look at what waits. The device object outlives such a restart while the service doesn't, so
 * whatever is still there must have been written. Before each test the inventory is taken along
 * for offline counting.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';

import { ENTRY } from '../../../services/kept/device-store';
import { Overlays } from '../../../services/screen/overlays';
import { FakeDevice } from '../../../testing/fakes';
import { Inventario, ValidacionInventario } from '../inventario';
import { Added, NOTHING_ADDED } from './amounts';
import { WaitingCount } from './count-records';
import { CountedInventory } from './counted-inventory';

const HEAD = { empresa: '1', restaurante: '3', almacen: '03', codigo: '801', nombre: 'Cámara' } as Inventario;
const line = (articulo: string, more: Partial<ValidacionInventario> = {}): ValidacionInventario => ({
  ...{ empresa: '1', restaurante: '3', almacen: '03', inventario: '801', articulo },
  ...{ unidades: '0.000', kgs: '0', cantidades_maesur: [], ...more },
});
const LINES = [
  line('flour', { unidades: '10.000', RestoVta: '0.5' }),
  line('beer', { unidades_caja: '24', client_id: 'mine', timestamp: '2027-01-01 02:00' }),
  line('milk', {
    ...{ unidades: '3', unidades_sueltas: '3', cajas: '0', unidades_caja: '6' },
    cantidades_maesur: [{ equivalencia_con_umb: '12', unidades_reales: '0' }],
  }),
];

let device: FakeDevice;
let inventory: CountedInventory;

/**
 * A reset gives a new service with empty signals, so read has to fill them from the same device.
 * Skipping the reset would leave the old service in place, and a restart would prove nothing.
 */
const openApp = async () => {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({ providers: [device.providers, { provide: Overlays, useValue: {} }] });
  inventory = TestBed.inject(CountedInventory);
  await inventory.read();
};
const stored = () => device.entries.get(ENTRY.DATA_KEY) as Record<string, unknown>;
/**
 * Amounts that a test leaves out are 0, so it names just what it adds.
 */
const count = (articulo: string, added: Partial<Added>) =>
  inventory.count(articulo, { ...NOTHING_ADDED, ...added });
/** What waits for the server. */
const waiting = () =>
  inventory.waiting().map(({ articulo, data }) => ({ articulo, ...(JSON.parse(data) as object) }));

beforeEach(async () => {
  device = new FakeDevice();
  // Other work shares this entry with the inventory. It is put there first, to show that writes of
  // the inventory leave it alone.
  device.entries.set(ENTRY.DATA_KEY, { order: { lines: 2 } });
  await openApp();
  // With a single agent the lines keep the server's figures as their start, and an upload may go
  // on from newer lines of the server.
  await inventory.takeAlong(HEAD, LINES, { at: 1, severalAgents: false });
});

// Flour starts at 10 + 0.5, so 2 more make 12.5, and taking back 4 leaves 8.5. Beer comes to 2 ×
// 24 + 5 = 53. Milk goes from 3 to 34 with a box of 6, 1 loose unit and 2 × 12, then to 46 with
// another 12.
it.each<[string, string, Partial<Added>[], object]>([
  ['what was beside the units', 'flour', [{ unidades: 2 }], { cantidad_real: 12.5, peso_real: 0 }],
  [
    'one total of several counts',
    'flour',
    [{ unidades: 2 }, { unidades: -4, peso: 1.2 }],
    { cantidad_real: 8.5, peso_real: 1.2 },
  ],
  [
    'boxes, and who counts',
    'beer',
    [{ cajas: 2, unidades: 5 }],
    { cantidad_real: 53, client_id: 'mine', timestamp: '2027-01-01 02:00', codigo_estanteria: 0 },
  ],
  [
    'units in which it is bought',
    'milk',
    [{ cajas: 1, unidades: 1, surtidos: [2] }, { surtidos: [1] }],
    { cantidad_real: 46, unidades_sueltas: 4, desglose_maesur: [{ unidades_reales: 3, unidades: 0 }] },
  ],
])('keeps %s, also after a restart', async (_, articulo, counts, total) => {
  for (const added of counts) await count(articulo, added);
  const before = waiting();
  await openApp();
  expect(waiting()).toEqual(before);
  expect(waiting()).toMatchObject([{ articulo, ...total }]);
  expect(inventory.inventory()).toEqual(HEAD);
  // The line and the waiting count are stored under separate names, yet they must come to the same
  // total.
  expect(inventory.lineOf(articulo)?.unidades).toBe((total as { cantidad_real: number }).cantidad_real);
  expect(stored()['order']).toEqual({ lines: 2 });
});

it('goes on with what an earlier version of the app has counted', async () => {
  await count('beer', { cajas: 1 });
  // Without `added`, reading takes the whole total as counted here: 24 units instead of 1 box.
  const [{ added, ...old }] = stored()['inventory_offline_data'] as [WaitingCount];
  device.entries.set(ENTRY.DATA_KEY, { ...stored(), inventory_offline_data: [old] });
  await openApp();
  await count('beer', { unidades: 1 });
  // What was sent is 1 box, what is noted by now is 25 units. The rest, 25 units less a box of 24,
  // isn't zero, so the count goes on waiting with the line's total of 25.
  await inventory.uploaded([{ ...old, added }]);
  expect(waiting()).toMatchObject([{ articulo: 'beer', cantidad_real: 25 }]);
});

it('loses none of two counts at once', async () => {
  // Nobody waits between these calls. If both counts of flour began at 10.5, one would be lost and
  // 11.5 would remain.
  await Promise.all([
    count('flour', { unidades: 1 }),
    count('flour', { unidades: 1 }),
    count('beer', { cajas: 1 }),
  ]);
  await openApp();
  expect(waiting()).toMatchObject([{ cantidad_real: 12.5 }, { cantidad_real: 24 }]);
});

it('adds the piece of a seal once, also after a restart', async () => {
  const read = (seal: string) => inventory.count('beer', { ...NOTHING_ADDED, unidades: 1 }, seal);
  // Must come before the lines are taken along: takeAlong carries the seals over for the same
  // inventory, and BR0 is then refused below.
  inventory.noteSeal('BR0'); // the server has it among the lines that are taken along now
  await inventory.takeAlong(HEAD, LINES, { at: 2, severalAgents: false });
  await Promise.all([read('BR1'), read('BR1')]);
  await openApp();
  await read('BR0');
  await read('BR1');
  await read('BR2');
  // BR1 and BR2 make 2; the repeated BR1 and the noted BR0 add nothing.
  expect(waiting()).toMatchObject([{ cantidad_real: 2 }]);

  // Seals belong to one inventory. Under another code the list begins empty, so BR1 counts again,
  // on a line that is back at 0.
  await inventory.takeAlong({ ...HEAD, codigo: '802' }, LINES, { at: 3, severalAgents: false });
  await read('BR1');
  expect(waiting()).toMatchObject([{ cantidad_real: 1 }]);
});

it('has a sealed piece once also on top of what the server has by then', async () => {
  // The piece raises the line to 1 but isn't noted as something the server lacks.
  await inventory.count('beer', { ...NOTHING_ADDED, unidades: 1 }, 'BR1');
  await count('beer', { unidades: 2 });
  expect(waiting()).toMatchObject([{ cantidad_real: 3 }]);
  // Nothing was sent, so the 2 unsealed units go on top of the server's 6, which makes 8. Adding
  // the sealed piece as well would give 9.
  await inventory.uploaded([], [line('beer', { unidades: 6 })]); // with the piece, and five of somebody else
  expect(waiting()).toMatchObject([{ cantidad_real: 8 }]);
});

it('takes no line of an inventory or shelf that was left meanwhile', () => {
  // This also ends the offline state from the setup, in which renew would return at once and the
  // test would show nothing.
  inventory.show(HEAD, LINES, '12');
  inventory.renew(
    [line('beer', { unidades: 7 }), { ...line('flour', { unidades: 7 }), inventario: '802' }],
    12,
  );
  // Another shelf, so the whole call is ignored and beer stays at 7. The shelf '12' above matches
  // the number 12, as both are compared as strings.
  inventory.renew([line('beer', { unidades: 9 })], 11);
  expect(['beer', 'flour'].map((articulo) => inventory.lineOf(articulo)?.unidades)).toEqual([7, '10.000']);
});

it('keeps its own lines offline, whatever the server still says', async () => {
  await count('beer', { unidades: 2 });
  // Flour wasn't counted here, but it stays as well: offline, renew leaves the whole set alone.
  inventory.renew([line('beer', { unidades: 7 }), line('flour', { unidades: 7 })]);
  expect(['beer', 'flour'].map((articulo) => inventory.lineOf(articulo)?.unidades)).toEqual([2, '10.000']);
});

it('has counted nothing that the device could not write', async () => {
  await count('beer', { unidades: 1 });
  // The device is written before the signals change, so a failed write leaves both as they were.
  device.failure = new Error('QuotaExceededError');
  await expect(count('beer', { unidades: 5 })).rejects.toThrow('Quota');
  device.failure = undefined;
  expect(inventory.lineOf('beer')?.unidades).toBe(1);
  // A failed change must not block those queued after it, nor leave its 5 units behind: 1 + 2 = 3.
  await count('beer', { unidades: 2 });
  expect(waiting()).toMatchObject([{ cantidad_real: 3 }]);
});

it('forgets this inventory alone when its counts are thrown away', async () => {
  await count('flour', { unidades: 1 });
  await inventory.discard();
  await openApp();
  // After the restart the emptied record has no code, so it reads as no inventory, and with no
  // counts waiting nothing is offline.
  expect([inventory.inventory(), inventory.lines(), waiting(), inventory.isOffline()]).toEqual([
    undefined,
    [],
    [],
    false,
  ]);
  expect(stored()['order']).toEqual({ lines: 2 });
});
