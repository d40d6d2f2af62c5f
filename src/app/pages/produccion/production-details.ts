import { inject, Injectable } from '@angular/core';

import { formatWeight } from '../../domain/formats';
import { isLive, keyOf, shownLot } from '../../domain/production';
import { isGiven } from '../../domain/rounding';
import { ClaveProduccion, ProduccionDetalle } from '../../models/produccion';
import { Change, Recall, SendOnce } from '../../services/kept/send-once';
import { Overlays } from '../../services/screen/overlays';
import { NuevoDetalle } from './produccion-actions';
import { ProduccionService } from './produccion.service';

/** Something that a production gives: a weighed piece, a stated quantity, a tare. */
export interface Given {
  production: ClaveProduccion & { lote?: string; lote_formateado?: string };
  /** The code of what is produced, or of what the production gives besides. */
  articulo: string;
  /** Its name, for people. */
  nombre?: string;
  isSubproduct?: boolean;
  /** It is all that a production gives which has just been created. */
  isWhole?: boolean;
  detail: NuevoDetalle;
}

/** The same with the number of the last detail before it: its own is higher. */
type SentDetail = Given & { last: number };

/**
 * Records what a production gives, each thing once and with its labels. These come with the answer alone: what was
 * recorded without one is taken back before it is recorded again.
 */
@Injectable({ providedIn: 'root' })
export class ProductionDetails implements Recall<SentDetail> {
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly sendOnce = inject(SendOnce);

  /**
   * Gives the number of the new detail. Who holds the production alone names the `last` one before it, as far as it
   * is known: whatever stands between them was recorded by a request that the browser has repeated.
   */
  record(
    given: Given,
    { seen, last }: { seen?: () => unknown; last?: number } = {},
  ): Promise<number | undefined> {
    return this.sendOnce.send(this.change(given, last), seen);
  }

  /** The number of the last detail of the production, for {@link record}. */
  async last(given: Omit<Given, 'detail'>): Promise<number> {
    return lastOf(await this.read(given));
  }

  /** Tells what an earlier run of the app has left there, and gives what is to be recorded again. */
  async recallOf(given: Omit<Given, 'detail'>): Promise<NuevoDetalle | undefined> {
    const { kind, name } = this.change({ ...given, detail: NOTHING });
    await this.sendOnce.recall(kind, name);
    const open = this.sendOnce.waiting().find((one) => one.kind === kind && one.name === name);
    return (open?.sent as SentDetail | undefined)?.detail;
  }

  /** Takes back what was recorded although nobody got an answer: people have been told that it doesn't count. */
  settle(given: Omit<Given, 'detail'>): Promise<void> {
    return this.sendOnce.settle(this.change({ ...given, detail: NOTHING }));
  }

  async recall(sent: SentDetail): Promise<boolean> {
    const { production, articulo, nombre = articulo, detail } = sent;
    const words = { cantidad: amountOf(detail), articulo: nombre, lote: shownLot(production) };
    if (!(await this.find(sent)).length) return false;
    if (!isLabelled(detail)) return true;
    const lacksLabel = await this.overlays.confirm({
      message: ['A:DETAIL_CUT_OFF', words],
      yes: 'PRINT_LABEL_NOW',
      no: 'HAS_ITS_LABEL',
    });
    if (lacksLabel) await this.record(sent);
    return true;
  }

  private change(given: Given, last?: number): Change<number | undefined, SentDetail> {
    const { production, articulo, nombre = articulo, detail } = given;
    return {
      kind: 'detail',
      isLocal: true,
      name: `${keyOf(production)}/${articulo}`,
      what: `${nombre}: ${amountOf(detail)}`,
      mark: async () => ({ ...given, last: last ?? (await this.last(given)) }),
      send: async (sent) => {
        const number = await this.post(sent);
        if (number && last !== undefined && number > last + 1) await this.takeBack(sent, number);
        return number;
      },
      settle: async (lost) => ((await this.takeBack(lost)) ? 'undone' : 'nothing'),
    };
  }

  private async post({ production, articulo, isSubproduct, isWhole, detail }: SentDetail) {
    const reply = isSubproduct
      ? await this.producciones.anotarDetalleSubproducto(production, articulo, detail)
      : await this.producciones.anotarDetalle(production, articulo, detail, isWhole);
    return isGiven(reply?.num_det) ? Number(reply?.num_det) : undefined;
  }

  /** Whether there was any; `before`: a detail that stays, with all after it. */
  private async takeBack(sent: SentDetail, before = Infinity): Promise<boolean> {
    const { production, articulo, isSubproduct } = sent;
    const lost = (await this.find(sent)).filter(({ num_det }) => Number(num_det) < before);
    if (!lost.length) return false;
    if (isSubproduct) await this.producciones.anularDetallesSubproducto(production, articulo, lost);
    else await this.producciones.anularDetalles({ ...production, articulo: { codigo: articulo } }, lost);
    return true;
  }

  /** What the server holds of it. Others may have recorded details since. */
  private async find(sent: SentDetail): Promise<ProduccionDetalle[]> {
    const { detail, last } = sent;
    return (await this.read(sent)).filter(
      (one) =>
        isLive(one) &&
        Number(one.num_det) > last &&
        Number(one.unidades) === detail.unidades &&
        Math.abs(Number(one.peso) - Number(detail.peso)) < 0.001, // the server keeps grams
    );
  }

  private async read({
    production,
    articulo,
    isSubproduct,
  }: Omit<Given, 'detail'>): Promise<ProduccionDetalle[]> {
    if (isSubproduct) return this.producciones.detallesSubproducto(production, articulo);
    return (await this.producciones.leer(production))?.detalles ?? [];
  }
}

/** Neither a tare nor a piece that is labelled later gets one. */
const isLabelled = (detail: NuevoDetalle): boolean =>
  detail.detalle_fake !== 'S' && detail.es_tara !== 'S' && detail.imprimir_fisicamente !== 'N';

const amountOf = ({ unidades, peso }: NuevoDetalle): string =>
  unidades > 1 ? `${unidades} Uds` : formatWeight(peso);

const NOTHING: NuevoDetalle = { cajas: 0, unidades: 0, peso: 0 };

const lastOf = (details: readonly ProduccionDetalle[]): number =>
  Math.max(0, ...details.map(({ num_det }) => Number(num_det)));
