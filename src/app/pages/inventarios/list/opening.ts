import { formatDayAndTime } from '../../../domain/formats';
import { fromJson } from '../../../domain/json';
import { listOf } from '../../../domain/list';
import { withoutSecrets } from '../../../domain/server/server-address';
import { Words } from '../../../models/texts';
import { Inventario, MipCarga } from '../inventario';

/** What a device knows of an inventory that somebody wants to open. */
export interface Tapped {
  /** It is to be counted by template, which one device does at a time. */
  byTemplate: boolean;
  /** This device holds it. */
  isOwn: boolean;
  /** Counts of it wait on this device for the server. */
  isWaiting: boolean;
  /** It was counted by template here, and the server lacks that. */
  hasTemplateCounts: boolean;
}

/** Why an inventory can't be opened now; nothing when it can. */
export function refusal(inventory: Inventario, tapped: Tapped): Words | undefined {
  const { cargado_en_mip: state, es_inventario_surtido: withAssortments } = inventory;
  if (tapped.byTemplate) {
    if (tapped.isWaiting) return 'E:COUNTS_TO_SEND_FIRST';
    if (withAssortments === 'S') return SAVED_WITH_ASSORTMENTS;
    return state === MipCarga.ONLINE ? `${ONE_DEVICE}<br><br>${holders(inventory)}` : undefined;
  }
  if (tapped.isWaiting) return undefined; // whoever holds it by now: here they are seen, and sent
  if (state === MipCarga.NORMAL && !tapped.isOwn) return holders(inventory);
  const isTaken = state === MipCarga.NORMAL || state === MipCarga.MULTIPLES_AGENTES;
  return isTaken && tapped.hasTemplateCounts
    ? `${COUNTED_BY_TEMPLATE}<br><br>${holders(inventory)}`
    : undefined;
}

/** Who has it, as far as the server says. */
function holders(inventory: Inventario): string {
  const online = listOf<object>(withoutSecrets(fromJson(inventory.client_id_bloqueo_online)));
  if (online.length)
    return ['Dispositivo con el inventario bloqueado: ', ...online.map(device)].join('<br>* ');
  const { app_device_nombre_bloqueo: name, fecha_carga_mip: since, client_id_bloqueo: id } = inventory;
  return [
    `Inventario bloqueado por el dispositivo${name ? ` "${name}"` : ''}`,
    since && `en la fecha ${formatDayAndTime(since) || since}`,
    id && `"ID: ${id}"`,
  ]
    .filter(Boolean)
    .join('<br>');
}

const device = (fields: object): string =>
  Object.entries(fields)
    .filter(([, value]) => (typeof value === 'string' && value) || typeof value === 'number')
    .map(([name, value]) => `${name}: ${value}`)
    .join(', ');

const ONE_DEVICE =
  'Está utilizando la pantalla de inventarios por plantilla por lo que sólo 1 dispositivo puede acceder al inventario a la vez.';

const SAVED_WITH_ASSORTMENTS =
  'El inventario seleccionado ha sido guardado con anterioridad mediante surtidos offline.<br>No es posible cumplimentar el inventario por plantilla en este caso.<br>Debe utilizar la validación normal.';

const COUNTED_BY_TEMPLATE =
  'Se ha detectado que el inventario seleccionado tiene datos grabados desde la opción de "Inventarios por plantilla"<br>Antes de poder acceder al inventario desde esta opción deberá enviar los datos desde la opción indicada.';
