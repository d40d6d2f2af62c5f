/*
 * Pins down the exact condition strings sent to the server, and which typed texts count as an
 * article's code.
 */
import { describe, expect, it } from 'vitest';

import { named, ofSubfamily, textQuery } from './queries';

describe('what the server is asked for', () => {
  const MORE = " tipo_articulo != 'C' ";

  it('nothing in a code ends its quotes', () => {
    expect(ofSubfamily('1" or "1"="1', '2\\', MORE)).toBe(
      `familia = "1\\" or \\"1\\"=\\"1" and subfamilia = "2\\\\" and situacion != "B" and ${MORE}`,
    );
  });

  // Number drops the spaces and leading zeros and works out exponents, so -1.5e2 goes out as -150.
  it.each([
    ['123', 'maeart.codigo = 123'],
    [' 0042 ', 'maeart.codigo = 42'],
    ['-1.5e2', 'maeart.codigo = -150'],
  ])('%s is a code', (text, condition) => {
    const query = { filtro_articulo: '', where: `situacion != "B" and ${MORE} and ${condition}` };
    expect(textQuery(text, MORE)).toEqual(query);
  });

  // 1e999 fits the number pattern but overflows to Infinity, and the finite check turns it back
  // into a text. 0x10 fails the pattern, though Number would read it as 16.
  it.each(['abc', '12 or 1=1', '0x10', '1e999', 'Infinity', '   ', '1.2.3'])('%s is a text', (text) => {
    expect(textQuery(text, '')).toEqual({ filtro_articulo: text, where: 'situacion != "B"' });
  });
});

it('a name is found by any part of it, in any case, with or without accents', () => {
  const [caldo, salsa] = [{ name: 'caldo de ave' }, { name: 'salsa' }];
  expect(named([caldo, salsa], 'AVE')).toEqual([caldo]);
  expect(named([caldo, salsa], 'SÁL')).toEqual([salsa]);
  expect(named([caldo, salsa], '')).toEqual([caldo, salsa]);
});
