/*
 * Takes the day's audit tasks of a restaurant along for work without a connection, and sends
 * filled-in readings back. Tasks are downloaded by plan, locked on the server for this device, and
 * only those whose lock was granted are stored. The offline setting is written last, after the
 * tasks are in the store. Refused locks don't stop the others; their reasons are collected and
 * shown together at the end.
 */
import { inject, Injectable } from '@angular/core';

import { today } from '../domain/formats';
import { listOf } from '../domain/list';
import { segment } from '../domain/path';
import { Capitulo, CapitulosPorPlan } from '../models/capitulo';
import { Restaurante } from '../models/centro';
import { SETTING } from '../models/settings';
import { ApiService } from './api.service';
import { DeviceStore, ENTRY } from './device-store';
import { DONE, HelperService } from './helper.service';
import { Overlays } from './overlays';
import { SettingsService } from './settings.service';
import { Texts } from './texts';

const CHAPTERS = 'api/plugins/tov_audit/Gestion/Capitulo/today-summary-recurring-by-user';
const SAVES = 'api/plugins/tov_audit/Gestion/CapituloLectura/save-task';
const LOCKS = 'api/plugins/tov_audit/Gestion/CapituloLectura/offline';
const SOME_NOT_LOCKED = 'No se ha podido bloquear todos los capítulos.<br>';

/** The audit tasks of the day. */
@Injectable({ providedIn: 'root' })
export class AuditService {
  private readonly api = inject(ApiService);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);

  /** Takes the day's tasks of a restaurant along, to be done without a connection. */
  async getChapters(
    { empresa, codigo }: Pick<Restaurante, 'empresa' | 'codigo'>,
    tipoUsuario: string,
    zona: string | number,
  ): Promise<void> {
    const plans = await this.overlays.loading('Descargando datos', () =>
      this.api.get<CapitulosPorPlan | []>(CHAPTERS, {
        empresa,
        restaurante: codigo,
        to_offline: true,
        filtro_tipo_usuario: tipoUsuario,
        offset: 0,
        limit: 150,
        active_only: true,
        zona,
      }),
    );
    // A reply without tasks is an array instead of an object keyed by plan, so this check also
    // narrows the type for what follows.
    if (Array.isArray(plans)) return this.helper.displayToast('NO_TASKS');
    await this.overlays.loading('Bloqueando tareas', () => this.hold(plans));
  }

  /** Sends a reading as it was filled in, and gives what the server found wrong with its records. */
  async saveTask(body: Capitulo): Promise<readonly string[]> {
    const { empresa, restaurante, codigo, idRepeticion } = body;
    // The path takes the date without dashes: '2027-01-08' becomes '20270108'. A reading without a
    // date counts as one of today.
    const fecha = (body.fecha || today()).replaceAll('-', '');
    const place = [empresa, restaurante, codigo, fecha, idRepeticion].map(segment).join('/');
    const reply = await this.api.post<{ Errores?: string[] }>(`${SAVES}/${place}`, body);
    return listOf(reply.Errores);
  }

  /** Locks the tasks for this device, so that nobody else does them meanwhile, and keeps those it got. */
  private async hold(plans: CapitulosPorPlan): Promise<void> {
    // As a set, it names a reason once even when many tasks were refused for it.
    const refusals = new Set<string>();
    const held: CapitulosPorPlan = {};
    // Turns a refusal into an empty list instead of a rejection. Otherwise the first refused task
    // would end the Promise.all below while other locks are still being granted.
    const lock = (chapter: Capitulo) =>
      this.lock(chapter).catch((refusal: Error) => {
        refusals.add(refusal.message);
        return [];
      });
    await Promise.all(
      Object.entries(plans).map(async ([plan, chapters]) => {
        // Flattening removes the refused ones: [[], chapter 12] becomes [chapter 12].
        held[plan] = (await Promise.all(chapters.map(lock))).flat();
      }),
    );

    const reasons = [...refusals].join('<br>');
    const hasAny = Object.values(held).some((chapters) => chapters.length);
    // Leaves before anything is written, so a device that got no lock stays online and keeps its
    // former entry.
    if (reasons && !hasAny) return this.helper.displayToast(this.texts.get('ANY_BLOCK') + reasons);
    // The tasks must be stored before the offline setting is turned on; the other way round, a
    // failing store would leave the device offline without them.
    if (hasAny) await this.store.set(ENTRY.DATA_AUDIT, () => held);
    await this.settings.setValue(SETTING.OFFLINE_DATA_KEY, true);
    if (reasons) return this.helper.displayToast(SOME_NOT_LOCKED + reasons);
    if (hasAny) {
      const message = this.texts.get('BLOCK_OK').toUpperCase();
      this.helper.displayToast(message, { ...DONE, duration: 1000 });
    }
  }

  private async lock(chapter: Capitulo): Promise<Capitulo> {
    const { empresa, restaurante, codigo, fecha, idRepeticion } = chapter;
    const path = [empresa, restaurante, codigo, fecha, idRepeticion].map(segment).join('/');
    // Only the lock fields are taken from the reply; the rest of the task stays as it was
    // downloaded.
    const { bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo } =
      await this.api.put<Capitulo>(`${LOCKS}/${path}`, {
        block: true,
        client_id_bloqueo: this.settings.value(SETTING.CLIENT_ID),
        app_device_token_bloqueo: this.settings.value(SETTING.DEVICE_CONFIG)?.token_config,
      });
    return { ...chapter, bloqueado, client_id_bloqueo, app_device_token_bloqueo, fecha_hora_bloqueo };
  }
}
