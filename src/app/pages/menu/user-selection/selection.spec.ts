/*
 * Covers the decisions behind the user selection without opening a page. Each case describes the
 * way to the page as a Road, lets selectionOf turn it into a Selection, and checks what follows
 * from that: the query for the users, the centre and its lock, and whether a password is needed.
 * The record to keep and the allowed types are checked on a user alone.
 */
import { describe, expect, it } from 'vitest';

import { allowedTypes, needsPassword, recordToKeep, Road, selectionOf, usersQuery } from './selection';

const PORT = { empresa: '1', codigo: '2', nombre: 'Puerto' };
const MARKET = { empresa: '1', codigo: '3', nombre: 'Mercado' };
const ZONE = { codigo: '7', nombre: 'Cámaras' };
/**
 * A way with nothing decided yet. The first restaurant has Puerto's code 2 but belongs to company
 * 4, so a search by code alone would find the wrong one.
 */
const road = (way: Partial<Road>): Road => ({
  address: {},
  device: { cod_empresa: '1', cod_restaurante: '2' },
  restaurants: [{ ...PORT, empresa: '4' }, PORT, MARKET],
  ...way,
});

describe('the users listed', () => {
  // The query when no centre is known; the others add to it.
  const everywhere = { offset: 0, limit: 150, active_only: true };
  const inPort = { ...everywhere, empresa: '1', restaurante: '2' };
  const inMarket = { ...everywhere, empresa: '1', restaurante: '3' };
  const market = { cod_empresa: '1', cod_restaurante: '3' };

  // Each row gives the way, the query and the centre's name. An undefined name means no centre at
  // all; '' means a centre known by its codes but not among the user's restaurants. An order
  // option counts only as C or V and with a next page waiting; without that the device's centre
  // isn't used either.
  it.each<[string, Partial<Road>, object, string | undefined]>([
    ['for purchase orders', { orderOption: 'C', orderNext: '/x' }, { ...inPort, option: 'C' }, 'Puerto'],
    ['for sell orders', { orderOption: 'V', orderNext: ['/x', ''] }, { ...inPort, option: 'V' }, 'Puerto'],
    ['for tasks, as no order is waiting', { orderOption: 'C', isForToday: true }, everywhere, undefined],
    ['for tasks, the option being unknown', { orderOption: 'X', orderNext: '/x' }, everywhere, undefined],
    [
      'of the centre and zone chosen for today’s tasks',
      { isForToday: true, address: market, taskZone: ZONE, taskRestaurant: PORT },
      { ...inMarket, idZona: '7' },
      'Mercado',
    ],
    [
      'of every centre when the address names no company',
      { isForToday: true, address: { ...market, cod_empresa: '0' }, taskZone: ZONE },
      everywhere,
      undefined,
    ],
    [
      'of the centre whose tasks are taken along, whatever the address names',
      { isForToday: false, taskRestaurant: PORT, address: market, taskZone: ZONE },
      { ...inPort, idZona: '7' },
      'Puerto',
    ],
    [
      'of a centre that isn’t the logged user’s',
      { isForToday: true, address: { cod_empresa: '1', cod_restaurante: '8' } },
      { ...everywhere, empresa: '1', restaurante: '8' },
      '',
    ],
  ])('%s', (_, way, query, name) => {
    const selection = selectionOf(road(way));
    expect(usersQuery(selection)).toEqual(query);
    expect(selection.centre?.nombre).toBe(name);
    // The centre is locked exactly when the way has settled one, even one without a name.
    expect(selection.isLocked).toBe(name !== undefined);
  });
});

describe('a chosen user', () => {
  const user = { codigo: '5', nombre: 'rosa', empresa: '1', restaurante: '2', tipo_usuario: '3' };

  // Tasks and orders look at different fields and letters: 'P' in the first asks for tasks, 'S' in
  // the second for orders. The 'S' in the first field of the second row must not ask for tasks.
  it.each([
    [{ tov_audit_mostrar_en_tareas_de_hoy: 'P', tov_zantivo_pedir_password_pedidos: 'N' }, true, false],
    [{ tov_audit_mostrar_en_tareas_de_hoy: 'S', tov_zantivo_pedir_password_pedidos: 'S' }, false, true],
    [{}, false, false],
  ])('%o is asked for the password for tasks: %s, for orders: %s', (fields, forTasks, forOrders) => {
    const needs = (way: Partial<Road>) => needsPassword({ ...user, ...fields }, selectionOf(road(way)));
    expect(needs({ isForToday: true })).toBe(forTasks);
    expect(needs({ orderOption: 'C', orderNext: '/x' })).toBe(forOrders);
  });

  it('is kept without the digest of the password', () => {
    expect(recordToKeep({ ...user, encoded_password: 'a9993e' })).toEqual(user);
  });

  it('does the tasks of the allowed types', () => {
    const TYPE = { codigo: '3', nombre: 'Encargados' };
    // The list is wrapped once more, hence the double brackets; a user without the field gives an
    // empty list.
    expect(allowedTypes({ ...user, tov_audit_tipos_usuario_permitidos: [TYPE] })).toBe(
      '[[{"codigo":"3","nombre":"Encargados"}]]',
    );
    expect(allowedTypes(user)).toBe('[]');
  });
});
