/*
 * Runs TemplateCounts on a fake device and compares what it reports with what is really stored.
 * The tests cover quick typing, a device without room, and dropping what was sent. The store
 * begins with an unrelated entry, which has to outlast every write and drop.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';

import { ENTRY } from '../../../services/kept/device-store';
import { KeptWork } from '../../../services/kept/kept-work';
import { Overlays } from '../../../services/screen/overlays';
import { FakeDevice } from '../../../testing/fakes';
import { Inventario, TemplateInventoryLine } from '../inventario';
import { TemplateCounts } from './template-counts';

const HEAD = { codigo: '801', nombre: 'Cámara' } as Inventario;
const line = (cod: string, unid: number): TemplateInventoryLine => ({
  ...{ cod, unid, descripcion: '', cajas: 0, unid_caja: '1' },
});

let device: FakeDevice;
let works: KeptWork;
let counts: TemplateCounts;

beforeEach(() => {
  device = new FakeDevice();
  device.entries.set(ENTRY.DATA_KEY, { order: 1 });
  TestBed.configureTestingModule({ providers: [device.providers, { provide: Overlays, useValue: {} }] });
  works = TestBed.inject(KeptWork);
  counts = new TemplateCounts(works, 'saved', HEAD);
});
const stored = () => device.entries.get(ENTRY.DATA_KEY);
const savedAs = (...lines: TemplateInventoryLine[]) => ({
  order: 1,
  saved: {
    type: 'Template_Inventory',
    header: HEAD,
    lines: Object.fromEntries(lines.map((one) => [one.cod, one])),
  },
});

it('keeps every line as it was typed last, beside what else is kept and under its first header', async () => {
  // None is awaited, so they share one run of writing: the first write takes egg 1, and the next
  // takes egg 12 and salt 4 together.
  const typed = [line('egg', 1), line('egg', 12), line('salt', 4)].map((one) => counts.count(one));
  await works.keep('order', { lines: 2 });
  await Promise.all(typed);
  // Starts without lines and with another name in its header, yet adds to what is stored: the
  // earlier lines and the first header stay.
  const later = new TemplateCounts(works, 'saved', { ...HEAD, nombre: 'Otra' });
  await later.count(line('oil', 2));
  expect(stored()).toEqual({
    ...savedAs(line('egg', 12), line('salt', 4), line('oil', 2)),
    order: { lines: 2 },
  });
});

it('shows no line as kept that the device had no room for, and keeps it with the next one', async () => {
  await counts.count(line('egg', 1));
  device.failure = new Error('full');
  await expect(counts.count(line('salt', 4))).rejects.toThrow('full');
  // Egg was written before the failure, salt only counted, and oil never counted, which gives
  // undefined instead of false.
  expect([counts.isKept('egg'), counts.isKept('salt'), counts.isKept('oil')]).toEqual([
    true,
    false,
    undefined,
  ]);
  expect([counts.kept(), counts.isLacking()]).toEqual([1, true]);
  // The device still fails here, but drop() doesn't reject. Egg leaves the counts in memory, and
  // salt goes on lacking.
  await counts.drop({ egg: 1 });
  expect([counts.isKept('salt'), counts.isLacking()]).toEqual([false, true]);

  device.failure = undefined;
  // Each write takes all the lines counted so far, so salt is stored without being typed again.
  await counts.count(line('egg', 2));
  expect([counts.isKept('salt'), counts.isLacking()]).toEqual([true, false]);
  expect(stored()).toEqual(savedAs(line('egg', 2), line('salt', 4)));
});

it('drops what the server has, but nothing that was counted since', async () => {
  await counts.count(line('egg', 1));
  await counts.count(line('salt', 4));
  // Salt was sent as 3 but stands at 4 by now, so it stays; egg matches and goes.
  await counts.drop({ egg: 1, salt: 3 });
  expect(Object.keys(counts.lines())).toEqual(['salt']);
  expect(stored()).toEqual(savedAs(line('salt', 4)));
  await counts.drop({ salt: 4 });
  // With the last line gone the whole entry is removed, not left with empty lines.
  expect(stored()).toEqual({ order: 1 });
});
