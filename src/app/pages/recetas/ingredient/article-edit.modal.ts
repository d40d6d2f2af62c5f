import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { ArticlePhoto } from '../../../components/article-photo/article-photo';
import { AskedFields } from '../../../components/fields/asked-fields';
import { firstProblem } from '../../../components/fields/first-problem';
import { FormField } from '../../../components/fields/form-field';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { PreciseNumberFormatPipe } from '../../../components/pipes/precise-number-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { isSame } from '../../../domain/json';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HoldsWork } from '../../../services/screen/holds-work';
import { withQuantities } from '../costs';
import { RecipeIngredient } from '../recipe';

/** The most that a recipe takes of an ingredient, and the most that is thrown away of it. */
const MOST = 1_000_000;

/** How much a recipe takes of an ingredient, what that costs, and a note for who cooks. Closes with the line as it is then. */
@Component({
  selector: 'app-article-edit',
  imports: [
    ArticlePhoto,
    FormField,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    PageHeader,
    PreciseNumberFormatPipe,
    TextPipe,
  ],
  templateUrl: './article-edit.modal.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './article-edit.modal.scss'],
  host: { '(keydown.enter)': 'asked.goOn($event, save)' },
})
export class ArticleEditComponent extends Dialog<RecipeIngredient> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'INSERT_QUANTITY', cssClass: 'modal-fullscreen80' };

  readonly article = input.required<RecipeIngredient>();

  /** The line with what has been typed so far. */
  protected readonly line = linkedSignal(() => this.article());
  /** As it comes. */
  protected readonly perUnit = computed(() => {
    const { cantidad_por_unidad } = this.line();
    return Number(cantidad_por_unidad ?? 0) === 0 ? '–' : cantidad_por_unidad;
  });
  /** Nobody is told what is missing before they have saved. */
  protected readonly isChecked = signal(false);
  protected readonly problems = computed(() => {
    const { cant, cant_neta, merma } = this.line();
    const [gross, net, waste] = [cant, cant_neta, merma].map(numberOrZero) as [number, number, number];
    return {
      // A line that the back office has written may hold the gross quantity alone, until another is typed.
      net: gross - waste <= 0 ? 'E:INGREDIENT_CANT' : net > MOST ? 'SOME_INVALID_VALUES' : undefined,
      waste: waste < 0 || waste > MOST ? 'SOME_INVALID_VALUES' : undefined,
    } as const;
  });

  protected readonly MOST = MOST;
  protected readonly asked = new AskedFields();
  private readonly showProblem = firstProblem();

  ionViewDidEnter(): void {
    if (!this.isFieldChosen()) this.asked.begin();
  }

  /**
   * What is thrown away goes by what is taken: it is typed anew after it. Who gets back to what was taken before, as after
   * a wrong key or a code that the reader typed, gets back to that too.
   */
  protected enterNet(net: number | null): void {
    const { cant_neta, merma } = this.article();
    this.measure(net, Number(net) === Number(cant_neta) ? merma : 0);
  }

  protected enterWaste(waste: number | null): void {
    this.measure(this.line().cant_neta, waste);
  }

  protected note(extra_info: string): void {
    this.line.update((line) => ({ ...line, extra_info }));
  }

  protected readonly save = oneAtATime(async () => {
    this.isChecked.set(true);
    const { net, waste } = this.problems();
    if (net || waste) return this.showProblem();
    await this.close(this.hasWork() ? this.line() : this.article());
  });

  hasWork(): boolean {
    return !isSame(this.line(), this.article());
  }

  /** From the line as it came: what is typed back to what it was is no change then. */
  private measure(net: Numeric, waste: Numeric): void {
    const { extra_info } = this.line();
    this.line.set({ ...withQuantities(this.article(), net, waste), extra_info });
  }
}
