import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';

import { SETTING } from '../../models/settings';
import { FakeDevice } from '../../testing/fakes';
import { SettingsService } from '../settings.service';
import { WorkCentre } from './work-centre';

const DEVICE = { empresa: '1', restaurante: '1' };
let device: FakeDevice;

const start = async () => {
  TestBed.resetTestingModule().configureTestingModule({ providers: device.providers });
  await TestBed.inject(SettingsService).read();
  return TestBed.inject(WorkCentre);
};
const inForce = () => {
  const settings = TestBed.inject(SettingsService);
  return [settings.value(SETTING.COD_EMPRESA), settings.value(SETTING.COD_RESTAURANTE)];
};

beforeEach(async () => {
  device = new FakeDevice();
  await (await start()).setOwn(DEVICE);
});

it('the centre from before comes back, also after two others and the end of the app', async () => {
  const centre = await start();
  await centre.workIn({ empresa: '1', codigo: '2' });
  await centre.workIn({ empresa: '3', codigo: '7' });
  const restarted = await start();
  expect(inForce()).toEqual(['3', '7']);
  await restarted.resetEmpresaRestaurante();
  await restarted.resetEmpresaRestaurante();
  expect(inForce()).toEqual(['1', '1']);
});

it('a login that finds another centre for the device leaves the feature in its own', async () => {
  const centre = await start();
  await centre.workIn({ empresa: '3', codigo: '7' });
  await centre.setOwn({ empresa: '1', restaurante: '4' });
  expect([inForce(), centre.own]).toEqual([['3', '7'], { empresa: '1', restaurante: '4' }]);
  await centre.resetEmpresaRestaurante();
  expect(inForce()).toEqual(['1', '4']);
});
