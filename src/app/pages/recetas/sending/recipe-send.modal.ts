/*
 * Sums up the changes between the loaded and the current recipe, and sends the current one. The
 * summary is computed from the inputs, line by line and for the single fields of the recipe.
 * Sending first reads what the server has now, asks if somebody else's writing would be lost, and
 * then saves. Only after a save does the dialog show its toast and close.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../components/frame/page-header';
import { PreciseNumberFormatPipe } from '../../../components/pipes/precise-number-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { formatTyped } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { CostTotal } from '../cost-total';
import { RecipeCost } from '../costs';
import { RecetasService } from '../recetas.service';
import { WholeRecipe } from '../recipe';
import { ChangeRow, SIGNS } from './change-row';
import { isChangedElsewhere, withNewestPhoto } from './changed-elsewhere';
import { Change, changedLines, changeOf } from './changes';

/** What has been changed in a recipe and what it costs now, before it is sent. Closes once the server has it. */
@Component({
  selector: 'app-recipe-send',
  imports: [
    ChangeRow,
    CostTotal,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    PreciseNumberFormatPipe,
    TextPipe,
  ],
  templateUrl: './recipe-send.modal.html',
  styleUrl: './recipe-send.modal.scss',
})
export class RecipeSendComponent extends Dialog<{ exit: true }> {
  static readonly frame: DialogFrame = { label: 'SUMMARY', cssClass: 'modal-fullscreen95' };

  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly recetas = inject(RecetasService);

  readonly current = input.required<WholeRecipe>();
  readonly loaded = input.required<WholeRecipe>();
  readonly cost = input.required<RecipeCost>();
  readonly cod_articulo = input.required<string>();
  readonly desc_articulo = input.required<string>();

  protected readonly SIGNS = SIGNS;
  /**
   * "missing" is no Change and so isn't among these, though photoChange can give it.
   */
  protected readonly changes: readonly Change[] = ['removed', 'changed', 'added', 'same'];
  protected readonly lines = computed(() => changedLines(this.current(), this.loaded()));
  protected readonly quantity = computed(() => formatTyped(this.current().recipe.cantidad_escandallo_base));

  /**
   * With a picture now, its file name is compared with the loaded one, so a first picture counts
   * as "changed", not "added". Without one, it was either removed or is still missing.
   */
  protected readonly photoChange = computed(() => {
    if (this.current().recipe.foto_grande) return this.changeIn('foto_grande');
    return this.loaded().recipe.foto_grande ? 'removed' : 'missing';
  });

  protected changeIn(field: 'cantidad_escandallo_base' | 'foto_grande' | 'preparacion'): Change {
    return changeOf(this.current().recipe[field], this.loaded().recipe[field]);
  }

  /** What was changed stays until the server has it. After an answer that never came the same can be sent again. */
  protected readonly sendRecipe = oneAtATime(async () => {
    // Declining the question makes send answer false: no toast is shown, and the dialog stays open
    // with the changes.
    if (!(await this.untilSent(() => this.overlays.loading('Enviando datos', () => this.send())))) return;
    this.helper.displayToast('RECIPE_SAVED', DONE);
    await this.close({ exit: true });
  });

  /** It replaces the whole recipe: what somebody else has written in it meanwhile goes only after a question. */
  private async send(): Promise<boolean> {
    // Both are read before the first wait, so the comparison and the save work on the same pair.
    const [current, loaded] = [this.current(), this.loaded()];
    // Read anew at each attempt, as it serves both the comparison and the choice of the photo.
    const there = await this.recetas.getRecipe(this.cod_articulo());
    // RecetasService keeps a recipe in sent until its save is answered. Say 2 was loaded, 3 was
    // sent without an answer and 4 is typed now: a server that has 3 matches sent, and no question
    // is asked. With nothing outstanding, loaded simply stands in twice.
    const known = [current, loaded, this.recetas.sent ?? loaded];
    const question = { message: 'A:RECIPE_CHANGED_ELSEWHERE', yes: 'SAVE', loses: true } as const;
    // The question comes only if the server's recipe matches none of the known ones, and a no
    // returns before anything is saved.
    if (isChangedElsewhere(there, ...known) && !(await this.overlays.confirm(question))) return false;
    // The save replaces everything, so a photo not changed here is taken from the server's recipe;
    // the loaded name could be out of date by now.
    await this.recetas.saveRecipe(this.cod_articulo(), withNewestPhoto(current, loaded, there));
    return true;
  }
}
