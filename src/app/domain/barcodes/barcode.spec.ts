/*
 * Pins down how a scanned code turns into an article number, label data and a matching barcode
 * row. Codes of up to 13 characters are taken as plain; longer ones first go through
 * GS1128Barcode, whose error readBarcode passes on at exactly 14 characters and swallows beyond
 * that. The cases share no state, so their order doesn't matter.
 */
import { describe, expect, it } from 'vitest';

import {
  getArticleFromDataBarcode,
  getCodigosBarraPosibles,
  getDataFromBarcode,
  readBarcode,
  setDatosAdicionalesCodEan,
} from './barcode';
import { GS1128Barcode } from './gs1-128';

/**
 * Identifier 01 and its 14 digits; reading drops one leading zero, which leaves 8412345678905.
 */
const ARTICLE = '0108412345678905';

describe('plain codes', () => {
  // For 9638507 the digits weigh 3 and 1 in turn from the right: 21 + 0 + 15 + 8 + 9 + 6 + 27 =
  // 86, so the check digit is 4. A sum of 0 has to give 0, not 10.
  it.each([
    ['EAN-8 without check digit', '9638507', '96385074'],
    ['EAN-8', '96385074', '96385074'],
    ['internal code', '1234567890', '1234567890'],
    ['UPC without check digit', '03600029145', '036000291452'],
    ['EAN-13 without check digit', '400638133393', '4006381333931'],
    ['EAN-13', '4006381333931', '4006381333931'],
    ['check digit 0', '0000000', '00000000'],
    ['letters where a check digit is missing', 'CAJA-07', 'CAJA-07'],
    ['too long and no GS1-128', '990000000000000', '990000000000000'],
  ])('%s', (_, code, codEan13) => {
    expect(readBarcode(code)).toEqual({ codEan: code, codEan13 });
  });

  it('refuses 14 characters that are no GS1-128 code', () => {
    expect(() => readBarcode('99000000000000')).toThrow('Identificador de aplicación no encontrado');
  });

  // A code of 14 digits is only cut, to 12 and 13; no check digit is computed for it.
  it.each([
    ['9638507', ['9638507', '96385074']],
    ['96385074', ['96385074', '9638507']],
    ['1234567890', ['1234567890']],
    ['400638133393', ['400638133393', '4006381333931']],
    ['4006381333931', ['4006381333931', '400638133393']],
    ['12345678901234', ['12345678901234', '123456789012', '1234567890123']],
  ])('%s may be stored as %s', (code, candidates) => {
    expect(getCodigosBarraPosibles(code)).toEqual(candidates);
  });
});

describe('GS1-128 codes', () => {
  it('gives article, weight, expiry date and lot', () => {
    // The weight 3103 001250 is 1250 / 1000 = 1.25. The lot comes last because without a separator
    // it takes up to 20 characters of whatever follows.
    const code = `${ARTICLE}31030012501725123110L123`;
    expect(readBarcode(code)).toMatchObject({ codEan: '8412345678905', codEan13: code });
    expect(getDataFromBarcode(code)).toEqual({
      codEan: '8412345678905',
      peso: 1.25,
      lote: 'L123',
      fecha_caducidad: '2025-12-31',
    });
  });

  // Fields without a reader still consume their length, which is how the parser gets past 00, 11
  // and 13 to the article. The last digit of a weight's identifier sets the decimals: 3302 001500
  // is 15, 3100 000750 is 750.
  it.each<[string, string, Partial<GS1128Barcode>]>([
    ['a packaging unit keeps its first digit', '0118412345678902', { eanCode: '18412345678902' }],
    ['contained articles lose it', '0218412345678902', { eanCode: '8412345678902' }],
    ['skipped fields', `00${'1'.repeat(18)}1125010113250101${ARTICLE}`, { eanCode: '8412345678905' }],
    ['weights', '33020015003100000750', { peso_bruto: 15, peso: 750 }],
    ['weight that is no number', '310300A250', { peso: 0 }],
    [
      'quantity, state and line',
      '370000001291OK920007',
      { cantidad: '00000012', estado: 'OK', numlin: '0007' },
    ],
    ['a short lot runs on', '10L1233103001250', { lote: 'L1233103001250', peso: 0 }],
    ['but for a separator', '\x1d10L123\x1d3103001250\x1d', { lote: 'L123', peso: 1.25 }],
  ])('%s', (_, code, expected) => {
    expect(GS1128Barcode.parseGS1128(code)).toMatchObject({ ...expected, codigo_128: code });
  });

  // 32 is looked up by two digits and 3113 by four, and neither is in the table.
  it('refuses weights in other units', () => {
    expect(() => GS1128Barcode.parseGS1128('3203001250')).toThrow(
      'Identificador de aplicación no encontrado',
    );
    expect(() => GS1128Barcode.parseGS1128('3113001250')).toThrow(
      'Identificador de aplicación no encontrado',
    );
  });

  // Day 00 becomes the last of the month, so 240200 gives 29 February. Impossible dates end as
  // null, not as an error, and year 99 is read as 2099.
  it.each([
    ['', null],
    ['17240200', '2024-02-29'],
    ['17251300', null],
    ['17250230', null],
    ['1725', null],
    ['15991231', '2099-12-31'],
  ])('expiry date of "%s" is %s', (code, date) => {
    expect(GS1128Barcode.parseGS1128(code).getFechaCaducidad()).toBe(date);
  });

  it('passes on only what the label says', () => {
    expect(setDatosAdicionalesCodEan(getDataFromBarcode(`${ARTICLE}10L1`))).toEqual({ lote: 'L1' });
    expect(setDatosAdicionalesCodEan({ codEan: '1' })).toEqual({});
  });
});

describe('article of a scanned code', () => {
  // The null and empty rows stand first, so a lookup that wrongly matched them would return them
  // before the real article.
  const rows = [
    { cod_art: 'none', cod_ean: null },
    { cod_art: 'empty', cod_ean: '' },
    { cod_art: 'tomato', cod_ean: '8412345678900' },
    { cod_art: 'salt', cod_ean: '9638507' },
  ];

  // Codes longer than 8 compare 12 digits, others 7, so the differing check digits 5 and 0 of the
  // tomato don't count. Ten digits can't equal twelve.
  it.each([
    ['8412345678905', 'tomato'],
    ['841234567890', 'tomato'],
    ['96385074', 'salt'],
    ['8412345678', undefined],
    ['', undefined],
  ])('"%s" is %s', (codEan, article) => {
    expect(getArticleFromDataBarcode(rows, { codEan })?.cod_art).toBe(article);
  });
});
