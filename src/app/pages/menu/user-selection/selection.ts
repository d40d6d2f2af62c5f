import { restaurantAt } from '../../../domain/restaurant-at';
import type { Restaurante, Zona } from '../../../models/centro';
import type { Usuario } from '../../../models/usuario';

/** Whose users are listed, and what one of them is chosen for. */
export interface Selection {
  /** "C": to handle purchase orders, "V": sell orders; none: to do audit tasks. */
  orders?: OrderOption;
  /** Without one the users of every centre are listed. */
  centre?: Centre;
  /** The way here decides on the centre. */
  isLocked: boolean;
  /** The centre's tasks are to be taken along, to be done without a connection. */
  takesTasksAlong: boolean;
  zone?: Zona;
}
type OrderOption = 'C' | 'V';
type Centre = Pick<Restaurante, 'empresa' | 'codigo' | 'nombre'>;

/** What the way to this page has left behind. */
export interface Road {
  orderOption?: string;
  /** Where the order goes on; nothing when no order is waiting for a user. */
  orderNext?: unknown;
  /** Today's tasks are done here and now, not taken along. */
  isForToday?: boolean;
  /** The centre whose tasks are to be taken along. */
  taskRestaurant?: Restaurante;
  taskZone?: Zona;
  /** Codes in the page's address, and those of the device. */
  address: Partial<CentreCodes>;
  device: Partial<CentreCodes>;
  /** The restaurants of the logged user. */
  restaurants: readonly Restaurante[];
}
interface CentreCodes {
  cod_empresa: string;
  cod_restaurante: string;
}

export function selectionOf(road: Road): Selection {
  const { orderOption, taskRestaurant, address, device } = road;
  const orders = road.orderNext && isOrderOption(orderOption) ? orderOption : undefined;
  const isAddressed = Number(address.cod_empresa) > 0 && Number(address.cod_restaurante) > 0;
  const zone = isAddressed ? road.taskZone : undefined;
  if (!orders && !road.isForToday && taskRestaurant) {
    return { centre: taskRestaurant, isLocked: true, takesTasksAlong: true, zone };
  }
  const codes = isAddressed ? address : orders && device;
  const centre = codes && namedCentre(codes, road.restaurants);
  return { orders, centre, isLocked: !!centre, takesTasksAlong: false, zone };
}

const isOrderOption = (option: unknown): option is OrderOption => option === 'C' || option === 'V';

function namedCentre(codes: Partial<CentreCodes>, restaurants: readonly Restaurante[]): Centre {
  const empresa = String(codes.cod_empresa ?? '');
  const codigo = String(codes.cod_restaurante ?? '');
  return restaurantAt(restaurants, { empresa, restaurante: codigo }) ?? { empresa, codigo, nombre: '' };
}

export const usersQuery = ({
  orders,
  centre,
  zone,
}: Selection): Record<string, string | number | boolean> => ({
  offset: 0,
  limit: 150,
  active_only: true,
  ...(centre && { empresa: centre.empresa, restaurante: centre.codigo }),
  ...(zone?.codigo && { idZona: zone.codigo }),
  ...(orders && { option: orders }),
});

export const needsPassword = (user: Usuario, { orders }: Selection): boolean =>
  orders ? user.tov_zantivo_pedir_password_pedidos === 'S' : user.tov_audit_mostrar_en_tareas_de_hoy === 'P';

/** The chosen user as the device keeps it: without the digest of the password. */
export function recordToKeep(user: Usuario): Usuario {
  const record = { ...user };
  delete record.encoded_password;
  return record;
}

/** The types of users whose tasks the user may do, as the address of today's tasks carries them. */
export function allowedTypes({ tov_audit_tipos_usuario_permitidos: types }: Usuario): string {
  return JSON.stringify(types === undefined || types === null ? [] : [types]);
}
