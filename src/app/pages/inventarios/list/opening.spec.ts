/*
 * Runs refusal() through two tables. The first crosses the server's state of an inventory with
 * what the device knows of it, and checks whether it opens or which words turn it away. The second
 * looks at how those words name whoever holds the inventory, and that no token gets into them.
 * Each row sets only what differs from the shared inventory and the all-false TAPPED.
 */
import { expect, it } from 'vitest';

import { Inventario } from '../inventario';
import { refusal, Tapped } from './opening';

const INVENTORY: Inventario = {
  empresa: '1',
  restaurante: '3',
  almacen: '6',
  codigo: '801',
  nombre: 'Cámara',
};
const HELD = { app_device_nombre_bloqueo: 'Tablet bodega', client_id_bloqueo: 'tablet-7' };
const TAPPED: Tapped = { byTemplate: false, isOwn: false, isWaiting: false, hasTemplateCounts: false };

const LOCKED = 'Tablet bodega';
const TO_TEMPLATES = 'desde la opción de "Inventarios por plantilla"';

/**
 * All four are true, so a row can name a flag in shorthand and leave the others false.
 */
const [byTemplate, isOwn, isWaiting, hasTemplateCounts] = [true, true, true, true];
const withAssortments = { es_inventario_surtido: 'S' };

// A row without a third entry expects the inventory to open; otherwise the entry is only a piece
// of the message. Waiting counts turn the answer round: by template they refuse, else they open
// even an inventory that another device holds.
it.each<[state: Inventario['cargado_en_mip'], Partial<Tapped & Inventario>, said?: string]>([
  ['N', {}],
  ['N', { hasTemplateCounts }],
  ['O', {}],
  ['O', { hasTemplateCounts }],
  ['S', {}, LOCKED],
  ['S', { hasTemplateCounts }, LOCKED],
  ['S', { isOwn }],
  ['S', { isOwn, hasTemplateCounts }, TO_TEMPLATES],
  ['M', {}],
  ['M', { hasTemplateCounts }, TO_TEMPLATES],
  ['S', { isWaiting }],
  ['M', { isWaiting, hasTemplateCounts }],
  ['N', withAssortments],
  ['N', { byTemplate }],
  ['N', { byTemplate, ...withAssortments }, 'Debe utilizar la validación normal'],
  ['O', { byTemplate, ...withAssortments }, 'Debe utilizar la validación normal'],
  ['O', { byTemplate }, 'sólo 1 dispositivo'],
  ['O', { byTemplate, isOwn }, 'sólo 1 dispositivo'],
  ['S', { byTemplate }],
  ['S', { byTemplate, isOwn, hasTemplateCounts }],
  ['M', { byTemplate, hasTemplateCounts }],
  ['S', { byTemplate, isOwn, isWaiting }, 'E:COUNTS_TO_SEND_FIRST'],
])('an inventory in state %s, with %o, says %s', (cargado_en_mip, fields, said) => {
  // The fields go into both arguments, as a row may mix flags with fields of the inventory;
  // refusal() reads from each only what belongs there.
  const told = refusal({ ...INVENTORY, ...HELD, cargado_en_mip, ...fields }, { ...TAPPED, ...fields });
  if (said) expect(told).toContain(said);
  else expect(told).toBeUndefined();
});

// An empty online list falls back to the single device, and so does one that can't be parsed. In
// the online list, the empty nombre of b is left out while the number 2 of turno is shown.
it.each<[string, Partial<Inventario>, string]>([
  [
    'the device that has it',
    {
      ...HELD,
      app_device_token_bloqueo: 'SECRET',
      fecha_carga_mip: '2027-01-02 07:45:00',
      client_id_bloqueo_online: '[]',
    },
    'Inventario bloqueado por el dispositivo "Tablet bodega"<br>en la fecha 02/01/2027 07:45:00<br>"ID: tablet-7"',
  ],
  ['somebody', {}, 'Inventario bloqueado por el dispositivo'],
  [
    'all who count it online, without their tokens',
    {
      client_id_bloqueo_online: JSON.stringify([
        { client_id_bloqueo: 'a', token_dispositivo_bloqueo: 'SECRET', nombre: 'Ronda', turno: 2 },
        { client_id_bloqueo: 'b', app_device_token_bloqueo: 'SECRET', nombre: '' },
      ]),
    },
    'Dispositivo con el inventario bloqueado: <br>* client_id_bloqueo: a, nombre: Ronda, turno: 2<br>* client_id_bloqueo: b',
  ],
  ['the device, where the others can’t be read', { ...HELD, client_id_bloqueo_online: '[{' }, LOCKED],
])('names %s', (_, fields, said) => {
  // State S with isOwn false leads straight to the names of the holders, with no other sentence
  // before them.
  const told = refusal({ ...INVENTORY, cargado_en_mip: 'S', ...fields }, TAPPED);
  expect(told).toContain(said);
  expect(told).not.toContain('SECRET');
});
