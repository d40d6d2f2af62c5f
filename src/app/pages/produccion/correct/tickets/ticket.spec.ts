/*
 * Renders a ticket from a plain piece with a few fields changed per row, and compares the texts it
 * shows with the expected ones. The texts service hands back the key it is asked for, so the
 * expectations hold keys and not translations.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { ProduccionSubproductoDetalle } from '../../../../models/produccion';
import { Texts } from '../../../../services/texts';
import { Ticket } from './ticket';

/**
 * The print time of zeros makes the ticket fall back on the creation time, which is why CREATED
 * stands in the rows that do not set another.
 */
const PIECE = {
  num_det: '3',
  peso: 1.25,
  unidades: '1',
  precio: 8.5,
  num_caja: '0',
  codigo_precinto: '',
  fecha_creacion: '2027-01-05 08:30:09',
  fecha_hora_impresion: '0000-00-00 00:00:00',
} as unknown as ProduccionSubproductoDetalle;
const FIGURES = ['Name: 77 (3)', 'WEIGHT: 1,250 KGs'];
const CREATED = 'PRINT_TIME: 05/01/2027 08:30:09';
const PRICE = ['PRICE: 8,50 €', 'UNITS: 1'];

it.each([
  ['a piece', {}, ['REVOKE', ...FIGURES, ...PRICE, CREATED]],
  [
    'a sealed piece in a box',
    { codigo_precinto: 'BR1', codigo_precinto_seleccion: 'BR2', num_caja: '4' },
    ['REVOKE', ...FIGURES, 'PRECINTO: BR1', 'PRECINTO_SELECCION: BR2', 'C4', ...PRICE, CREATED],
  ],
  [
    'a printed tare',
    { es_tara: 'S', fecha_hora_impresion: '2027-01-05 09:00:00' },
    ['REVOKE', ...FIGURES, 'PRINT_TIME: 05/01/2027 09:00:00'],
  ],
  ['an annulled piece', { anulada: 'S' }, ['REVOKED', ...FIGURES, ...PRICE, CREATED]],
])('shows %s, which can be marked until it is annulled', async (_, more, lines) => {
  TestBed.configureTestingModule({
    providers: [{ provide: Texts, useValue: { get: (key: string) => key } }],
  });
  const fixture = TestBed.createComponent(Ticket);
  fixture.componentRef.setInput('name', 'Name');
  fixture.componentRef.setInput('number', 77);
  fixture.componentRef.setInput('ticket', { ...PIECE, ...more });
  await fixture.whenStable();
  const ticket = fixture.nativeElement as HTMLElement;
  // The elements come in the order of the page, so a row fixes the order of the lines too.
  const shown = [...ticket.querySelectorAll('.mark, .figure, .more > *')].map((one) =>
    one.textContent.trim(),
  );
  expect(shown).toEqual(lines);
  // The presence of the key is what counts, so a row may name `anulada` only to set it to 'S'.
  expect(ticket.querySelector('input')?.disabled).toBe('anulada' in more);
});
