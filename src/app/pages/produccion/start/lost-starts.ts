import { inject, Injectable } from '@angular/core';

import { timeStamp } from '../../../domain/formats';
import { quoted } from '../../../domain/path';
import { keyOf, shownLot } from '../../../domain/production';
import { isGiven } from '../../../domain/rounding';
import { ClaveProduccion, InicioSinRespuesta, Produccion } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { ApiError } from '../../../services/api-error';
import { QueryParams } from '../../../services/api.service';
import { Overlays } from '../../../services/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { keepUnanswered } from '../../../services/unanswered';
import { ProduccionService } from '../produccion.service';

/** What is started, and by whom. */
export interface Start {
  /** The line of a planned order; nothing for a new production. */
  order?: Pick<ClaveProduccion, 'num_prod' | 'num_lin'>;
  articulo: string;
  codigo_empleado: string;
  /** The raw material that goes into it, to be compared; "" when none does yet. */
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
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** Productions that no lost start has begun, as far as is known. */
  private readonly others = new Set<string>();

  /** Starts the production, unless a lost start has done so. Nothing when the person wants neither. */
  async startOnce(start: Start, send: () => Promise<Produccion>): Promise<Produccion | undefined> {
    const { order, articulo, codigo_empleado, taken } = start;
    const name = JSON.stringify(order ?? [articulo, codigo_empleado]);
    const lost = this.lost[name];
    const running = lost && (await this.find(start, lost.at));
    if (running) {
      const isTheirs = !!order || (await this.isTheirs(running));
      if (!isTheirs && !(await this.wantsAnother())) return undefined;
      this.others.add(keyOf(running));
      if (isTheirs) {
        await this.keep(name, undefined);
        if (lost.taken !== taken) {
          await this.overlays.tell(this.texts.get('A:STARTED_WITH_EARLIER_LOTS'));
        }
        return running;
      }
    }

    await this.keep(name, { at: Date.now(), taken });
    try {
      const production = await send();
      if (!isGiven(production?.num_prod)) throw new ApiError('La respuesta del servidor no es válida');
      await this.keep(name, undefined);
      this.others.add(keyOf(production));
      return production;
    } catch (error) {
      const isRefused = !(error instanceof ApiError) || error.refused; // any other error came before it was sent
      if (isRefused) await this.keep(name, lost);
      throw error;
    }
  }

  private get lost(): Record<string, InicioSinRespuesta | undefined> {
    return this.settings.value(SETTING.LOST_STARTS) ?? {};
  }

  private keep(name: string, start: InicioSinRespuesta | undefined): Promise<void> {
    return keepUnanswered(this.settings, SETTING.LOST_STARTS, name, start);
  }

  /** The order, if it runs by now; else what the employee has begun of the article since then. */
  private async find(
    { order, articulo, codigo_empleado }: Start,
    at: number,
  ): Promise<Produccion | undefined> {
    const earliest = timeStamp(new Date(at - CLOCKS_DIFFER));
    const latest = timeStamp(new Date(at + CLOCKS_DIFFER));
    const query: QueryParams = order
      ? { num_prod: String(order.num_prod), num_lin: String(order.num_lin) }
      : {
          where: `articulo = ${quoted(articulo)} and codigo_empleado = ${quoted(codigo_empleado)} and ifnull(finalizada, "") != "S"`,
          order_by: 'fecha desc, hora desc',
        };
    const found = await this.overlays.loading(this.texts.get('GETTING_PRODUCTION_DATA'), () =>
      this.producciones.lista(query),
    );
    const isLost = (one: Produccion) => {
      const begun = `${one.fecha} ${one.hora}`;
      return !this.others.has(keyOf(one)) && begun >= earliest && begun <= latest;
    };
    const running = found.find((one) => isRunning(one) && (order || isLost(one)));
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

const isRunning = ({ pendiente_iniciar, finalizada, anulada }: Produccion): boolean =>
  ![pendiente_iniciar, finalizada, anulada].includes('S');
