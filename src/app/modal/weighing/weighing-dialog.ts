import { DestroyRef, Directive, inject, input, signal } from '@angular/core';

import { TAKE_OFF } from '../../domain/equipment/direct-scale';
import { pause } from '../../domain/pause';
import { roundTo } from '../../domain/rounding';
import { Balanza } from '../../models/centro';
import { BalanzasService, WeightError } from '../../services/equipment/balanzas.service';
import { Dialog } from '../../services/screen/dialog';
import { Piece } from './weighing-board/weighing-board';

/** From one reading to the next, in milliseconds. */
const PAUSE = 100;

/** What the dialogs that weigh have in common: a scale that is asked all the time, and what it says. */
@Directive()
export abstract class WeighingDialog<Result> extends Dialog<Result> {
  private readonly balanzas = inject(BalanzasService);

  readonly balanza = input<Balanza | undefined>();

  /** Kilograms, as the total. */
  protected readonly peso = signal(0);
  protected readonly peso_total = signal(0);
  protected readonly cant_articulos_producidos = signal(0);
  /** How far the piece is whose weight is shown. */
  protected readonly piece = signal<Piece>(undefined);
  protected readonly error_msg = signal('');

  protected closed = false;

  /** Weights are kept to so many decimals. */
  protected abstract readonly decimals: number;

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => this.stopReading());
  }

  ionViewWillLeave(): void {
    this.stopReading();
  }

  /** Whether the scale is left alone for now. */
  protected isPaused(): boolean {
    return false;
  }

  /**
   * Weighs until the dialog closes, and shows each weight that counts. The scale is asked again only when whoever
   * got the weight is done with it.
   */
  protected async *weigh(counts: (peso: number) => boolean): AsyncGenerator<number, void> {
    const balanza = this.balanza();
    while (balanza && !this.closed) {
      const peso = this.isPaused() ? 0 : await this.readWeight(balanza);
      if (counts(peso)) {
        if (this.isPaused()) {
          await this.letGo(); // if the piece still lies there after the pause, it counts then
        } else {
          this.peso.set(peso);
          this.error_msg.set('');
          this.piece.set('weighed');
          yield peso;
        }
      }
      await pause(PAUSE);
    }
  }

  protected count(peso: number): void {
    this.peso_total.update((total) => roundTo(total + peso, this.decimals));
    this.cant_articulos_producidos.update((count) => count + 1);
    this.piece.set('recorded');
  }

  protected readonly finish = (result?: Result): void => {
    if (this.closed) return;
    this.stopReading();
    void this.close(result);
  };

  /** 0 when the scale has no weight to count; the screen says why. */
  private async readWeight(balanza: Balanza): Promise<number> {
    try {
      const { peso } = await this.balanzas.readWeight(balanza);
      return this.closed ? 0 : roundTo(peso, this.decimals);
    } catch (failure) {
      if (!this.closed) this.showFailure(failure as WeightError);
      return 0;
    }
  }

  private showFailure({ error, peso }: WeightError): void {
    this.error_msg.set(error);
    // A scale that is wired to the device doesn't say how much still lies on it.
    const shown = roundTo(peso, this.decimals) || (error === TAKE_OFF ? this.peso() : 0);
    if (shown === this.peso()) return;
    this.peso.set(shown);
    this.piece.set(undefined);
  }

  private stopReading(): void {
    if (this.closed) return;
    this.closed = true;
    void this.letGo(this.piece() === 'recorded' ? this.peso() : 0);
  }

  /** Gives the port of a direct scale free. What lies there counts at the next reading, unless it was `counted`. */
  private async letGo(counted = 0): Promise<void> {
    await this.balanzas.closeDirectScale(this.balanza(), counted).catch(console.error);
  }
}
