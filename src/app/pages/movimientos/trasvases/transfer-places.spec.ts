/*
 * Checks which centres and warehouses a TransferPlaces has chosen after it is built and loaded.
 * The stubs read the variables below, so a test first sets who the user is, what was remembered
 * and what the company owns, then calls create(), then awaits load(). The outcome is compared as
 * short "centre/warehouse" texts, where "-" stands for nothing chosen.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';

import { Almacen, Restaurante } from '../../../models/centro';
import { CurrentUser } from '../../../services/centre/current-user';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { TransferPlaces } from './transfer-places';
import { TrasvasesService } from './trasvases.service';

const centre = (codigo: string): Restaurante => ({ codigo, empresa: '1', nombre: codigo });

/**
 * What the settings stub answers for whichever setting is asked; undefined stands for a first
 * visit.
 */
let remembered: string | undefined;
/**
 * The user's own centre. It need not be 1 or 2, the centres associated with the user in create().
 */
let home: string;
/**
 * Codes of all centres of the company, from which the destination is taken.
 */
let company: string[];
/** The warehouses of each centre, which come when the test lets them. */
let warehouses: Record<string, Promise<Almacen[]>>;

// Tests overwrite these variables, so each one starts from fresh values. Centre 2 alone has a
// single warehouse, which is the case where one is chosen without being asked for.
beforeEach(() => {
  remembered = undefined;
  home = '1';
  company = ['1', '2', '3'];
  warehouses = {
    1: Promise.resolve([{ almacen: '11' }, { almacen: '12' }]),
    2: Promise.resolve([{ almacen: '21' }]),
    3: Promise.resolve([{ almacen: '31' }, { almacen: '32' }]),
  };
});

/**
 * Builds the service from the variables as they stand. The constructor picks the origin at once,
 * so remembered and home must be set before this call, while company and warehouses are read only
 * when load() asks for them.
 */
function create(): TransferPlaces {
  const user = signal({ restaurantes: [centre('1'), centre('2')], data: { restaurante: home } });
  const trasvases = {
    restaurantes: () => Promise.resolve(company.map(centre)),
    almacenes: (restaurante: string) => warehouses[restaurante],
  };
  // Angular flattens nested provider arrays, so this list can be passed on as one entry.
  const provide = [
    { provide: CurrentUser, useValue: { user } },
    { provide: Overlays, useValue: { loading: (_: string, work: () => Promise<void>) => work() } },
    { provide: SettingsService, useValue: { value: () => remembered } },
    { provide: TrasvasesService, useValue: trasvases },
  ];
  TestBed.configureTestingModule({ providers: [TransferPlaces, provide] });
  return TestBed.inject(TransferPlaces);
}

/**
 * Origin first, then destination: centre 2 with warehouse 21 reads "2/21", and an untouched place
 * "-/-".
 */
const chosen = ({ origin, dest }: TransferPlaces) =>
  [origin, dest].map(({ restaurante, almacen }) => `${restaurante()}/${almacen()}`);

// Centre 2 is associated with the user and has one warehouse, so it gives "2/21". Centre 3 is not,
// so the origin falls back to home, 1, whose two warehouses leave the choice open: "1/-".
it.each([
  ['the last one', '2', '2/21'],
  ["the user's own, where the last one is somebody else's", '3', '1/-'],
  ["the user's own, the first time", undefined, '1/-'],
])('begins with a centre of the user: %s', async (_, last, origin) => {
  remembered = last;
  const places = create();
  await places.load();
  expect(chosen(places)).toEqual([origin, '-/-']);
});

// Centre 3 is not among the associated 1 and 2, so own() looks it up in the company's list, which
// is there only after load(), and puts it in front.
it('offers the centre with which it begins, whatever others are associated with the user', async () => {
  home = '3';
  const places = create();
  await places.load();
  expect(chosen(places)[0]).toBe('3/-');
  expect(places.own().map(({ codigo }) => codigo)).toEqual(['3', '1', '2']);
});

// With centre 2 as the company's whole list, the destination and then its only warehouse are
// chosen by load(). The origin's warehouse stays open, so the centres are complete but the
// warehouses are not.
it('chooses what there is only one of, but sends nothing to where it comes from', async () => {
  company = ['2'];
  const places = create();
  await places.load();
  expect(chosen(places)).toEqual(['1/-', '2/21']);
  expect([places.areCentresChosen(), places.areWarehousesChosen()]).toEqual([true, false]);

  // Now both sides are centre 2. That counts as the same centre, and therefore as centres not
  // chosen.
  places.origin.choose('2');
  await places.load();
  expect([places.isSameCentre(), places.areCentresChosen()]).toEqual([true, false]);
});

// The origin's warehouses are already there, so later loads skip them and 12 survives, while
// choose() on the destination resets only that side.
it('keeps where goods come from when they go elsewhere', async () => {
  const places = create();
  await places.load();
  places.origin.almacen.set('12');
  places.dest.choose('2');
  await places.load();
  places.dest.choose('3');
  await places.load();
  expect(chosen(places)).toEqual(['1/12', '3/-']);
});

it('passes over the warehouses of a centre that is no longer chosen', async () => {
  const places = create();
  await places.load();
  // The promise's function runs at once, so come is assigned before it is called below; the
  // compiler can't see that, hence the "!".
  let come!: (late: Almacen[]) => void;
  warehouses[2] = new Promise((resolve) => (come = resolve));
  places.dest.choose('2');
  const late = places.load();
  places.dest.choose('3');
  await places.load();
  come([{ almacen: '21' }]);
  await late;
  expect(chosen(places)[1]).toBe('3/-');
  expect(places.dest.almacenes()).toHaveLength(2);
});
