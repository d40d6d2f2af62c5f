import { ScalePan } from './scale-pan.ts';

/** What a scale says instead of a weight, with what its display shows. */
export class NoWeight extends Error {
  readonly weight: number;

  constructor(message: string, weight = 0) {
    super(message);
    this.weight = weight;
  }
}

/**
 * A scale that the back office reads. The pages that weigh ask without a pause and record every weight that
 * they get, so it gives each piece's weight once.
 */
export class ServerScale extends ScalePan {
  private weighed?: number;
  private failure = '';

  /** Answers every reading with this text; "" repairs it. */
  fail(message: string): void {
    this.failure = message;
  }

  /** Kilograms. */
  weigh(): number {
    if (this.failure) throw new NoWeight(this.failure);
    const { weight, stable } = this.read();
    if (!stable) throw new NoWeight('Espere a que se estabilice el peso.', weight);
    if (weight <= 0) throw new NoWeight('Ponga producto en la balanza.', weight);
    if (this.weighed === this.piece) {
      throw new NoWeight('Retire el producto de la balanza antes de pesar de nuevo.', weight);
    }
    this.weighed = this.piece;
    return weight;
  }
}
