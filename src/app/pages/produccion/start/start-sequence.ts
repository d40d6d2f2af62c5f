import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { getLlevaEtiquetaPesoBalanza } from '../../../domain/articles/weight-label';
import { listOf } from '../../../domain/list';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { chooseScale } from '../../../modal/select-balanza/choose-scale';
import { Articulo } from '../../../models/articulo';
import { Balanza } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { SetQualityNumberPage } from './set-quality-number/set-quality-number.page';

/** What is asked between the choice of an article and its production: the scale and the quality number. */
@Injectable({ providedIn: 'root' })
export class StartSequence {
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  /** Leads on to the production of the article; `withoutScale` are the letters for which no scale is asked. */
  readonly start = oneAtATime(async (article: Articulo, withoutScale: readonly string[]) => {
    const balanza = await this.balanzaSelection(article, withoutScale);
    if (balanza === undefined) return;
    void this.settings.setValue(SETTING.SELECTED_BALANZA, balanza);

    if (article.produccion_pedir_num_calidad !== 'S') return this.startProduction(article, balanza);
    const initialQualityNumber = await this.askQualityNumber(article);
    if (initialQualityNumber) await this.startProduction({ ...article, initialQualityNumber }, balanza);
  });

  /** The number with which a production begins; nothing when none was given, which the person is told. */
  async askQualityNumber({ desc_corta: about }: Articulo): Promise<number | undefined> {
    const answer = await this.overlays.open(SetQualityNumberPage, { initialFinal: 'Initial', about });
    if (answer?.qualityNumber) return answer.qualityNumber;
    this.helper.displayToast('QUALITY_NUMBER_REQUIRED');
    return undefined;
  }

  /** The scale of the production: null for none, nothing when the person closed the question. */
  private async balanzaSelection(
    { lleva_etiqueta_peso: letter = '' }: Articulo,
    withoutScale: readonly string[],
  ): Promise<Balanza | null | undefined> {
    if (withoutScale.includes(letter)) return null;
    const [only, ...others] = listOf<Balanza>(this.settings.value(SETTING.BALANZAS));
    if (others.length) return chooseScale(this.overlays, undefined, { isForLater: true });
    if (!only && ['S', 'C'].includes(letter)) throw new Error('No hay ninguna balanza definida');
    return only ?? null;
  }

  private async startProduction(article: Articulo, balanza: Balanza | null): Promise<void> {
    const record = JSON.stringify(article);
    await this.nav.navigateForward(
      getLlevaEtiquetaPesoBalanza(article, balanza)
        ? ['/produccion/select-ingredients-production', { article: record, is_balanza_necesaria: !!balanza }]
        : ['/produccion/etiquetas-peso-articulo', record],
    );
  }
}
