/*
 * Weighs one piece through the page with a fake scale, and checks how often the scale is read,
 * whether the production gets the piece and which weight the dialog hands back.
 */
import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';
import { expect, it, vi } from 'vitest';

import { BalanzasService, WeightError } from '../../services/balanzas.service';
import { Texts } from '../../services/texts';
import { WeighedProduction } from '../leer-peso-balanza/weighed-production';
import { PesarArticuloBalanzaPage } from './pesar-articulo-balanza.page';

const production = { num_prod: 7 };

// The columns after the inputs are the scale's weight, the weight handed back and the number of
// records saved. Without a production, or with guardar_subproducto false, nothing is saved but the
// weight is still returned; one below zero counts as a weight.
it.each([
  ['for whoever asks', {}, 1.23456, 1.235, 0],
  ['for a production', { production }, 1.23456, 1.235, 1],
  ['for a production that does not record it', { production, guardar_subproducto: false }, 1, 1, 0],
  ['below zero', {}, -0.002, -0.002, 0],
])('weighs a piece %s', async (_, inputs, weight, peso, recorded) => {
  // The first reading is 0 at three decimals and the second fails with a WeightError; neither ends
  // the weighing, and the third gives the weight of the row.
  const readWeight = vi
    .fn(() => Promise.resolve({ peso: weight }))
    .mockResolvedValueOnce({ peso: 0.0004 })
    .mockRejectedValueOnce(new WeightError('Espere'));
  const saveProductionSubproducto = vi.fn(() => Promise.resolve());
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: BalanzasService, useValue: { readWeight, closeDirectScale: () => Promise.resolve() } },
      { provide: WeighedProduction, useValue: { saveProductionSubproducto } },
      { provide: ModalController, useValue: { dismiss } },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const fixture = TestBed.createComponent(PesarArticuloBalanzaPage);
  const balanza = { codigo: '4' };
  for (const [name, value] of Object.entries({ balanza, article: { art_asociado: '33' }, ...inputs })) {
    fixture.componentRef.setInput(name, value);
  }
  const page = fixture.componentInstance;
  // If both taps were served, there would be more than three readings, and a production could get
  // the piece twice.
  await Promise.all([page['leerBalanza'](), page['leerBalanza']()]); // a double tap
  expect(readWeight).toHaveBeenCalledTimes(3);
  expect(saveProductionSubproducto).toHaveBeenCalledTimes(recorded);
  // Closing is a step of its own, and it hands over the weight rounded to three decimals: 1.23456
  // becomes 1.235.
  page['finalizar']();
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({ peso });
});
