import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../../domain/article-name';
import { quoted } from '../../../domain/path';
import { shownLot } from '../../../domain/production';
import { Produccion } from '../../../models/produccion';
import { ApiError } from '../../../services/api-error';
import { QueryParams } from '../../../services/api.service';
import { Overlays } from '../../../services/overlays';
import { InicioProduccion, ProduccionService } from '../../../services/produccion.service';
import { Texts } from '../../../services/texts';
import { orderOf } from './start-body';
import { Visit } from './visit';

interface LostStart {
  at: number;
  /** What went into it. */
  taken: string;
}

/** The clocks of the server and the device may keep different time zones. */
const CLOCKS_DIFFER = 3 * 60 * 60 * 1000;

/**
 * Starts whose answer never came: the production may run or not. Before such a start is sent again, the server is
 * asked what became of it.
 */
@Injectable({ providedIn: 'root' })
export class LostStarts {
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly texts = inject(Texts);

  private readonly lost = new Map<string, LostStart>();
  /** Productions that no lost start has begun, as far as is known. */
  private readonly others = new Set<string>();

  /** Starts the production, unless a lost start has done so. Nothing when the person wants neither. */
  async startOnce(
    visit: Visit,
    body: InicioProduccion,
    start: () => Promise<Produccion>,
  ): Promise<Produccion | undefined> {
    const name = JSON.stringify(orderOf(visit) ?? [articleCode(visit.article), body.codigo_empleado]);
    const lost = this.lost.get(name);
    const running = lost && (await this.find(visit, body, new Date(lost.at - CLOCKS_DIFFER)));
    if (running) {
      const isTheirs = !!orderOf(visit) || (await this.isTheirs(running));
      if (!isTheirs && !(await this.wantsAnother())) return undefined;
      this.others.add(keyOf(running));
      if (isTheirs) {
        this.lost.delete(name);
        if (lost.taken !== taken(body)) {
          await this.overlays.tell(this.texts.get('A:STARTED_WITH_EARLIER_LOTS'));
        }
        return running;
      }
    }

    const at = Date.now();
    try {
      const production = await start();
      this.lost.delete(name);
      this.others.add(keyOf(production));
      return production;
    } catch (error) {
      if (!isRefusal(error)) this.lost.set(name, { at, taken: taken(body) });
      throw error;
    }
  }

  /** The order, if it runs by now; else what the employee has begun of the article since then. */
  private async find(
    visit: Visit,
    { codigo_empleado }: InicioProduccion,
    since: Date,
  ): Promise<Produccion | undefined> {
    const order = orderOf(visit);
    const earliest = since.toLocaleString('sv-SE'); // as YYYY-MM-DD HH:MM:SS, in the device's own time
    const query: QueryParams = order
      ? { num_prod: String(order.num_prod), num_lin: String(order.num_lin) }
      : {
          where: `articulo = ${quoted(articleCode(visit.article))} and codigo_empleado = ${quoted(codigo_empleado)} and ifnull(finalizada, "") != "S"`,
          order_by: 'fecha desc, hora desc',
        };
    const found = await this.overlays.loading(this.texts.get('GETTING_PRODUCTION_DATA'), () =>
      this.producciones.lista(query),
    );
    const running = found.find(
      (one) =>
        isRunning(one) && (order || (!this.others.has(keyOf(one)) && `${one.fecha} ${one.hora}` >= earliest)),
    );
    return running && { articulo_data: running.articulo, ...running }; // as the start itself answers
  }

  private isTheirs(production: Produccion): Promise<boolean> {
    const details = { lote: shownLot(production), hora: production.hora?.slice(0, 5) };
    const message = this.texts.get('A:PRODUCTION_ALREADY_STARTED', details);
    return this.overlays.confirm({ message, no: this.texts.get('NO') });
  }

  private wantsAnother(): Promise<boolean> {
    const message = this.texts.get('A:START_ANOTHER_PRODUCTION');
    return this.overlays.confirm({ message, yes: this.texts.get('START_TO_PRODUCE') });
  }
}

/** Only the server's own word says that nothing has started; other failures may have hit its answer alone. */
const isRefusal = (error: unknown): boolean =>
  error instanceof ApiError && error.answered && (error.status ?? 0) >= 400;

const isRunning = (production: Produccion): boolean =>
  !['pendiente_iniciar', 'finalizada', 'anulada'].some((flag) => production[flag] === 'S');

const keyOf = ({ empresa, restaurante, num_prod, num_lin }: Produccion): string =>
  [empresa, restaurante, num_prod, num_lin].join('/');

/** The raw material that a start sends, to be compared. */
const taken = ({ materia_prima }: InicioProduccion): string => JSON.stringify(materia_prima, TAKEN);
const TAKEN = ['lotes', 'pesos', 'units', 'lotes_borrados', 'desglose_lotes', 'precinto', 'peso', 'borrado'];
