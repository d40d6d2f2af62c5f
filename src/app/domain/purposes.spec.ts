/*
 * Pins what depends on the purpose an employee is chosen for: the filter that asks for
 * productions, and who is turned away. Page names go through purposeOf into productionsQuery in
 * the first table; in the second, withCounts adds the counts that isRefused then judges.
 */
import { describe, expect, it } from 'vitest';

import { isRefused, productionsQuery, purposeOf, withCounts } from './purposes';

const employee = (codigo: string) => ({ codigo, nombre: `Empleado ${codigo}` });
const [ana, luis] = [employee('1'), employee('2')];
/**
 * The middle code is not all digits, so it goes in as a quoted text and its brackets stay inside
 * the quotes.
 */
const OPEN =
  'codigo_empleado in (1, "1) or (1=1", 2) and ifnull(finalizada, "") != "S" and ifnull(anulada, "") != "S"';

describe('the productions that count', () => {
  // "constructor" is no page: the lookup in a Map finds nothing for it, so the plain query
  // results.
  it.each([
    ['production', { where: OPEN }],
    ['pauseProduction', { where: `${OPEN} and ifnull(pausada, "") != "S"` }],
    [
      'resumeProduction',
      { where: `${OPEN} and (ifnull(pausada, "") = "S" or ifnull(idBalanza, "0") not in ("0", ""))` },
    ],
    ['modifyMateriaPrima', { where: OPEN, omitir_producciones_articulo_seleccion: true }],
    ['constructor', { where: OPEN }],
  ])('%s', (page, query) => {
    expect(productionsQuery([ana, employee('1) or (1=1'), luis], purposeOf(page))).toEqual(query);
  });
});

describe('who is refused', () => {
  // Codes match as text, so 1 and "1" both count for the first employee, while "9" belongs to
  // nobody listed: counts 2 and 0.
  const rows = [{ codigo_empleado: 1 }, { codigo_empleado: '1' }, { codigo_empleado: '9' }];
  // An undefined count means the reply told nothing and refuses nobody; a count of 0 does, where
  // productions are needed.
  it.each([
    ['those without productions', 'endProduction', rows, [2, 0], ['2']],
    ['everybody when there is no production', 'endProduction', [], [0, 0], ['1', '2']],
    ['nobody where productions are not needed', 'cancelProduction', rows, [2, 0], []],
    ['nobody when the reply is a number', 'endProduction', 3, [undefined, undefined], []],
    ['nobody when its rows name no employee', 'endProduction', [{ total: 0 }], [undefined, undefined], []],
  ])('%s', (_, page, reply, counts, refused) => {
    const listed = withCounts([ana, luis], reply);
    expect(listed.map(({ numProducciones }) => numProducciones)).toEqual(counts);
    expect(listed.filter((one) => isRefused(one, purposeOf(page))).map(({ codigo }) => codigo)).toEqual(
      refused,
    );
  });
});
