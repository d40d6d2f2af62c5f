/*
 * Lists the inventories of a restaurant and records which devices hold each one. Both PUT routes
 * run the same way: find the inventory, work out the asking device, change its `bloqueos`, answer
 * with the fresh header. The lock route checks the other holders before it writes, since `hold`
 * itself checks nothing but the client identifier.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { select } from '../../api/select.ts';
import { day, time } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { BloqueoInventario, Inventario } from '../../data/inventories.ts';
import {
  askingDevice,
  findInventory,
  holdsIt,
  INVENTORIES,
  INVENTORY_KEY,
  isOn,
  refuseHeld,
  type AskingDevice,
} from './lookup.ts';
import { header } from './records.ts';

interface LockRequest {
  from_online_to_offline?: boolean;
  multiple_agents_enabled?: boolean;
  bloqueo_total?: boolean;
}

/** Which inventories there are, and who counts them. */
export const inventories: Family = (api, data) => {
  api.get(`${INVENTORIES}/RecepcionInventarios/:empresa{[0-9]+}/:restaurante{[0-9]+}/:almacen?`, (c) => {
    const { empresa, restaurante, almacen } = c.req.param();
    const found = data.inventories.filter(
      (one) =>
        one.empresa === empresa && one.restaurante === restaurante && (!almacen || one.almacen === almacen),
    );
    return c.json({
      almacenes: select(data.warehouses, {
        ...{ empresa, restaurante, active_only: 'true', atributos_devolver: 'almacen,nombre' },
      }),
      isActivoOfflineVariosAgentes: data.parameters.tov_zantivo_inventario_offline_varias_personas === 'S',
      objInventarios: found.map((one) => header(data, one)),
    });
  });

  api.put(`${INVENTORIES}/bloquea${INVENTORY_KEY}`, (c) => {
    const inventory = findInventory(data, c.req.param());
    const device = askingDevice(c);
    const wanted = c.get('body') as LockRequest;
    // Both flags are needed to make an agent; `multiple_agents_enabled` alone changes nothing.
    const agent = isOn(wanted.from_online_to_offline) && isOn(wanted.multiple_agents_enabled);
    if (isOn(wanted.bloqueo_total) || (isOn(wanted.from_online_to_offline) && !agent)) {
      // 'S' shuts everyone else out, so a lock of another device in any of these three ways stops
      // it. In the other branch only another's 'S' does, and 'M' and 'O' live side by side.
      refuseHeld(inventory, device, ['S', 'M', 'O']);
      hold(data, inventory, device, 'S');
    } else {
      refuseHeld(inventory, device);
      // Read before `hold`, which drops the device's own locks: a device on 'M' that asks again
      // without flags stays on 'M' instead of turning to 'O'.
      const isAgent = inventory.bloqueos.some((one) => one.tipo === 'M' && holdsIt(one, device));
      hold(data, inventory, device, agent || isAgent ? 'M' : 'O');
    }
    return c.json(header(data, inventory));
  });

  api.put(`${INVENTORIES}/desbloquea${INVENTORY_KEY}`, (c) => {
    const inventory = findInventory(data, c.req.param());
    release(inventory, askingDevice(c));
    return c.json(header(data, inventory));
  });
};

/** A device holds an inventory in one way at a time. */
export function hold(
  { devices }: RestaurantGroup,
  inventory: Inventario,
  device: AskingDevice,
  tipo: BloqueoInventario['tipo'],
): void {
  release(inventory, device);
  inventory.bloqueos.push({
    ...{ tipo, client_id_bloqueo: device.client, token_dispositivo_bloqueo: device.token },
    nombre:
      devices.find(({ record }) => record.token_config === device.token)?.record.nombre ?? 'Dispositivo',
    fecha: `${day()} ${time()}`,
  });
}

function release(inventory: Inventario, device: AskingDevice): void {
  // Without a client, `holdsIt` would fall back on the token and drop the locks of other devices
  // that share it. `hold` passes through here too, before it adds its lock.
  if (!device.client) refuse(400, 'Falta el identificador del dispositivo');
  inventory.bloqueos = inventory.bloqueos.filter((one) => !holdsIt(one, device));
}
