import { Component, computed, input, model } from '@angular/core';

import { FormField } from '../../../components/fields/form-field';
import { OptionList } from '../../../components/fields/option-list';
import { ArticleNamePipe } from '../../../components/pipes/article-name.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/articles/article-name';
import { Articulo, EstadoArticulo, Etiqueta } from '../../../models/articulo';
import { Numeric } from '../../../models/numeric';
import { TextKey } from '../../../models/texts';
import { Answers, ProductionField, askedOf, Problems } from './production-fields';
import { Figure } from './unit-size';

/**
 * What people state of a production that is not weighed: its quantities, which the page puts inside, what the article
 * asks for besides, its state and its label. What belongs to the state stands below it (`state`).
 */
@Component({
  selector: 'app-production-form',
  imports: [ArticleNamePipe, FormField, OptionList, TextPipe],
  templateUrl: './production-form.html',
  styleUrl: './production-form.scss',
})
export class ProductionForm {
  readonly article = input.required<Articulo>();
  /** What follows from the quantities. */
  readonly figures = input<readonly Figure[]>([]);
  /** What the page can ask for. */
  readonly fields = input.required<readonly ProductionField[]>();
  readonly answers = model<Answers>({});
  readonly estados = input<readonly EstadoArticulo[]>([]);
  readonly estado = model<EstadoArticulo>();
  readonly etiquetas = input<readonly Etiqueta[]>([]);
  readonly etiqueta = model<Etiqueta>();
  readonly etiquetasName = input<TextKey>('LABELS');
  readonly problems = input<Problems>({});

  protected readonly articleCode = articleCode;
  protected readonly asked = computed(() => askedOf(this.article(), this.fields()));

  protected answer({ name }: ProductionField, answer: Numeric): void {
    this.answers.update((answers) => ({ ...answers, [name]: answer }));
  }
}
