/*
 * Gives today's recurring chapters by control plan, and lets a device lock or release one of them.
 * The lock is kept in the chapter itself, so the next request finds it there.
 */
import type { Family } from '../../family.ts';
import { refuse, refuseMissing } from '../../refusal.ts';
import { filter } from '../../select.ts';

interface Lock {
  block: boolean;
  client_id_bloqueo: string;
  app_device_token_bloqueo: string;
}

export const audit: Family = (api, data) => {
  api.get('/plugins/tov_audit/Gestion/Capitulo/today-summary-recurring-by-user', (c) => {
    const chapters = filter(data.auditChapters, c.get('query'));
    // Without chapters the reply is an empty array, not an empty object.
    return c.json(chapters.length ? Object.groupBy(chapters, ({ plan_control }) => plan_control) : []);
  });

  const reading = '/:empresa/:restaurante/:codigo/:fecha/:idRepeticion';
  api.put(`/plugins/tov_audit/Gestion/CapituloLectura/offline${reading}`, (c) => {
    const wanted = Object.entries(c.req.param());
    // Path parameters are text, so each field is turned into text before comparing.
    const chapter =
      data.auditChapters.find((one) =>
        wanted.every(([key, value]) => String(one[key as keyof typeof one]) === value),
      ) ?? refuseMissing('CapituloLectura');
    const { block, client_id_bloqueo, app_device_token_bloqueo } = c.get('body') as Lock;
    // The client that holds the lock may renew or release it; a different client is refused either
    // way.
    if (chapter.bloqueado === 'S' && chapter.client_id_bloqueo !== client_id_bloqueo) {
      refuse(409, `Otro dispositivo tiene la tarea "${chapter.nombre}"`);
    }
    const owner = block ? { client_id_bloqueo, app_device_token_bloqueo } : FREE;
    // The time is UTC, cut after the seconds.
    const since = block ? new Date().toISOString().slice(0, 19).replace('T', ' ') : '';
    return c.json(Object.assign(chapter, owner, { bloqueado: block ? 'S' : 'N', fecha_hora_bloqueo: since }));
  });
};

const FREE = { client_id_bloqueo: '', app_device_token_bloqueo: '' };
