import { inject, Injectable } from '@angular/core';

import { Produccion, ProduccionDetalle } from '../../../../models/produccion';
import { ProduccionService } from '../../produccion.service';

/**
 * Pieces whose answer never came: they may stand on the server, without a label. As they are weighed again, they are
 * taken back first, or they would count twice.
 */
@Injectable()
export class LostPieces {
  private readonly producciones = inject(ProduccionService);

  /** The numbers of the pieces that this weighing has not recorded; none when they are not known. */
  private others?: Promise<Set<string> | undefined>;
  private isInDoubt = false;

  /** From here on nobody else records pieces of the production: its scale is taken. */
  begin(production: Produccion): void {
    const numbers = async () => new Set((await this.pieces(production)).map(numberOf));
    this.others = numbers().catch(() => undefined);
  }

  /** An answer has not come. */
  doubt(): void {
    this.isInDoubt = true;
  }

  /** Takes back what the server holds beyond the `recorded` pieces. Fails while it can't be asked. */
  async takeBack(production: Produccion, recorded: number): Promise<void> {
    const others = this.isInDoubt && (await this.others);
    if (others) {
      const ours = (await this.pieces(production)).filter((piece) => !others.has(numberOf(piece)));
      const lost = ours.slice(recorded);
      if (lost.length) await this.producciones.anularDetalles(production, lost);
      for (const piece of lost) others.add(numberOf(piece));
    }
    this.isInDoubt = false;
  }

  private async pieces(production: Produccion): Promise<ProduccionDetalle[]> {
    const { detalles = [] } = (await this.producciones.leer(production)) ?? {};
    return detalles.sort((one, other) => Number(one.num_det) - Number(other.num_det));
  }
}

const numberOf = ({ num_det }: ProduccionDetalle): string => String(num_det);
