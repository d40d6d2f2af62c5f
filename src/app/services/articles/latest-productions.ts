import { inject, Injectable } from '@angular/core';

import { dayFromToday } from '../../domain/formats';
import { listOf } from '../../domain/list';
import { lotSpellings } from '../../domain/production';
import { containing, quoted, segment } from '../../domain/server/path';
import { Produccion } from '../../models/produccion';
import { Duty } from '../centre/duty';
import { ApiService, QueryParams } from '../server/api.service';

/** Nobody picks a lot from more. */
const LIMIT = 20;
const DAYS = 365;

/** The latest productions of the centre in which the user works, the newest first: somebody picks a lot of theirs. */
@Injectable({ providedIn: 'root' })
export class LatestProductions {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);

  /** Those that answer to all conditions. */
  find(conditions: readonly string[], query: QueryParams = {}): Promise<Produccion[]> {
    return this.read('all', { where: conditions.join(' and '), ...query });
  }

  /** Those that gave the article besides what they were started for. */
  findOfSubproduct(article: string, conditions: readonly string[]): Promise<Produccion[]> {
    return this.read(`get-producciones-subproducto/${segment(article)}`, {
      idSubproducto: article,
      where_produccion: conditions.join(' and '),
    });
  }

  private async read(path: string, query: QueryParams): Promise<Produccion[]> {
    const productions = await this.api.get(`api/ElementoGestion/Produccion/${path}`, {
      empresa: this.duty.empresa_default,
      restaurante: this.duty.restaurante_default,
      limit: LIMIT,
      order_by: 'fecha desc, hora desc',
      ...query,
    });
    return listOf<Produccion>(productions).slice(0, LIMIT);
  }
}

/** The condition for a search without a lot: what is older is no longer there. */
export const isRecent = (): string => `fecha >= ${quoted(dayFromToday(-DAYS))}`;

/** The condition for a lot, also as its labels have it. */
export const isOfLot = (lot: string): string => anySpelling(lot, (spelling) => `lote = ${quoted(spelling)}`);

/** The condition for lots that contain the text. */
export const hasInLot = (text: string): string =>
  anySpelling(text, (spelling) => `lote like ${containing(spelling)}`);

const anySpelling = (lot: string, condition: (spelling: string) => string): string =>
  `(${lotSpellings(lot).map(condition).join(' or ')})`;
