/*
 * Runs the work centre against a fake device's settings: the lent centre must show both in the
 * getter and in the two written settings. The device starts at 1/1, is lent 1/2 and then 3/7, and
 * returns to 1/1.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { SETTING } from '../../models/settings';
import { FakeDevice } from '../../testing/fakes';
import { SettingsService } from '../settings.service';
import { WorkCentre } from './work-centre';

it('lends another centre until the menu opens, and the settings follow', async () => {
  TestBed.configureTestingModule({ providers: new FakeDevice().providers });
  const settings = TestBed.inject(SettingsService);
  await settings.setValue(SETTING.DEVICE_CONFIG, { empresa: '1', restaurante: '1' });
  const centre = TestBed.inject(WorkCentre);
  const named = () => {
    // The settings are written by an effect, which runs only on a tick.
    TestBed.tick();
    return [settings.value(SETTING.COD_EMPRESA), settings.value(SETTING.COD_RESTAURANTE)];
  };
  expect(named()).toEqual(['1', '1']);
  centre.workIn({ empresa: '1', codigo: '2' });
  centre.workIn({ empresa: '3', codigo: '7' });
  expect([named(), centre.inForce]).toEqual([['3', '7'], { empresa: '3', restaurante: '7' }]);
  // The effect reads this setting too, so overwriting it makes 7 go back in.
  await settings.setValue(SETTING.COD_RESTAURANTE, '9'); // as the device's parameters bring it
  expect(named()).toEqual(['3', '7']);
  centre.resetEmpresaRestaurante();
  expect(named()).toEqual(['1', '1']);
});
