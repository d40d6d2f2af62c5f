/*
 * Runs the weighing dialog with a fake scale, a fake recorder and a fake modal, and checks what it
 * reads, records and closes with. `open` builds the page from the inputs of a case; the tests then
 * call its protected methods by name, as the template would. The three mocks are shared by all
 * tests and set anew before each one.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { beforeEach, expect, it, vi } from 'vitest';

import { BalanzasService, WeightError } from '../../../../services/equipment/balanzas.service';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { ProductionDetails } from '../../production-details';
import { WeighedProduction } from '../leer-peso-balanza/weighed-production';
import { PesarArticuloBalanzaPage } from './pesar-articulo-balanza.page';

const production = { num_prod: 7 };
const readWeight = vi.fn<() => Promise<{ peso: number }>>();
const record = vi.fn<(given: unknown, more: { seen: () => void }) => Promise<void>>();
const dismiss = vi.fn();

/**
 * Providers must be configured before the component is created, because it injects them while it
 * is built.
 */
function open(inputs: object) {
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: BalanzasService, useValue: { readWeight, closeDirectScale: () => Promise.resolve() } },
      { provide: WeighedProduction, useValue: { subproductDetail: (piece: object) => piece } },
      { provide: ProductionDetails, useValue: { record } },
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const fixture = TestBed.createComponent(PesarArticuloBalanzaPage);
  const balanza = { codigo: '4' };
  // The inputs of the case come last, so they can replace the default scale and article.
  for (const [name, value] of Object.entries({ balanza, article: { art_asociado: '33' }, ...inputs })) {
    fixture.componentRef.setInput(name, value);
  }
  return fixture;
}

beforeEach(() => {
  // A reset also drops answers that were queued but not used, and with them the behaviour of
  // `record`, which is why that is set again below.
  vi.resetAllMocks();
  // Calls `seen` as a successful recording does; the page counts the weight only there.
  record.mockImplementation((_, { seen }) => Promise.resolve(seen()));
});

it.each([
  ['for whoever asks', {}, 1.23456, 1.235, 0],
  ['for a production', { production }, 1.23456, 1.235, 1],
  ['for a production that does not record it', { production, guardar_subproducto: false }, 1, 1, 0],
  ['below zero', {}, -0.002, -0.002, 0],
])('weighs a piece %s', async (_, inputs, weight, peso, recorded) => {
  // The queued answers come first: 0.0004, which is nothing at three decimals, then an error of
  // the scale, and only then the real weight. Hence the three readings expected below.
  readWeight
    .mockResolvedValue({ peso: weight })
    .mockResolvedValueOnce({ peso: 0.0004 })
    .mockRejectedValueOnce(new WeightError('Espere'));
  const page = open(inputs).componentInstance;
  // The second call starts while the first still waits for the scale. It must return at once, or
  // there would be more readings and perhaps a second record.
  await Promise.all([page['leerBalanza'](), page['leerBalanza']()]); // a double tap
  expect(readWeight).toHaveBeenCalledTimes(3);
  expect(record).toHaveBeenCalledTimes(recorded);
  page['finalizar']();
  // The dialog closes with the rounded weight, 1.235 for 1.23456, and a weight below zero is
  // accepted too.
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({ peso });
});

it('accepts no piece that was not recorded', async () => {
  readWeight.mockResolvedValue({ peso: 1 });
  record.mockRejectedValue(new Error('Sin sitio'));
  const fixture = open({ production });
  // The failure has to reach the caller as well as the screen.
  await expect(fixture.componentInstance['leerBalanza']()).rejects.toThrow('Sin sitio');
  await fixture.whenStable();
  const screen = fixture.nativeElement as HTMLElement;
  // After a failure the page no longer looks busy, yet its footer button stays disabled, so the
  // weight can't be accepted.
  expect(screen.querySelector('ion-spinner')).toBeNull();
  expect(screen.querySelector<HTMLIonButtonElement>('ion-footer ion-button')?.disabled).toBe(true);
});
