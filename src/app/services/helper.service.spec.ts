/*
 * Checks messages, the scan beep, unit names, chosen areas and the dates offered, with a stubbed
 * toast controller. `visible` stands for the screen: presenting a toast adds it, dismissing takes
 * it out, and `texts` reads what is left. As it holds the very objects given to the service, a
 * message changed later shows there too.
 */
import { TestBed } from '@angular/core/testing';
import { ToastController } from '@ionic/angular/toast-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Settings } from '../models/settings';
import { Sounds } from '../platform/sounds';
import { FakeDevice } from '../testing/fakes';
import { HelperService } from './helper.service';
import { SettingsService } from './settings.service';
import { Texts } from './texts';

describe('HelperService', () => {
  /** The messages that a person would see, oldest first. */
  let visible: { message: string; duration: number }[];
  let helper: HelperService;
  const play = vi.fn();

  // `onWillDismiss` stays pending until `dismiss` calls `leave`. The service waits for it to
  // forget the topic and to stop listening for taps.
  const create = (options: { message: string; duration: number }) => {
    let leave: () => void = () => undefined;
    const left = new Promise<void>((resolve) => (leave = resolve));
    const toast = {
      ...options,
      present: () => Promise.resolve(void visible.push(toast)),
      dismiss: () => {
        visible = visible.filter((other) => other !== toast);
        leave();
        return Promise.resolve(true);
      },
      onWillDismiss: () => left,
      remove: () => undefined,
    };
    return Promise.resolve(toast);
  };

  beforeEach(() => {
    visible = [];
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: Sounds, useValue: { play } },
        { provide: Texts, useValue: { get: (key: string) => key } },
        { provide: ToastController, useValue: { create } },
      ],
    });
    helper = TestBed.inject(HelperService);
  });
  const configure = (settings: Settings) => TestBed.inject(SettingsService).setValues(settings);
  const texts = () => visible.map(({ message }) => message);

  it('keeps red messages until they are closed, and shows text, never markup', async () => {
    // Red is the default colour and turns the 500 into 0, so the message doesn't end by itself.
    await helper.displayToast('Sin stock<br>de <b>sal</b>', { duration: 500 });
    await helper.displayToast('Guardado', { color: 'success' });
    expect(visible).toMatchObject([{ message: 'Sin stock\nde <b>sal</b>', duration: 0 }, { duration: 2500 }]);
  });

  it('takes a message that could be read away with the next tap, but never a red one', async () => {
    // Set before the messages, so that the second in which taps don't count runs on the fake
    // clock.
    vi.useFakeTimers();
    const tap = () => document.dispatchEvent(new Event('pointerdown'));
    await helper.displayToast('Sin stock');
    await helper.displayToast('Guardado', { color: 'success' });
    tap();
    expect(texts()).toEqual(['Sin stock', 'Guardado']);
    vi.advanceTimersByTime(1000);
    tap();
    expect(texts()).toEqual(['Sin stock']);
    vi.useRealTimers();
  });

  it('tells one cause once, with the latest text, until it is over', async () => {
    const topic = 'connection';
    // The second call finds the first one's toast still being created under the topic, and only
    // changes its text.
    await Promise.all(['Sin red: a', 'Sin red: b'].map((text) => helper.displayToast(text, { topic })));
    expect(texts()).toEqual(['Sin red: b']);
    await helper.closeMessages(topic);
    expect(texts()).toEqual([]);
    await helper.displayToast('Sin red: c', { topic });
    expect(texts()).toEqual(['Sin red: c']);
  });

  it('shows nothing that was over before it came', async () => {
    // Not awaited: the topic is entered at once, and closing takes it out while the toast is still
    // being created.
    const showing = helper.displayToast('Sin red', { topic: 'connection' });
    await helper.closeMessages();
    await showing;
    expect(texts()).toEqual([]);
  });

  it('keeps a message that comes while earlier ones go', async () => {
    for (const topic of ['failure', 'connection']) await helper.displayToast('antes', { topic });
    // Topics are taken out before the first await, so the message that follows gets a toast of its
    // own, and the late end of the old one leaves its entry alone.
    const closing = helper.closeMessages();
    await helper.displayToast('ahora', { topic: 'connection' });
    await closing;
    expect(texts()).toEqual(['ahora']);
  });

  it('puts a message in the place of the last one when asked to', async () => {
    // Without a topic the text serves as one, so both stand side by side and only the last gives
    // way.
    for (const text of ['a', 'b']) await helper.displayToast(text);
    await helper.displayToast('c', { closePrevious: true });
    expect(texts()).toEqual(['a', 'c']);
  });

  it('beeps unless silenced', () => {
    helper.playBeep('0');
    helper.playBeep('3');
    expect(play.mock.calls).toEqual([['assets/mp3/beep3.mp3']]);
  });

  const kilo = {
    codigo: 'K',
    empresa: '1',
    descripciones: { '1': { nombre: 'Kilos' }, '2': { nombre: 'Quilos' } },
  };
  // Language 9 has no name, so the first one is taken; company 3 has no such unit, so the default
  // is.
  it.each([
    [{ cod_empresa: '1', language: '2' }, 'Quilos'],
    [{ cod_empresa: '1', language: '9' }, 'Kilos'],
    [{ cod_empresa: '3', language: '1' }, 'Unidades'],
  ])('with %o the unit K reads %s', async (settings, name) => {
    await configure({ unidad_medida: [kilo], ...settings });
    expect(helper.getUnidadMedidaBase('K')).toBe(name);
  });

  // A "-" beside a code is dropped, as is the unknown 9; all areas count only when no code is
  // left.
  it.each([
    [undefined, ['3', '5']],
    ['-', ['3', '5']],
    ['-,5', ['5']],
    ['5,9', ['5']],
  ])('the chosen areas %s are %o', async (chosen, codes) => {
    const production_areas = ['3', '5'].map((codigo) => ({ codigo, nombre: codigo }));
    await configure({ production_areas, areas_produccion_seleccionadas: chosen });
    expect(helper.getSelectedProductionAreas().map(({ codigo }) => codigo)).toEqual(codes);
  });

  it('offers days from today on, also after midnight', () => {
    vi.useFakeTimers({ now: new Date(2027, 0, 1, 23, 59) });
    expect(helper.datetimeObj.min).toBe('2027-01-01');
    // The getter works the date out anew on each access, so these two minutes move `min` on by a
    // day.
    vi.setSystemTime(new Date(2027, 0, 2, 0, 1));
    expect(helper.datetimeObj.min).toBe('2027-01-02');
    vi.useRealTimers();
  });
});
