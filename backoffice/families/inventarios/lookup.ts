import type { Middleware } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { BloqueoInventario, Inventario, LineaInventario } from '../../data/inventories.ts';
import { NO_SHELF } from '../../goods/inventory-counts.ts';

export const INVENTORIES = '/ElementoGestion/Inventario';
export const COUNTS = `${INVENTORIES}/ValidacionInventario` as const;
/** How a path names one of them. */
export const INVENTORY_KEY = '/:empresa{[0-9]+}/:restaurante{[0-9]+}/:almacen/:codigo{[0-9]+}';

export type Code = string | number | null | undefined;

/** Who asks; some calls say it in their header alone. */
export interface AskingDevice {
  client: string;
  token: string;
}

interface DeviceFields {
  client_id_bloqueo?: string;
  app_device_token_bloqueo?: string;
}

export const findInventory = (
  { inventories }: RestaurantGroup,
  {
    empresa,
    restaurante,
    almacen,
    codigo,
  }: Pick<Inventario, 'empresa' | 'restaurante' | 'almacen' | 'codigo'>,
): Inventario =>
  inventories.find(
    (one) =>
      one.empresa === empresa &&
      one.restaurante === restaurante &&
      one.almacen === almacen &&
      one.codigo === codigo,
  ) ?? refuse(404, `No existe el inventario ${codigo}`);

export const findLine = ({ lineas, codigo }: Inventario, articulo: Code): LineaInventario =>
  lineas.find((line) => line.articulo === String(articulo)) ??
  refuse(404, `El inventario ${codigo} no tiene el artículo ${articulo}`);

/** As a request names it: nothing and 0 stand for none. */
export function readShelf({ codigo, pasillos_estanterias }: Inventario, shelf: Code): string {
  const code = String(shelf || NO_SHELF);
  const shelves = Object.values(pasillos_estanterias).flatMap(({ estanterias }) => estanterias);
  return code === NO_SHELF || shelves.some((one) => one.codigo === code)
    ? code
    : refuse(404, `El inventario ${codigo} no tiene la estantería ${code}`);
}

export function askingDevice(c: Parameters<Middleware>[0]): AskingDevice {
  const fields = { ...(c.get('query') as DeviceFields), ...(c.get('body') as DeviceFields | undefined) };
  return {
    client: fields.client_id_bloqueo ?? '',
    token: fields.app_device_token_bloqueo ?? c.req.header('Device-Token') ?? '',
  };
}

/** Several devices may share a configuration token, so it decides only where nothing better is known. */
export const holdsIt = (
  {
    client_id_bloqueo,
    token_dispositivo_bloqueo,
  }: Pick<BloqueoInventario, 'client_id_bloqueo' | 'token_dispositivo_bloqueo'>,
  { client, token }: AskingDevice,
): boolean => (client ? client_id_bloqueo === client : token_dispositivo_bloqueo === token);

/** Refuses what a device may not do while others hold the inventory in one of these ways. */
export function refuseHeld(
  { codigo, bloqueos }: Inventario,
  device: AskingDevice,
  ways: BloqueoInventario['tipo'][] = ['S'],
): void {
  const others = bloqueos.filter((one) => ways.includes(one.tipo) && !holdsIt(one, device));
  if (!others.length) return;
  const names = others.map(({ nombre }) => nombre).join(', ');
  refuse(409, `Otro dispositivo está haciendo el inventario ${codigo}: ${names}`);
}

/** Flags come as texts in an address. */
export const isOn = (flag: unknown): boolean => flag === true || flag === 'true' || flag === 'S';
