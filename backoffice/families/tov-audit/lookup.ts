import { refuse, refuseMissing } from '../../api/refusal.ts';
import type { Capitulo } from '../../data/audit-records.ts';
import type { RestaurantGroup } from '../../data/group.ts';

export const GESTION = '/plugins/tov_audit/Gestion';

type ReadingKey = Record<'empresa' | 'restaurante' | 'codigo' | 'fecha' | 'idRepeticion', string>;

/** The reading that an address names, its day with dashes or without. */
export function findReading({ auditChapters }: RestaurantGroup, key: ReadingKey): Capitulo {
  const { empresa, restaurante, codigo, idRepeticion } = key;
  const fecha = key.fecha.replaceAll('-', '');
  return (
    auditChapters.find(
      (one) =>
        one.empresa === empresa &&
        one.restaurante === restaurante &&
        one.codigo === codigo &&
        one.fecha.replaceAll('-', '') === fecha &&
        !one.isMock &&
        String(one.idRepeticion) === idRepeticion,
    ) ?? refuseMissing('CapituloLectura')
  );
}

/** Who asks: the device by its configuration token, and by its own number where the request has it. */
export function refuseWhileHeld(chapter: Capitulo, token = '', client = ''): void {
  const { bloqueado, nombre, app_device_token_bloqueo, client_id_bloqueo } = chapter;
  if (bloqueado !== 'S') return;
  if (token !== app_device_token_bloqueo || (client && client !== client_id_bloqueo)) {
    refuse(409, `Otro dispositivo tiene la tarea "${nombre}"`);
  }
}
