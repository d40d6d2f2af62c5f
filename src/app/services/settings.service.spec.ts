/*
 * Checks how settings pass between memory and the device's store, and that a failed read or write
 * loses no change. Each test gets a new fake device, whose entries it seeds and reads past the
 * service and whose `failure` makes storage fail. The first change in a test also brings the first
 * read, unless the test calls read() itself.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';

import { SETTING } from '../models/settings';
import { FakeDevice } from '../testing/fakes';
import { SettingsService } from './settings.service';

const STORED = '_settings_tovzantivo';

describe('SettingsService', () => {
  let device: FakeDevice;
  let settings: SettingsService;

  beforeEach(() => {
    device = new FakeDevice();
    TestBed.configureTestingModule({ providers: [device.providers] });
    settings = TestBed.inject(SettingsService);
  });

  it('shows a change at once and stores the last state after many changes', async () => {
    await settings.read();
    // Once the settings are read, setValue() changes memory before its first await, so '3' shows
    // while no write has begun. The later calls share the one write that still waits.
    const writes = ['1', '2', '3'].map((code) => settings.setValue(SETTING.PRINTER, code));
    expect(settings.value(SETTING.PRINTER)).toBe('3');
    await Promise.all([...writes, settings.setValue(SETTING.SCALE, null)]);
    expect(device.entries.get(STORED)).toEqual({ printer: '3' });
  });

  it('keeps access codes out of the stored object and finds them again', async () => {
    await settings.setValues({ [SETTING.PASSWORD_RESET]: '1234', [SETTING.PRINTER]: '1' });
    expect(JSON.stringify([...device.entries])).not.toContain('1234');
    await settings.read();
    expect(settings.value(SETTING.PASSWORD_RESET)).toBe('1234');
  });

  it('never writes over settings that it could not read', async () => {
    device.entries.set(STORED, { printer: '7' });
    device.failure = new Error('disk');
    // A first change reads before it writes. As that read fails, memory stays unset, so the next
    // change reads again and finds printer 7.
    await expect(settings.setValue(SETTING.SCALE, '1')).rejects.toThrow('disk');
    device.failure = undefined;
    await settings.setValue(SETTING.SCALE, '1');
    expect(device.entries.get(STORED)).toEqual({ printer: '7', scale: '1' });
  });

  it('writes only what was changed, also what could not be written before', async () => {
    await settings.setValues({ [SETTING.PRINTER]: '1', [SETTING.SCALE]: '1' });
    device.failure = new Error('full');
    await expect(settings.setValue(SETTING.PRINTER, '2')).rejects.toThrow('full');
    device.failure = undefined;
    device.entries.set(STORED, { printer: '1', scale: '3' }); // another window
    // The failed write put `printer` back among the unsaved keys, so it goes along with `theme`;
    // `scale` is not among them and keeps the other window's 3.
    await settings.setValue(SETTING.THEME, 'dark');
    expect(device.entries.get(STORED)).toEqual({ printer: '2', scale: '3', theme: 'dark' });
  });

  it('loses no change that is made while the settings are read', async () => {
    const early = settings.setValue(SETTING.PRINTER, '5');
    const reading = settings.read();
    await early;
    // When a write is queued during read(), it reads again: the older object would drop the scale.
    void settings.setValue(SETTING.SCALE, '2');
    await reading;
    expect(settings.currentSettings()).toEqual({ printer: '5', scale: '2' });
  });

  it.each([
    [{ codigo: '4', nombre: 'Ana' }, '12', '4'],
    [undefined, '12', '12'],
  ])('takes the producer %o before the default one', async (preparer, standard, producer) => {
    await settings.setValue(SETTING.DEFAULT_PREPARER, standard);
    expect(settings.getProducer(preparer)).toBe(producer);
  });

  it('needs a producer', async () => {
    // '0' is a truthy string, so getProducer() has to rule it out explicitly.
    await settings.setValue(SETTING.DEFAULT_PREPARER, '0');
    expect(() => settings.getProducer()).toThrow('preparador por defecto');
  });
});
