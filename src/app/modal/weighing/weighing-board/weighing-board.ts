import { Component, computed, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { Icon } from '../../../components/icon';
import { WeightPipe } from '../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/articles/article-name';
import { isInstruction } from '../../../domain/equipment/direct-scale';
import { Articulo } from '../../../models/articulo';

/**
 * How far the piece is that lies on the scale. `weighed`: it is being recorded; `recorded`: it is done; `lost`: it does
 * not count.
 */
export type Piece = 'weighed' | 'recorded' | 'lost' | undefined;

/** What a scale says and what has been weighed on it, to be read from two metres away with both hands full. */
@Component({
  selector: 'app-weighing-board',
  imports: [Icon, IonSpinner, TextPipe, WeightPipe],
  templateUrl: './weighing-board.html',
  styleUrl: './weighing-board.scss',
})
export class WeighingBoard {
  /** Kilograms, as the total. */
  readonly weight = input.required<number>();
  readonly piece = input<Piece>();
  /** Why the scale gives no weight. */
  readonly error = input('');
  /** What is weighed in place of an article. */
  readonly about = input<string>();
  readonly article = input<Partial<Articulo> | undefined>();
  /** Nothing where no lot belongs to what is weighed. */
  readonly lot = input<string | undefined>();
  readonly count = input.required<number>();
  readonly total = input.required<number>();

  protected readonly articleCode = articleCode;
  protected readonly instruction = computed(() => (isInstruction(this.error()) ? this.error() : ''));
}
