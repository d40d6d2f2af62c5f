import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { WorkCentre } from '../../services/centre/work-centre';
import { ApiService } from '../../services/server/api.service';
import { IngredientArticle, newIngredient, Recipe, RecipeIngredient, WholeRecipe } from './recipe';

const ARTICLES = 'api/ElementoGestion/Articulo';
const RECIPES = `${ARTICLES}/Escandallo`;

/** The recipes of the company that the device works for. */
@Injectable({ providedIn: 'root' })
export class RecetasService {
  private readonly api = inject(ApiService);
  private readonly workCentre = inject(WorkCentre);

  /** The recipe whose answer hasn't come: the server may have it all the same. */
  sent?: WholeRecipe;

  /** Whose articles are chosen, changed and shown: one code may stand for another article elsewhere. */
  get cod_empresa(): string {
    return this.workCentre.inForce.empresa;
  }

  async getRecipe(article: string): Promise<WholeRecipe> {
    const { recipe, ingredients } = await this.api.get<{
      recipe: Omit<Recipe, 'cantidad_escandallo_base'> & { cantidad_escandallo_base: string };
      ingredients: RecipeIngredient[];
    }>(`${RECIPES}/recipe/${this.of(article)}`);
    const base = recipe.cantidad_escandallo_base;
    return {
      // A recipe that nobody has written yet is for one.
      recipe: { ...recipe, cantidad_escandallo_base: base === '0.00' ? 1 : Number(base) },
      ingredients: listOf(ingredients),
    };
  }

  /** An article as a new line of a recipe, with nothing of it taken yet. */
  async getIngredient(article: string): Promise<RecipeIngredient> {
    const path = `${RECIPES}/recipe/ingredient/${this.of(article)}`;
    return newIngredient(article, await this.api.get<IngredientArticle>(path));
  }

  /** Replaces the whole recipe: sent twice, it is the same. */
  async saveRecipe(article: string, whole: WholeRecipe): Promise<void> {
    this.sent = whole;
    await this.api.post(`${RECIPES}/save-recipe/${this.of(article)}`, whole);
    this.sent = undefined;
  }

  /** Keeps pictures of the article, at once: they don't wait for its recipe to be saved. */
  async uploadPictures(
    article: string,
    pictures: readonly File[],
    onProgress: (share: number) => void,
  ): Promise<void> {
    const path = `${ARTICLES}/files/${this.of(article)}`;
    await this.api.xhr(path, pictures, { field: 'foto_grande' }, onProgress);
  }

  async deletePicture(article: string): Promise<void> {
    // The server takes these two the other way round here.
    const path = [article, this.cod_empresa].map(segment).join('/');
    await this.api.put(`${ARTICLES}/${path}`, { foto_grande: '' });
  }

  private of(article: string): string {
    return [this.cod_empresa, article].map(segment).join('/');
  }
}
