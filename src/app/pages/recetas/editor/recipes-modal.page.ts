/*
 * Edits the recipe of one article: loads it with its ingredients, changes both through dialogs,
 * and hands the result to a sending dialog on save. Two signals carry this. The one named loaded
 * holds the server's last answer, and current is a working copy linked to it; edits replace
 * current with new objects, and comparing the two tells whether there is unsaved work. A new
 * answer resets the copy, the picture and the marks for missing quantities together. The cost
 * follows the current ingredients and is compared with the total at the first load.
 */
import { Component, computed, DestroyRef, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { firstProblem } from '../../../components/fields/first-problem';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { isSame } from '../../../domain/json';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { goBack } from '../../../services/screen/go-back';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { CostTotal } from '../cost-total';
import { compareCost, totalCost } from '../costs';
import { ElementImage } from '../images/element-image';
import { ImagesModal } from '../images/images.modal';
import { ArticleAdd } from '../ingredient/article-add.modal';
import { ArticleEditComponent } from '../ingredient/article-edit.modal';
import { EditPopover } from '../ingredient/edit-popover.modal';
import { RecetasService } from '../recetas.service';
import { Recipe, RecipeIngredient, WholeRecipe } from '../recipe';
import { RecipeSendComponent } from '../sending/recipe-send.modal';
import { BaseQuantity } from './base-quantity';
import { IngredientList } from './ingredient-list';
import { lacksBase, lacksQuantity } from './recipe-check';

/** What an article is made of and what that costs, to change and to send. */
@Component({
  selector: 'app-recipes-modal',
  imports: [
    BaseQuantity,
    CostTotal,
    Icon,
    IngredientList,
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    PageHeader,
    TextPipe,
  ],
  templateUrl: './recipes-modal.page.html',
  styleUrl: './recipes-modal.page.scss',
})
export default class RecipesModal implements HoldsWork {
  private readonly destroyed = inject(DestroyRef);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly recetas = inject(RecetasService);
  private readonly texts = inject(Texts);

  /**
   * Read once, when the page is created; a later change of the parameters would not be noticed.
   */
  private readonly address = inject(ActivatedRoute).snapshot.params as Record<string, string>;
  protected readonly cod_articulo = this.address['cod_articulo'] ?? '';
  protected readonly desc_articulo = this.address['desc_articulo'] ?? '';

  protected readonly pageLoad = new PageLoad();
  /** What the server had when it was asked last; none until it has answered. */
  private readonly loaded = signal<WholeRecipe | undefined>(undefined);
  /**
   * Writable, but linked: edits are set here, and a new value of loaded discards them.
   */
  private readonly current = linkedSignal(this.loaded);
  protected readonly recipe = computed(() => this.current()?.recipe);
  protected readonly ingredients = computed(() => this.current()?.ingredients ?? []);

  /**
   * Decides whether a refresh has to ask first, and through hasWork whether there is something to
   * lose on leaving.
   */
  protected readonly isChanges = computed(() => !isSame(this.current(), this.loaded()));
  /** Its picture, with the device's own copy once it was uploaded from here. */
  private readonly images = linkedSignal<readonly ElementImage[]>(() => {
    // A missing or empty filename gives an empty list, not a picture without a name.
    const filename = this.loaded()?.recipe.foto_grande;
    return filename ? [{ filename }] : [];
  });

  /** A refresh doesn't change what the recipe is compared with. */
  private readonly costWhenOpened = signal(0);
  /**
   * Opened at a total of 10 and refreshed to 12, the page still compares with 10.
   */
  protected readonly cost = computed(() => compareCost(totalCost(this.ingredients()), this.costWhenOpened()));

  /** Nobody is told what is missing before they have wanted to save. */
  protected readonly isChecked = linkedSignal({ source: this.loaded, computation: () => false });
  private readonly showProblem = firstProblem();

  private readonly list = viewChild(IngredientList);

  readonly leaveQuestion = { message: 'PENDING_CHANGES' } as const;
  /**
   * Set just before the page navigates away, so that hasWork then says no although there are
   * changes.
   */
  private isLeaving = false;

  ionViewWillEnter(): void {
    // Ionic keeps pages in a stack and calls this on each return. What is loaded, perhaps with
    // edits, is not fetched over; a first load that gave nothing is tried again.
    if (!this.loaded()) void this.getRecipes();
  }

  protected async getRecipes(): Promise<void> {
    const whole = await this.pageLoad.run('DOWNLOADING_DATA', () =>
      this.recetas.getRecipe(this.cod_articulo),
    );
    // Has to come before loaded is set: after it the condition could not hold any more, and the
    // total to compare with would stay 0.
    if (!this.loaded()) this.costWhenOpened.set(totalCost(whole.ingredients));
    this.loaded.set(whole);
  }

  protected readonly tryRefresh = oneAtATime(async () => {
    // Without changes nothing is asked. A question that is declined leaves the edits as they are.
    const mayRefresh =
      !this.isChanges() || (await this.overlays.confirm({ message: 'PENDING_CHANGES_REFRESH', loses: true }));
    if (mayRefresh) await this.getRecipes();
  });

  protected change(change: Partial<Recipe>): void {
    // Until a recipe is loaded, whole is undefined and stays so. Both levels are copied, because
    // current starts as the very object that loaded holds, and changing that in place would hide
    // the edit from the comparison.
    this.current.update((whole) => whole && { ...whole, recipe: { ...whole.recipe, ...change } });
  }

  protected readonly addArticle = oneAtATime(async () => {
    const picked = await this.overlays.open(ArticleAdd, {});
    if (picked) await this.setArticle(picked.articleCode);
  });

  protected readonly editRecipe = oneAtATime(async (ingredient: RecipeIngredient) => {
    const changed = await this.overlays.open(ArticleEditComponent, { article: ingredient });
    if (!changed) return;
    // The line is found by identity, as the dialog was given this very object. When nothing was
    // changed there, the same object comes back and replaces itself.
    this.changeIngredients((all) => all.map((other) => (other === ingredient ? changed : other)));
  });

  protected readonly removeArticle = oneAtATime(async (ingredient: RecipeIngredient) => {
    const message = 'ARTICLE_CONFIRM_DELETION';
    if (!(await this.overlays.confirm({ message, no: 'NO', loses: ingredient.desc_corta }))) return;
    // Looked up before the removal; afterwards indexOf would give -1 and the place would be lost.
    const place = this.ingredients().indexOf(ingredient);
    this.changeIngredients((all) => all.filter((other) => other !== ingredient));
    this.list()?.goOnAt(place);
  });

  protected readonly deleteIngredients = oneAtATime(async () => {
    if (!(await this.overlays.confirm({ message: 'ASK_DELETE_INGREDIENTS', loses: true }))) return;
    this.changeIngredients(() => []);
  });

  protected readonly editPrep = oneAtATime(async () => {
    const data = this.recipe()?.preparacion ?? '';
    const written = await this.overlays.open(EditPopover, { title: 'Preparación', data });
    // An emptied text is not stored. If there was one before, it stays and a toast is shown; if
    // there was none, nothing happens.
    if (written?.result) this.change({ preparacion: written.result });
    else if (written && data)
      this.helper.displayToast('PREPARATION_KEPT', { color: 'warning', closable: true });
  });

  protected readonly openImageModal = oneAtATime(async () => {
    await this.overlays.open(ImagesModal, {
      element_title: this.desc_articulo,
      element_images: this.images(),
      limit: 1,
      readOnly: false,
      cod_articulo: this.cod_articulo,
      changed: this.keepImages,
    });
  });

  /** The recipe names its picture too, and would bring the earlier one back. */
  private readonly keepImages = (images: readonly ElementImage[]): void => {
    this.images.set(images);
    // After a deletion the list is empty and the name becomes an empty string.
    this.change({ foto_grande: images[0]?.filename ?? '' });
  };

  protected readonly save = oneAtATime(async () => {
    const [current, loaded] = [this.current(), this.loaded()];
    // The validity check comes last because it has effects: it marks fields and shows messages,
    // which makes sense only with a loaded recipe.
    if (!current || !loaded || !this.isValid(current)) return;
    const { cod_articulo, desc_articulo } = this;
    const recipe = { current, loaded, cost: this.cost(), cod_articulo, desc_articulo };
    const sent = await this.overlays.open(RecipeSendComponent, recipe);
    // When the dialog closes without exit, the page stays open with its edits.
    if (sent?.exit) await this.leave();
  });

  /** Without a question. */
  protected readonly leave = oneAtATime(async () => {
    this.isLeaving = true;
    await goBack(this.nav, '/recipes');
  });

  hasWork(): boolean {
    return this.isChanges() && !this.isLeaving;
  }

  /** One that takes nothing yet: its quantities are asked for at once. */
  private async setArticle(code: string): Promise<void> {
    if (code === this.cod_articulo) return this.helper.displayToast('E:INGREDIENT_ITSELF');
    // Codes have to stay unique, since the list tracks its rows by them. Both checks come before
    // the download, so a refused article costs no request.
    if (this.ingredients().some(({ art }) => art === code))
      return this.helper.displayToast('E:INGREDIENT_ALREADY');
    const added = await this.overlays.loading('DOWNLOADING_DATA', () => this.recetas.getIngredient(code));
    // The page may have been left during the download; without this line the edit dialog would
    // open over another one.
    if (this.destroyed.destroyed) return; // nobody waits for it
    this.changeIngredients((all) => [...all, added]);
    this.list()?.showLast();
    // Not awaited, so addArticle ends while the quantity is still being typed. The object passed
    // is the one just put into the list, which editRecipe needs to find it again.
    void this.editRecipe(added);
  }

  private changeIngredients(change: (all: readonly RecipeIngredient[]) => readonly RecipeIngredient[]): void {
    // The function given has to return a new array: the old one may still be shared with loaded.
    this.current.update((whole) => whole && { ...whole, ingredients: change(whole.ingredients) });
  }

  private isValid({ recipe, ingredients }: WholeRecipe): boolean {
    const lacking = ingredients.filter(lacksQuantity).map(({ desc_corta }) => `\n · ${desc_corta}`);
    // Turns the marks on in the base field and the rows. They stay on while the recipe is
    // corrected, until another load turns them off.
    this.isChecked.set(true);
    if (lacking.length) this.helper.displayToast(this.texts.get('E:INGREDIENT_CANT') + lacking.join(''));
    // A lacking base gets no toast, as its own field shows the message. Lacking ingredients are
    // named in one toast, a line for each, since their rows may be out of sight.
    if (!lacking.length && !lacksBase(recipe)) return true;
    this.showProblem();
    return false;
  }
}
