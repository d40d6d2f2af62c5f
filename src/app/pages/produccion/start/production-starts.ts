import { inject, Injectable } from '@angular/core';

import { keyOf, shownLot } from '../../../domain/production';
import { isGiven } from '../../../domain/rounding';
import { quoted } from '../../../domain/server/path';
import { ClaveProduccion, Produccion } from '../../../models/produccion';
import { Recall, SendOnce, Settled } from '../../../services/kept/send-once';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { QueryParams } from '../../../services/server/api.service';
import { Texts } from '../../../services/texts';
import { UnfinishedProductions } from '../fixed-weight/unfinished-productions';
import { ProduccionService } from '../produccion.service';

/** What is started, and by whom. */
export interface Start {
  /** The line of a planned order; nothing for a new production. */
  order?: Pick<ClaveProduccion, 'num_prod' | 'num_lin'>;
  articulo: string;
  /** Its name, for people. */
  nombre?: string;
  codigo_empleado: string;
  /** The raw material that goes into it, to be compared; "" when none does yet. */
  taken: string;
  /** Nobody can go on with it after the app has ended: it is begun anew. */
  isInOneGo?: boolean;
}

interface SentStart extends Start {
  /** When it was sent, as the device's clock counts. */
  at: number;
  /** What the employee was producing of the article before; nothing when that could not be read. */
  before?: string[];
}

/** For so many milliseconds a new production of the same article and employee can only be theirs. */
const JUST_NOW = 10 * 60 * 1000;

/** Starts productions, each once: one whose answer got lost is looked for among those that run. */
@Injectable({ providedIn: 'root' })
export class ProductionStarts implements Recall<SentStart> {
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);
  private readonly unfinished = inject(UnfinishedProductions);

  /** Nothing when the person decides against it. `seen` leads on to what comes after the start. */
  start(
    start: Start,
    send: () => Promise<Produccion>,
    seen?: (production: Produccion) => unknown,
  ): Promise<Produccion | undefined> {
    const { order, articulo, nombre = articulo, codigo_empleado, taken } = start;
    return this.sendOnce.send<Produccion, SentStart>(
      {
        kind: 'start',
        isLocal: true,
        name: JSON.stringify(order ?? [articulo, codigo_empleado]),
        what: `${this.texts.get('START_TO_PRODUCE')}: ${nombre}`,
        mark: async () => ({
          ...start,
          at: Date.now(),
          before: order ? [] : await this.keys(start),
        }),
        send: async () => {
          const production = await send();
          if (isGiven(production?.num_prod)) return production;
          throw new ApiError('La respuesta del servidor no es válida', 200);
        },
        settle: (lost) => this.settle(lost, taken),
      },
      seen,
    );
  }

  async recall(lost: SentStart): Promise<boolean> {
    const started = await this.find(lost);
    if (!started) return false;
    if (lost.isInOneGo && lost.before) return this.unfinished.recall({ production: started });
    const { articulo, nombre = articulo } = lost;
    const words = { articulo: nombre, lote: shownLot(started), hora: started.hora?.slice(0, 5) };
    await this.overlays.tell(['A:START_WAS_DONE', words]);
    return true;
  }

  private async settle(lost: SentStart, taken: string): Promise<Settled<Produccion>> {
    const started = await this.find(lost);
    if (!started) return 'nothing';
    const isCertain = !!lost.order || (!!lost.before && Math.abs(Date.now() - lost.at) < JUST_NOW);
    if (!isCertain && !(await this.isTheirs(started)))
      return (await this.wantsAnother()) ? 'nothing' : 'stop';
    if (lost.taken !== taken) await this.overlays.tell('A:STARTED_WITH_EARLIER_LOTS');
    return { reply: { articulo_data: started.articulo, ...started } }; // as the start itself answers
  }

  private async find(lost: SentStart): Promise<Produccion | undefined> {
    return (await this.running(lost)).find((one) => !lost.before?.includes(keyOf(one)));
  }

  private async keys(start: Start): Promise<string[] | undefined> {
    return (await this.running(start).catch(() => undefined))?.map(keyOf);
  }

  /** The order, if it runs by now; else what the employee produces of the article, the newest first. */
  private async running({ order, articulo, codigo_empleado }: Start): Promise<Produccion[]> {
    const query: QueryParams = order
      ? { num_prod: String(order.num_prod), num_lin: String(order.num_lin) }
      : {
          where: `articulo = ${quoted(articulo)} and codigo_empleado = ${quoted(codigo_empleado)} and ifnull(finalizada, "") != "S"`,
          order_by: 'fecha desc, hora desc',
        };
    const found = await this.overlays.loading('PROCESSING', () => this.producciones.lista(query));
    return found.filter(isRunning);
  }

  private isTheirs(production: Produccion): Promise<boolean> {
    const details = { lote: shownLot(production), hora: production.hora?.slice(0, 5) };
    return this.overlays.confirm({ message: ['A:PRODUCTION_ALREADY_STARTED', details], no: 'NO' });
  }

  private wantsAnother(): Promise<boolean> {
    return this.overlays.confirm({ message: 'A:START_ANOTHER_PRODUCTION', yes: 'START_TO_PRODUCE' });
  }
}

const isRunning = ({ pendiente_iniciar, finalizada, anulada }: Produccion): boolean =>
  ![pendiente_iniciar, finalizada, anulada].includes('S');
