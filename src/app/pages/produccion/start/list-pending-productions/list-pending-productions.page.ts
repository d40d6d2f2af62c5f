/*
 * Lists the planned orders and leads a tapped one to the ingredients page. The list is loaded each
 * time the page is about to show. A tap first collects what the order's article calls for, a
 * quality number and then a scale, and stops without navigating when either is not given. What was
 * collected travels on as route parameters, except for the scale, for which only the setting is
 * touched here.
 */
import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../../components/frame/page-header';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { formatQuantity, formatWeight } from '../../../../domain/formats';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { isSelection } from '../../../../domain/production';
import { chooseProductionScale } from '../../../../modal/select-balanza/choose-scale';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { PendingProductions } from '../../lists/production-areas/pending-productions';
import { EachProduction, ProductionAreas } from '../../lists/production-areas/production-areas';
import { Figure, Mark, ProductionCard } from '../../lists/production-card/production-card';
import { ProduccionService } from '../../produccion.service';
import { StartSequence } from '../start-sequence';
import { checkIfNecesariaBalanza, labellingNote, orderedArticle, reference, startParameters } from './orders';

/** The orders that were planned in the back office and wait to be started here. */
@Component({
  selector: 'app-list-pending-productions',
  imports: [DayPipe, EachProduction, PageHeader, ProductionAreas, ProductionCard, TextPipe],
  templateUrl: './list-pending-productions.page.html',
})
export default class ListPendingProductionsPage {
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);
  private readonly sequence = inject(StartSequence);
  private readonly texts = inject(Texts);

  protected readonly list = new PendingProductions('LOADING_DATA', () =>
    this.producciones.pendientesIniciar(),
  );
  /**
   * Templates reach only members of the component, so the imported functions are exposed as
   * fields.
   */
  protected readonly labellingNote = labellingNote;
  protected readonly reference = reference;

  protected readonly planned = ({ kilos_previstos, unidades_previstas }: Produccion): Figure[] => [
    [this.texts.get('PLANNED_WEIGHT'), formatWeight(kilos_previstos)],
    [this.texts.get('PLANNED_UNITS'), `${formatQuantity(unidades_previstas)} Uds`],
  ];

  /**
   * Each entry is either a text or a falsy value, and the falsy ones are dropped. An order with
   * lleva_precinto "S" that is no selection and has the type "Asado" gets two marks, the
   * classification and the type, in that order.
   */
  protected marks({ articulo, tipo_escandallo_desc: type }: Produccion): Mark[] {
    const texts = [
      articulo.lleva_precinto === 'S' && `(${this.texts.get('CLASSIFICATION')})`,
      isSelection(articulo) && `(${this.texts.get('SELECTION')})`,
      type && `${this.texts.get('TIPO_ESCANDALLO')}: ${type}`,
    ];
    return texts.filter((text) => !!text).map((text) => ({ text: String(text) }));
  }

  /**
   * Ionic keeps a page alive while others lie on top of it, so a hook that runs once on creation
   * would leave an order in the list after it was started. This one runs on each return as well.
   */
  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }

  /**
   * The order of the steps matters: the quality number comes before the scale setting is touched,
   * so giving up on the number leaves the selected scale as it was.
   */
  protected readonly checkProduction = oneAtATime(async (order: Produccion) => {
    // This is a shallow copy with idArticulo added, so the quality number written to it below does
    // not end up on the article of the order in the list.
    const article = orderedArticle(order);
    if (article.produccion_pedir_num_calidad === 'S') {
      const number = await this.sequence.askQualityNumber(article);
      if (!number) return;
      article.initialQualityNumber = number;
    }
    // Cleared for each order, including those that are not weighed from their start; for these no
    // scale is chosen afterwards, so the setting stays null instead of naming an earlier one.
    void this.settings.setValue(SETTING.SELECTED_BALANZA, null);
    if (checkIfNecesariaBalanza(article)) {
      const use = { isForLater: true };
      // Leaving the choice without a scale ends the tap on this page, with the setting already
      // cleared.
      if (!(await chooseProductionScale(this.overlays, this.settings, undefined, use))) return;
    }
    // Built last, because the article is turned into JSON here: a quality number set later would
    // be missing from both the article and the production record.
    const parameters = startParameters(order, article);
    // The object after the path becomes matrix parameters of that segment, which carry text only;
    // hence the records are JSON and the flags are the words "true" and "false".
    await this.nav.navigateForward(['/produccion/select-ingredients-production', parameters]);
  });
}
