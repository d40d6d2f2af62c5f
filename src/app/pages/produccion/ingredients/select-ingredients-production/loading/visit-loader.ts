/*
 * Turns the parameters of the page into the complete visit it works with. The modes come first,
 * because they decide both which recipes are refused and whether labels are needed. The warehouse,
 * the recipe and the article states are then requested together, and a failure of one of them
 * fails the whole load. What comes back is merged with the labels and the valid scales into one
 * `OpenVisit`.
 */
import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../../../../domain/articles/article-name';
import { listOf } from '../../../../../domain/list';
import { isGiven } from '../../../../../domain/rounding';
import { Etiqueta } from '../../../../../models/articulo';
import { SETTING } from '../../../../../models/settings';
import { ArticleService } from '../../../../../services/articles/article.service';
import { Duty } from '../../../../../services/centre/duty';
import { WarehousesService } from '../../../../../services/centre/warehouses.service';
import { BalanzasService, WEIGH_ONLY } from '../../../../../services/equipment/balanzas.service';
import { SettingsService } from '../../../../../services/settings.service';
import { isShown } from '../../recipe-line';
import { OpenVisit } from '../open-visit';
import { productionLabels } from './labels';
import { Modes, modesOf } from './modes';
import { Parameters } from './parameters';
import { Recipe, recipeOf, summarise } from './recipe';
import { RunningLots } from './running-lots';

/** Gathers what it takes to produce an article: its ingredients, states and labels. */
@Injectable({ providedIn: 'root' })
export class VisitLoader {
  private readonly articles = inject(ArticleService);
  private readonly balanzas = inject(BalanzasService);
  private readonly runningLots = inject(RunningLots);
  private readonly settings = inject(SettingsService);
  private readonly duty = inject(Duty);
  private readonly warehouses = inject(WarehousesService);

  /** Fails with the text for the person when the article can't be produced as it is defined. */
  async load(parameters: Parameters): Promise<OpenVisit> {
    const { article, produccion: production, num_prod, num_lin } = parameters;
    const cod_restaurante = this.duty.restaurante_default;
    const scale = this.settings.value(SETTING.SELECTED_BALANZA);
    const modes = modesOf(article, parameters.etiquetar_al_finalizar);
    // Labels are of use only when they are printed while the production runs: not when labelling
    // is left to the end, and not when only the raw material is edited. In those cases the states
    // aren't requested, the label list is empty and the article goes on unchanged.
    const printsLabels = !modes.etiquetarAlFinalizar && !parameters.is_edicion_materia_prima;

    const [almacen, recipe, estados] = await Promise.all([
      this.warehouses.getCodigoAlmacen(cod_restaurante),
      this.getEscandalloArticulo(parameters, modes),
      printsLabels
        ? this.articles.getEstados(articleCode(article), 'select-ingredients-production')
        : undefined,
    ]);
    const definitions = listOf<Etiqueta>(this.settings.value(SETTING.ETIQUETAS));
    const labels = printsLabels ? productionLabels(article, definitions, scale, modes) : [];
    const { permitir_pesar, balanzas_validas = [] } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    return {
      ...modes,
      ...recipe,
      // The page on which the product is weighed reads both from the article.
      article: printsLabels ? { ...article, estados, etiquetas: labels } : article,
      production,
      num_prod,
      num_lin,
      almacen,
      cod_restaurante,
      scale,
      labels,
      label: labels.find((label) => label.default === 'S'),
      permite_pesar_solo_peso: permitir_pesar,
      balanzas_solo_peso: balanzas_validas,
    };
  }

  /**
   * Works on the same line objects from start to end, so what is filled in later shows in the
   * recipe that is returned, hidden lines included.
   */
  private async getEscandalloArticulo(parameters: Parameters, modes: Modes): Promise<Recipe> {
    const { article, produccion, num_prod, num_lin, is_edicion_materia_prima } = parameters;
    // Number and line identify a production only as a pair: when one is missing, neither is sent.
    // Without a production the recipe type is 0.
    const lines = await this.articles.getEscandallo(articleCode(article), {
      tipo_escandallo: produccion?.tipo_escandallo ?? 0,
      ...(isGiven(num_prod) && isGiven(num_lin) && { num_prod: String(num_prod), num_lin: String(num_lin) }),
    });
    // Comes before the lots are read, so that an article that can't be produced fails without
    // those requests, and so that fields that hold no list are already gone.
    const recipe = recipeOf(lines, modes);
    const shown = recipe.lines.filter(isShown);
    // Only an edit of a production that exists has lots to read. They must be in the lines before
    // `summarise`, which derives the lot description and `tieneLotes` from them.
    if (is_edicion_materia_prima && produccion) await this.runningLots.load(produccion, shown);
    shown.forEach(summarise);
    return recipe;
  }
}
