/*
 * Checks how the raw answers of three scale models become kilograms with a stability flag, or
 * undefined. The model is chosen by its list position as text, both for parsing an answer and for
 * the request that is sent.
 */
import { describe, expect, it } from 'vitest';

import { directScaleOptions, parseDirectReading, scaleModels } from './direct-scale';

const [DIGI, METTLER, DINI] = ['0', '1', '2'];

describe('parseDirectReading', () => {
  // Spaces go and a comma turns into a point, so "- 0,015" is read as -0.015; grams are divided by
  // 1000.
  it.each([
    [DIGI, '\0\r  1.235\r  0.000', { stable: true, weight: 1.235 }],
    [DIGI, '\x01\r  1.180\r  0.000', { stable: false, weight: 1.18 }],
    [DIGI, '\0\r0 12.345\r4  0.500', { stable: true, weight: 12.345 }], // with header digits
    [DIGI, '\0\r001.235\r000.000', { stable: true, weight: 1.235 }],
    [DIGI, '\0\r- 0,015\r  0.000', { stable: true, weight: -0.015 }],
    [METTLER, 'S S      1.235 kg', { stable: true, weight: 1.235 }],
    [METTLER, 'S D      1.180 kg', { stable: false, weight: 1.18 }],
    [METTLER, 'S S     -1235 g', { stable: true, weight: -1.235 }],
    [DINI, 'ST,GS,   1.235,kg', { stable: true, weight: 1.235 }],
    [DINI, 'US,NT,  -0.020,kg', { stable: false, weight: -0.02 }],
    [DINI, 'ST,GS,    1235, g', { stable: true, weight: 1.235 }],
  ])('model %s reads %j', (model, data, reading) => {
    expect(parseDirectReading(data, model)).toEqual(reading);
  });

  // The pattern lets 1.2.35 through, and the number check after it refuses it. OL fits neither ST
  // nor US.
  it.each([
    [DIGI, '  1.235\r  0.000'], // doesn't say whether the weight rests
    [DIGI, '35\r  0.000'], // the tail of an answer
    [METTLER, 'S +'],
    [METTLER, 'S I'],
    [METTLER, 'S S      2.720 lb'],
    [METTLER, 'S S            kg'],
    [DINI, 'OL,GS,   0.000,kg'],
    [DINI, 'ERR04'],
    [DINI, 'ST,GS, 1.2.35,kg'],
    [DINI, undefined],
  ])('model %s finds no weight in %j', (model, data) => {
    expect(parseDirectReading(data, model)).toBeUndefined();
  });
});

// Moving an entry would make a remembered position send another model's request.
it('keeps the place of every model, which devices remember', () => {
  expect(scaleModels).toEqual(['Digi DS-425', 'Mettler Toledo MT-SICS', 'Dini Argeo DFW']);
  expect(scaleModels.map((_, at) => directScaleOptions('COM3', String(at)).request)).toEqual([
    '',
    'SI\r\n',
    'READ\r\n',
  ]);
});
