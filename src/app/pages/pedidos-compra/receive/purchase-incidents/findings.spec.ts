/*
 * Runs the rules for purchase incidents through tables of cases. The first table hands valuesOf
 * the forms in which the choices may arrive and expects a list that is never empty. The second
 * passes one finding through problemOf and, where no problem is expected, on to toldToServer, the
 * same order in which the modal calls them.
 */
import { describe, expect, it } from 'vitest';

import { IncidenciaCompra, ValorIncidencia } from '../../../../models/pedido-compra';
import { problemOf, toldToServer, valuesOf } from './findings';

const LATE: ValorIncidencia = { codigo: '1', valor: 'Con retraso', pedir_motivo: 'N' };
const OTHER: ValorIncidencia = { codigo: '3', valor: 'Otro', pedir_motivo: 'S' };
/**
 * Equal in content to the fallback that valuesOf gives when it finds no values. Having no codigo,
 * it is told to the server by its valor.
 */
const NAMELESS: ValorIncidencia = { valor: 'OTRO', pedir_motivo: 'S' };

it.each<[string, IncidenciaCompra['valores'], ValorIncidencia[]]>([
  ['a list', [LATE], [LATE]],
  ['its JSON text', JSON.stringify([LATE, OTHER]), [LATE, OTHER]],
  ['an empty list', '[]', [NAMELESS]],
  ['an empty text', '', [NAMELESS]],
  ['nothing', null, [NAMELESS]],
  ['what is no list', '{"1":', [NAMELESS]],
])('offers the values of %s', (_, valores, values) => {
  expect(valuesOf({ valores })).toEqual(values);
});

describe('an incident that came up', () => {
  const NO_REASON = 'A:PURCHASE_INCIDENTS_EMPTY_REASON';
  it.each<[string, Partial<IncidenciaCompra>, ValorIncidencia | undefined, string, string | object]>([
    ['nothing chosen', {}, undefined, 'tarde', 'A:PURCHASE_INCIDENTS_INVALID_OPTION'],
    ['a value that says it all', { pedir_motivo: 'N' }, LATE, '', { desc_valor: '1', incidentDetail: '1' }],
    ['a reason that may be missing', {}, LATE, '', { desc_valor: '1', incidentDetail: '' }],
    ['a reason that is always a must', { pedir_motivo: 'O' }, LATE, ' ', NO_REASON],
    ['one that is a must with this value', { obligatoria: 'S' }, OTHER, '', NO_REASON],
    ['the same of a type without reasons', { pedir_motivo: 'N', obligatoria: 'S' }, OTHER, '', NO_REASON],
    ['the same with another value', { pedir_motivo: 'N', obligatoria: 'S' }, LATE, '', { desc_valor: '1' }],
    [
      'a reason',
      { obligatoria: 'S' },
      OTHER,
      ' Vuelca ',
      { desc_valor: '3', otherIsSelected: true, incidentDetail: 'Vuelca' },
    ],
    ['a value without a code', {}, NAMELESS, '', { desc_valor: 'OTRO' }],
    ['a code that is a number', {}, { ...LATE, codigo: 7 as never }, '', { desc_valor: '7' }],
  ])('with %s', (_, type, value, reason, outcome) => {
    // The fields of the case come last and override these. With pedir_motivo 'S' alone a reason is
    // optional.
    const incident = { codigo: '2', nombre: 'Embalaje dañado', pedir_motivo: 'S', ...type };
    const finding = { isChecked: true, value, reason };
    const problem = problemOf(incident, finding);
    // A text as outcome is the key of the expected problem, and such a finding is never turned
    // into a record.
    if (typeof outcome === 'string') return expect(problem).toBe(outcome);
    expect(problem).toBeUndefined();
    // Matches only the fields that the case names, so others such as otherIsSelected may differ
    // unnoticed.
    expect(toldToServer(incident, finding)).toMatchObject({ ...incident, isChecked: true, ...outcome });
  });

  it('is not told once its mark is taken back', () => {
    const incident = { codigo: '2', nombre: 'Embalaje dañado', pedir_motivo: 'O' };
    // Ticked, this would be refused, as 'O' demands a reason and there is none.
    const finding = { isChecked: false, value: LATE, reason: '' };
    expect(problemOf(incident, finding)).toBeUndefined();
    // The value is still chosen in the finding, yet no desc_valor may reach the record.
    expect(toldToServer(incident, finding)).toEqual({ ...incident, isChecked: false });
  });
});
