/** Pieces that somebody weighs one after the other, in kilograms. */
const PIECES = [1.235, 0.86, 2.5, 1.9];
/** From one piece to the next, in milliseconds: the pan is empty, then it swings, then it rests. */
const ROUND = 8000;
const PUT_ON = 2000;
const AT_REST = 3000;

export interface PanReading {
  /** Kilograms. */
  weight: number;
  stable: boolean;
}

/**
 * The pan of a demo scale. Left alone it takes a piece and loses it again by itself, so that weighing can be
 * tried at once; from the first `put`, `shake` or `empty` on it holds what it was given.
 */
export class ScalePan {
  private byHand?: PanReading;
  private pieces = 0;
  private readonly start = Date.now();

  put(weight: number): void {
    if (!this.byHand || this.byHand.weight <= 0) this.pieces = this.piece + 1;
    this.byHand = { weight, stable: true };
  }

  /** What lies on it doesn't rest until the next `put` or `empty`. */
  shake(): void {
    const { weight } = this.read();
    this.pieces = this.piece;
    this.byHand = { weight, stable: false };
  }

  empty(): void {
    this.put(0);
  }

  /** Another number for each piece that was put on the empty pan. */
  get piece(): number {
    return this.byHand ? this.pieces : Math.floor((Date.now() - this.start) / ROUND);
  }

  read(): PanReading {
    if (this.byHand) return this.byHand;
    const moment = (Date.now() - this.start) % ROUND;
    const weight = PIECES[this.piece % PIECES.length] ?? 1;
    if (moment < PUT_ON) return { weight: 0, stable: true };
    if (moment < AT_REST) return { weight: weight / 2, stable: false };
    return { weight, stable: true };
  }
}
