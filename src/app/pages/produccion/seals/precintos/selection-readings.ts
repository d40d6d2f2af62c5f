import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../../../domain/articles/article-name';
import { formatWeight } from '../../../../domain/formats';
import { listOf } from '../../../../domain/list';
import { isLive, keyOf, shownLot } from '../../../../domain/production';
import { ClaveProduccion, Produccion, ProduccionDetalle } from '../../../../models/produccion';
import { Recall, SendOnce } from '../../../../services/kept/send-once';
import { Overlays } from '../../../../services/screen/overlays';
import { LecturaPrecinto } from '../../produccion-actions';
import { ProduccionService } from '../../produccion.service';

/** What names a production and its article, or a piece of it, to the server. */
type Named = ClaveProduccion & { articulo: string };

/** A sealed piece that goes into a selection production, or gets its weight there. */
interface SentReading {
  at: Named;
  seal: string;
  reading: LecturaPrecinto;
  /** What is produced and its lot, for people. */
  nombre: string;
  lote: string;
}

/**
 * Reads the seals of selection productions. A piece that is sent again stays one piece. Its label comes with the answer
 * alone, so that one is wanted after all.
 */
@Injectable({ providedIn: 'root' })
export class SelectionReadings implements Recall<SentReading> {
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly sendOnce = inject(SendOnce);

  /** Gives the piece as the server has it; nothing when it doesn't know the seal. */
  read(
    production: Produccion,
    seal: string,
    reading: LecturaPrecinto,
    piece?: ProduccionDetalle,
  ): Promise<ProduccionDetalle | undefined> {
    const { articulo, articulo_data } = production;
    const code = articleCode(articulo);
    const at = named(piece ?? { ...production, articulo: code });
    return this.send({
      at,
      seal,
      reading,
      nombre: articulo_data?.desc_corta ?? code,
      lote: shownLot(production),
    });
  }

  async recall(sent: SentReading): Promise<boolean> {
    const piece = await this.find(sent);
    if (!piece) return false;
    if (!sent.reading.imprimir_etiqueta) return true;
    const cantidad = `${sent.seal}: ${formatWeight(piece.peso)}`;
    const lacksLabel = await this.overlays.confirm({
      message: ['A:DETAIL_CUT_OFF', { cantidad, articulo: sent.nombre, lote: sent.lote }],
      yes: 'PRINT_LABEL_NOW',
      no: 'HAS_ITS_LABEL',
    });
    if (lacksLabel) await this.send(sent);
    return true;
  }

  private send(sent: SentReading): Promise<ProduccionDetalle | undefined> {
    const { at, seal, reading, nombre } = sent;
    return this.sendOnce.send<ProduccionDetalle | undefined, SentReading>({
      kind: 'seal',
      isLocal: true,
      name: `${keyOf(at)}/${seal}`,
      what: `${nombre}: ${seal}`,
      mark: () => sent,
      send: async () =>
        listOf<ProduccionDetalle>(await this.producciones.leerPrecinto(at, at.articulo, seal, reading))[0],
      settle: async (lost) => ((await this.find(lost)) ? 'undone' : 'nothing'),
    });
  }

  /** The piece, once the server has done what was sent. */
  private async find({ at, seal, reading: { peso } }: SentReading): Promise<ProduccionDetalle | undefined> {
    const pieces = await this.producciones.detallesSeleccion({ ...at, articulo: { codigo: at.articulo } });
    return pieces.find(
      (piece) =>
        isLive(piece) &&
        piece.codigo_precinto_seleccion === seal &&
        (!peso || Math.abs(Number(piece.peso) - peso) < 0.001), // the server keeps grams
    );
  }
}

const named = ({ empresa, restaurante, num_prod, num_lin, articulo }: Named): Named => ({
  empresa,
  restaurante,
  num_prod,
  num_lin,
  articulo,
});
