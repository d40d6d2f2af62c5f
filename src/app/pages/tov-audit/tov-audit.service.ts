import { HttpHeaders } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';

import { today } from '../../domain/formats';
import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Capitulo, CapitulosPorPlan } from '../../models/capitulo';
import { Zona } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { Registro } from '../../models/registro';
import { GESTION } from '../../services/audit/audit-readings';
import { ApiError } from '../../services/server/api-error';
import { ApiService, QueryParams } from '../../services/server/api.service';

/** A kind of task, such as opening or closing. */
export interface ClaseCapitulo {
  codigo: Numeric;
  nombre: string;
  /** Path of its picture on the server; "" for none. */
  image?: string;
}

/** What past tasks can be looked for by. */
export interface HistoricalElements {
  planes: readonly { codigo_plan: Numeric; nombre_plan: string }[];
  /** The chapters by restaurant, then by control plan. */
  planes_capitulos: Record<string, Record<string, readonly ChapterName[]>>;
}
export interface ChapterName {
  codigo_capitulo: Numeric;
  desc_capitulo: string;
}

const path = (...segments: Numeric[]) => segments.map(segment).join('/');

/** What the audit pages ask the server for. `AuditReadings` lists the tasks and saves them. */
@Injectable({ providedIn: 'root' })
export class TovAuditService {
  private readonly api = inject(ApiService);

  async createDynamicChapter({ empresa, restaurante, codigo }: Capitulo, day: string): Promise<void> {
    const place = path(empresa, restaurante, codigo, day);
    await this.api.post(`${GESTION}/Capitulo/create-dynamic-chapter/${place}`, {});
  }

  async getZones(query: QueryParams): Promise<readonly Zona[]> {
    return listOf(await this.api.get(`${GESTION}/Zona/all`, query));
  }

  async getClasses(
    empresa: Numeric,
    restaurante: Numeric,
    tipo_usuario: Numeric,
  ): Promise<readonly ClaseCapitulo[]> {
    const place = path(empresa, restaurante, tipo_usuario);
    return listOf(await this.api.get(`${GESTION}/ClasesCapitulo/all-by-user-type/${place}`));
  }

  async getHistoricalElements(): Promise<HistoricalElements> {
    const reply = await this.api.get<Partial<HistoricalElements> | null>(
      `${GESTION}/Capitulo/historical_elements`,
    );
    return { planes: listOf(reply?.planes), planes_capitulos: reply?.planes_capitulos ?? {} };
  }

  /** The chapters that were filled in on some days, by the code of their control plan. */
  async getHistoricTasks(query: QueryParams): Promise<CapitulosPorPlan> {
    return byKey(await this.api.get(`${GESTION}/Capitulo/historical_tasks`, query));
  }

  /** The readings of one chapter by their day, as the server writes it. */
  async getHistoricTask(query: QueryParams): Promise<Record<string, Capitulo>> {
    return byKey(await this.api.get(`${GESTION}/Capitulo/historical_task`, query));
  }

  /** Somebody begins to fill it in; `start` says when, unless the server knows that already. */
  async updateCapituloLectura(
    task: Capitulo,
    start: { fecha_inicio_cumplimentacion?: string },
  ): Promise<void> {
    const { empresa, restaurante, capitulo, fecha, idRepeticion } = task;
    const place = path(empresa, restaurante, capitulo, fecha || today(), idRepeticion);
    await this.api.put(`${GESTION}/CapituloLectura/${place}`, start);
  }

  /** Adds photos to a record. Gives the paths of all that it has by now, if the server says so. */
  postImagesFiles(
    record: Registro,
    photos: readonly File[],
    onProgress: (share: number) => void,
  ): Promise<unknown> {
    return this.api.xhr(photosOf(record), photos, {}, onProgress).catch((failure: unknown) => {
      if (isUnreadSuccess(failure)) return undefined;
      throw failure;
    });
  }

  /** Gives the paths of those that are left. */
  deleteImageFile(record: Registro, filename: string): Promise<unknown> {
    return this.api.put(photosOf(record), { filename }, new HttpHeaders());
  }

  /** Has the device of a record read its value. */
  async realizaLectura(device: Numeric, record: Registro): Promise<Numeric> {
    const { empresa = '', restaurante = '', idElemento } = record;
    const { valor_lectura_dispositivo } = await this.api.get<{ valor_lectura_dispositivo?: Numeric }>(
      `${GESTION}/ElementoFisico/realiza-lectura/${segment(device)}`,
      { empresa, restaurante, idElemento: idElemento ?? '' },
    );
    return valor_lectura_dispositivo;
  }
}

/** The server has an empty list for nothing. */
const byKey = <T>(reply: Record<string, T> | [] | null): Record<string, T> =>
  !reply || Array.isArray(reply) ? {} : reply;

function photosOf({ empresa, restaurante, capitulo, fecha, codigo, idRepeticion }: Registro): string {
  const repetition = idRepeticion === undefined ? [] : [Math.trunc(Number(idRepeticion))];
  const record = path(empresa, restaurante, capitulo, fecha, codigo, ...repetition);
  return `${GESTION}/CapituloLectura/Registro/files/${record}`;
}

/** The server has taken the files, whatever it says about them. */
const isUnreadSuccess = (failure: unknown): boolean =>
  failure instanceof ApiError && !failure.answered && Math.trunc((failure.status ?? 0) / 100) === 2;
