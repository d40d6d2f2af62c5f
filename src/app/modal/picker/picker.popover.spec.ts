/*
 * Checks what the picker shows for articles and productions, and that a tap closes it with the
 * same object it was given. `open` renders the popover with the inputs of a test and reads back
 * its rows, notes and title. The mocks at the top are shared by the tests, so each test starts by
 * resetting them.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { beforeEach, expect, it, vi } from 'vitest';

import { EmployeesService } from '../../services/centre/employees.service';
import { Texts } from '../../services/texts';
import { FakeDevice } from '../../testing/fakes';
import { PickableProduction, PickerPopover } from './picker.popover';

const dismiss = vi.fn();
const getEmpleados = vi.fn();

beforeEach(() => {
  vi.resetAllMocks();
  // Must come after the reset, which also removes implementations: without a promise here,
  // `findNames` would fail on `.catch`.
  getEmpleados.mockResolvedValue([{ codigo: '4', nombre: 'Joan Ferrer' }]);
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: EmployeesService, useValue: { getEmpleados } },
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: Texts, useValue: { get: (key: string) => key, say: (words: string) => words } },
    ],
  });
});

async function open(inputs: Record<string, unknown>) {
  const fixture = TestBed.createComponent(PickerPopover);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  // `ngOnInit` starts `findNames` without awaiting it, so the names reach the signal after the
  // first rendering.
  await fixture.whenStable(); // the names of people come later
  const dialog = fixture.nativeElement as HTMLElement;
  const textOf = (element: Element) => element.textContent.replace(/\s+/g, ' ').trim();
  const rows = [...dialog.querySelectorAll<HTMLElement>('[appChoice]')];
  const notes = [...dialog.querySelectorAll('small')].map(textOf);
  return { rows, texts: rows.map(textOf), notes, title: textOf(dialog.querySelector('h1')!) };
}

// An empty `desc_corta` is passed over, so the first row reads `nombre`, "Yogur", and not "Otro".
// With no productions given, `findNames` returns before it asks for employees.
it('gives the very article that was tapped, by the first of its names', async () => {
  const articles = [
    { desc_corta: '', nombre: 'Yogur', nombre_articulo: 'Otro', codigo: '1' },
    { nombre_articulo: 'Yogur de limón', articulo: '2' },
  ];
  const { rows, texts, title } = await open({ articles, title: 'Seleccione Artículo' });
  expect([title, ...texts]).toEqual(['Seleccione Artículo', 'Yogur 1', 'Yogur de limón 2']);
  rows[1]!.click();
  expect(dismiss.mock.calls[0]![0]).toBe(articles[1]);
  expect(getEmpleados).not.toHaveBeenCalled();
});

// "0.000" counts as used up because it is compared as a number, while empty units are unknown and
// not zero. The employee code 4 finds the name stored under "4" because both sides are turned into
// strings.
it.each<[string, Partial<PickableProduction>, { isUsedUp?: boolean; notes?: string[] }]>([
  ['with all of it left', { unidades: '3', nombre_empleado: 'Ana' }, { notes: ['EMPLOYEE: Ana'] }],
  ['used up', { unidades: '0.000' }, { isUsedUp: true }],
  ['without its units', { unidades: '' }, {}],
  ['frozen', { desc_estado_articulo: 'Congelado' }, { notes: ['CURRENT_STATUS: Congelado'] }],
  ['of a person known by a code', { codigo_empleado: 4 }, { notes: ['EMPLOYEE: Joan Ferrer'] }],
])('a production %s', async (_, fields, { isUsedUp = false, notes: more = [] }) => {
  const production = { lote: 'L7', fecha: '2026-12-31', hora: '08:15', ...fields };
  const { rows, texts, notes, title } = await open({ productions: [production], lote: 'L7' });
  expect(title).toBe('SELECT LOT');
  expect(texts[0]).toContain('LOT: L7');
  expect(texts[0]!.includes('(Cant. 0)')).toBe(isUsedUp);
  expect(notes).toEqual(['DATE: 31/12/2026 08:15', ...more]);
  rows[0]!.click();
  expect(dismiss.mock.calls[0]![0]).toBe(production);
});
