/*
 * Mounts one card in a host button whose device is always "tablet" and checks which notice each
 * order shows. Every row expects one text at most, gathered from three places in the rendered
 * card.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';

import { PedidoCompra } from '../../../models/pedido-compra';
import { Texts } from '../../../services/texts';
import { OrderCard } from './order-card';

@Component({
  imports: [OrderCard],
  template: `<button appOrderCard device="tablet" [order]="order">7 €</button>`,
})
class Host {
  order!: PedidoCompra;
}

const MAILED = { enviar: 'E', direccion_envio_mail: 'pedidos@example.com' };
/**
 * Built on a mailed order, so that the hold is the only notice left to show.
 */
const HELD = { ...MAILED, bloqueado_validando_pedido: 'S' };

it.each<[Partial<PedidoCompra>, said: string | undefined]>([
  [MAILED, undefined],
  [{ ...MAILED, direccion_envio_mail: '' }, 'ORDER_NOT_MAILED'],
  [{ ...MAILED, enviar: 'N' }, 'ORDER_NOT_MAILED'],
  [{ ...HELD, client_id_bloqueo: 'tablet' }, 'ORDER_HELD_HERE'],
  [{ ...HELD, client_id_bloqueo: 'phone' }, 'ORDER_HELD_ELSEWHERE'],
  [{ ...MAILED, client_id_bloqueo: 'phone' }, undefined],
  [{ ...MAILED, observ_logistica: 'Frío <b>&lt; 4</b><img src=x onerror=alert(1)>' }, 'Frío < 4'],
])('an order with %o says %s', async (fields, said) => {
  // The stub hands each key back, so the rows expect keys instead of translated words.
  TestBed.configureTestingModule({
    providers: [{ provide: Texts, useValue: { get: (key: string) => key } }],
  });
  const host = TestBed.createComponent(Host);
  host.componentInstance.order = { numped: '7', empresa: '1', restaurante: '1', ...fields };
  await host.whenStable();
  const card = host.nativeElement as HTMLElement;
  const told = [
    card.querySelector('s')?.getAttribute('aria-label'),
    card.querySelector('.state')?.textContent,
    card.querySelector('.remarks')?.textContent,
  ];
  // All three places are compared together: a notice too many fails the row just as a missing one
  // does.
  expect(told.filter(Boolean).map((text) => text?.trim())).toEqual(said ? [said] : []);
});
