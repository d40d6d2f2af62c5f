/*
 * Tests how the wizard's lists follow the connection data of the form: which reply may fill them,
 * what a failure leaves behind and where the scales come from. The fakes answer with the
 * restaurant they were asked about, so a result shows which request it belongs to.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';

import { CentreLists } from '../../../services/centre/centre-lists';
import { BalanzasService } from '../../../services/equipment/balanzas.service';
import { LogService } from '../../../services/log.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { EMPTY_FORM, WizardForm } from './wizard-form';
import { WizardLists } from './wizard-lists';
import { WizardServer } from './wizard-server';

const form = (restaurante: string): WizardForm => ({
  ...EMPTY_FORM,
  api_server_url: 'http://h/Marbelo',
  api_key: 'K',
  cod_empresa: '1',
  cod_restaurante: restaurante,
});

/**
 * Built anew for each test, so a spy on one of its methods doesn't reach the next test.
 */
let centre: Record<string, (empresa: string, restaurante: string) => Promise<unknown[]>>;
let lists: WizardLists;
/**
 * Read when `isOwn` is called, so a test may change it after the providers are set up.
 */
let isOwnServer: boolean;
/**
 * Returns undefined, which the fakes ignore; what counts is whether it was called.
 */
const serverOf = vi.fn();
const scale = (restaurante: string, codigo: string) => ({ empresa: '1', restaurante, codigo });

beforeEach(() => {
  const empty = () => Promise.resolve([]);
  isOwnServer = true;
  serverOf.mockClear();
  centre = {
    getRestaurantes: empty,
    getAlmacenes: (_, restaurante) => Promise.resolve([{ almacen: restaurante }]),
    getMacrogroups: empty,
    getPrinters: empty,
    getAreasProduccion: empty,
    getPreparadores: empty,
  };
  TestBed.configureTestingModule({
    providers: [
      WizardLists,
      {
        provide: BalanzasService,
        useValue: { getBalanzasFromAPI: (_: string, there: string) => Promise.resolve([scale(there, '9')]) },
      },
      { provide: CentreLists, useValue: centre },
      { provide: LogService, useValue: { logError: () => undefined } },
      { provide: Overlays, useValue: { loading: (_: string, work: () => Promise<void>) => work() } },
      { provide: SettingsService, useValue: { value: () => [scale('1', '4')] } },
      { provide: WizardServer, useValue: { of: serverOf, isOwn: () => isOwnServer } },
    ],
  });
  lists = TestBed.inject(WizardLists);
});

it('keeps the lists of the restaurant chosen last, whichever reply comes last', async () => {
  let answer: (almacenes: unknown[]) => void = () => undefined;
  const late = new Promise<unknown[]>((resolve) => (answer = resolve));
  const getAlmacenes = vi.spyOn(centre, 'getAlmacenes').mockReturnValueOnce(late);
  const first = lists.load(form('1'));
  // The warehouses are asked for after the restaurants have arrived. Without this wait the second
  // load could get the held-back reply meant for the first.
  await vi.waitFor(() => expect(getAlmacenes).toHaveBeenCalled());

  await lists.load(form('2'));
  // Arrives when the connection is already that of restaurant 2, so it must be dropped.
  answer([{ almacen: '1' }]);
  await first;
  expect(lists.current().almacenes).toEqual([{ almacen: '2' }]);
});

it('fills the other lists when one fails, and asks again for the same data later', async () => {
  // One rejection fails the load, but the requests beside it still run and show their lists.
  const refused = vi.spyOn(centre, 'getMacrogroups').mockRejectedValue(new Error('Sin memoria'));
  await expect(lists.load(form('1'))).rejects.toThrow('Sin memoria');
  expect(lists.current().almacenes).toEqual([{ almacen: '1' }]);
  // The failure has cleared the connection, which is what lets the same data be asked for again.
  expect(lists.belongTo(form('1'))).toBe(false);

  refused.mockRestore();
  // The one list whose failure is merely logged: the load succeeds and the lists count as
  // belonging to the form.
  vi.spyOn(centre, 'getPreparadores').mockRejectedValue(new Error('Sin empleados'));
  await lists.load(form('1'));
  expect(lists.belongTo(form('1'))).toBe(true);
});

it('asks no server before all its data are there', async () => {
  await lists.load({ ...form('1'), api_key: '' });
  expect(serverOf).not.toHaveBeenCalled();
});

it('offers nothing of one restaurant in the next, whatever fails there', async () => {
  await lists.load(form('1'));
  // Restaurant 2 gets no warehouses of its own, so any left would be those of restaurant 1.
  vi.spyOn(centre, 'getAlmacenes').mockRejectedValue(new Error('Sin memoria'));
  await expect(lists.load(form('2'))).rejects.toThrow('Sin memoria');
  expect(lists.current().almacenes).toEqual([]);
});

// The device stores scale 4 of restaurant 1, and the server answers with scale 9 for any
// restaurant. Restaurant 2 finds no stored scale of its own, and on another server the stored ones
// aren't considered, so both get 9.
it.each([
  ['the stored ones where people work', '1', true, '4'],
  ['its own in another restaurant', '2', true, '9'],
  ['its own on another server', '1', false, '9'],
])('offers of the scales %s', async (_, restaurante, isOwn, codigo) => {
  isOwnServer = isOwn;
  await lists.load(form(restaurante));
  expect(lists.current().scales).toEqual([scale(restaurante, codigo)]);
});
