/*
 * Checks both halves of resolve.ts against one small inventory: meaningOf for the lines and the
 * notice of a code, amountsOf for weight, lot and units. Codes go through the real readBarcode
 * first, so these cases also depend on how it splits labels.
 */
import { describe, expect, it } from 'vitest';

import { readBarcode } from '../../../domain/barcodes/barcode';
import { CodigosEan, ValidacionInventario } from '../inventario';
import { amountsOf, meaningOf } from './resolve';

/**
 * A code given as plain text stands for 1 unit; a pair names its units. The cast lets a line have
 * just the fields that the lookup uses.
 */
const line = (articulo: string, ...codes: (string | [string, number])[]) =>
  ({
    articulo,
    cods_ean: codes.map((code) => {
      const [cod_ean, unidades] = typeof code === 'string' ? [code, 1] : code;
      return { cod_ean, unidades };
    }),
  }) as ValidacionInventario;

const OIL = '8412345000609';
const YOGURT = '8412345750022';
const lines = [
  line('60', OIL),
  line('74'),
  line('5001', '841234550010', ['8412345650018', 6], '12345670'), // the first without its check digit
  line('5002', YOGURT),
  line('5003', YOGURT, ''),
  line('5004', 'CAJA-071'),
  line('5005', ['1841234565001', 12]), // of a box
  ...[null, ''].map((cods_ean) => ({ articulo: '5006', cods_ean }) as ValidacionInventario),
];

const article = (cod_art: string, situacion = 'A') => ({ cod_art, nombre: `Artículo ${cod_art}`, situacion });
/**
 * What the server knows, by barcode. Articles 8 and 9 have no line above, and a situacion other
 * than A counts as withdrawn.
 */
const codes: CodigosEan = {
  [OIL]: [article('60', 'B')],
  [YOGURT]: [article('5002'), article('5003', 'B'), article('9')],
  '841234550010': [article('5001')],
  '7000000000017': [article('8')],
  '7000000000024': [article('8'), article('9', 'B')],
  '7000000000031': [article('8', 'B'), article('9', 'B')],
  '7000000000048': [],
  '7000000000055': [article('8', 'B')],
};

describe('the lines of a code', () => {
  it.each([
    ['its own', '8412345650018', ['5001']],
    ['kept without check digit', '8412345500104', ['5001']],
    ['read without check digit', '841234500060', ['60']],
    ['short', '1234567', ['5001']],
    ['of a box, kept without check digit', '011841234565001410L7', ['5005']],
    ['a long code that begins like a short one', '1234567000008', []],
    ['shared', YOGURT, ['5002', '5003']],
    ['a piece that was produced here', '2600074012506', ['74']],
    ['a short code that begins like such a piece', '26000746', []],
    ['a GS1-128 label', `010${OIL}10L7`, ['60']],
    ['a GS1-128 label without an article', '10L7-0000000000', []],
    ['with letters', 'CAJA-071', ['5004']],
    ['with letters, of another box', 'CAJA-072', []],
    ['nothing', '', []],
  ])('%s: %s', (_, code, articles) => {
    // Without the third argument no article is known as withdrawn, so the shared code finds both
    // 5002 and 5003 here.
    const { lines: found } = meaningOf(readBarcode(code), lines);
    expect(found.map(({ articulo }) => articulo)).toEqual(articles);
  });

  it('passes over withdrawn articles where another one shares the code', () => {
    // Three articles share the code, so the withdrawn 5003 is dropped and 5002, at index 3,
    // remains. toEqual ignores a notice that is undefined.
    expect(meaningOf(readBarcode(YOGURT), lines, codes)).toEqual({ lines: [lines[3]] });
  });
});

// The third column matters as much as the code: an empty object means that the server sent no
// barcodes, which is said, whereas undefined means that it wasn't asked, and nothing is said. The
// code "constructor" would find an inherited property if keys weren't looked up with
// Object.hasOwn.
it.each<[string, string, CodigosEan | undefined, string | RegExp | undefined]>([
  ['a withdrawn article is counted all the same', OIL, codes, /"Artículo 60" \(60\).*está desactivado$/],
  ['a line was found by a spelling that the server lacks', '8412345650018', codes, undefined],
  [
    'unknown',
    '7000000000000',
    codes,
    'El código de barras "7000000000000" no está asignado a ningún artículo',
  ],
  [
    'an article without a line',
    '7000000000017',
    codes,
    /\(8\) pero este artículo no está en este inventario$/,
  ],
  ['a withdrawn one without a line', '7000000000055', codes, /no está en este inventario$/],
  ['several without a line', '7000000000024', codes, /asignado a varios artículos, pero ninguno está/],
  [
    'all of them withdrawn',
    '7000000000031',
    codes,
    /^Todos los artículos.*7000000000031 están desactivados$/,
  ],
  ['of no article', '7000000000048', codes, undefined],
  ['a name that every object has', 'constructor', codes, /"constructor" no está asignado/],
  ['the server has sent no barcodes', '7000000000017', {}, 'NO SE HA RECUPERADO NINGUN CÓDIGO DE BARRAS'],
  ['the device alone knows none', '7000000000017', undefined, undefined],
])('what is said of a code: %s', (_, code, known, notice) => {
  const said = meaningOf(readBarcode(code), lines, known).notice;
  // toMatch needs text, so silence is checked apart. A plain string only has to be contained in
  // the notice, not equal to it.
  if (notice === undefined) expect(said).toBeUndefined();
  else expect(said).toMatch(notice);
});

it.each([
  ['a single piece', OIL, { peso: 0, lote: '', cantidad: 1 }],
  ['a package', '8412345650018', { peso: 0, lote: '', cantidad: 6 }],
  ['a piece by its weight', '2600074012506', { peso: 1.25, lote: '', cantidad: 0 }],
  ['a piece of a single gram', '2600074000015', { peso: 0, lote: '', cantidad: 0 }],
  [
    'a label with a quantity',
    '01084123456500183103001500370000001210L7',
    { peso: 1.5, lote: 'L7', cantidad: 12 },
  ],
  ['a label of a package', '0108412345650018310300150010L7', { peso: 1.5, lote: 'L7', cantidad: 6 }],
])('what a reading counts: %s', (_, code, amounts) => {
  const data = readBarcode(code);
  // Units belong to the barcode of a line, so the line has to be found first; each code in this
  // table finds one.
  const [found] = meaningOf(data, lines).lines;
  expect(amountsOf(data, found!)).toEqual(amounts);
});
