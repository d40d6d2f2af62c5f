/*
 * Lists the productions that wait for their final closing and takes the chosen one through
 * labelling to the summary page. One with labelled units may go straight to the summary; otherwise
 * `FinalLabelling` runs, and only when it gives true is the person asked whether to finish or
 * leave the production open. Nothing is closed here: the summary gets the production's name in its
 * address and does the closing.
 */
import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../../components/frame/page-header';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { ATRIBUTOS_PESADO } from '../../../../domain/articles/article-attributes';
import { formatQuantity, formatWeight } from '../../../../domain/formats';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { nameOf, orderNumber, shownLot } from '../../../../domain/production';
import { Produccion } from '../../../../models/produccion';
import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';
import { PendingProductions } from '../../lists/production-areas/pending-productions';
import { EachProduction, ProductionAreas } from '../../lists/production-areas/production-areas';
import { Figure, ProductionCard } from '../../lists/production-card/production-card';
import { ProduccionService } from '../../produccion.service';
import { FinalLabelling } from '../final-labelling';
import { finalTotals } from '../summary-units-labels-produced/final-close';

/**
 * Asked for along with the list: the attributes for weighing and the two that hold an article's
 * own production label and its additional ones.
 */
const ATRIBUTOS = `${ATRIBUTOS_PESADO}, tipo_etiqueta_produccion, produccion_etiquetas_adicionales`;

/** Finished productions whose product waits for its final labels. Each is left open afterwards, or closed for good. */
@Component({
  selector: 'app-list-production-pending-closure',
  imports: [DayPipe, EachProduction, PageHeader, ProductionAreas, ProductionCard, TextPipe],
  templateUrl: './list-production-pending-closure.page.html',
})
export default class ListProductionPendingClosurePage {
  protected readonly labelling = inject(FinalLabelling);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly texts = inject(Texts);

  protected readonly list = new PendingProductions('LOADING_PRODUCTIONS', () =>
    this.producciones.pendientesCierre(ATRIBUTOS),
  );
  protected readonly orderNumber = orderNumber;
  protected readonly shownLot = shownLot;

  /**
   * As an arrow function it keeps `this` even when it is passed on as a value.
   */
  protected readonly figures = (production: Produccion): Figure[] => {
    const { etiquetado } = finalTotals(production);
    const figures: Figure[] = [
      [this.texts.get('WEIGHT'), formatWeight(production.peso)],
      [this.texts.get('UNITS'), `${formatQuantity(production.unidades)} Uds`],
    ];
    // Left out at 0, so a production with nothing labelled has two figures, not a third that says
    // 0.
    if (etiquetado.unidades) {
      figures.push([this.texts.get('UNITS_LABELLED'), `${formatQuantity(etiquetado.unidades)} Uds`]);
    }
    return figures;
  };

  /**
   * Ionic calls this at each entry, also on coming back from the summary, when the list may have
   * changed.
   */
  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }

  /**
   * A false from `label` ends it here: the person stays on the list and isn't asked about closing.
   */
  protected readonly checkProduction = oneAtATime(async (production: Produccion) => {
    if (await this.isAllLabelled(production)) return this.toSummary(production);
    if (await this.labelling.label(production)) await this.showFinalCloseWarning(production);
  });

  /** Whoever has labelled everything before only wants to close it: that must not take one more label. */
  private async isAllLabelled(production: Produccion): Promise<boolean> {
    const { unidades, peso } = finalTotals(production).etiquetado;
    // With nothing labelled yet there is nothing to ask, and the caller goes on to labelling.
    if (!unidades) return false;
    const labelled = { unidades: formatQuantity(unidades), peso: formatWeight(peso) };
    return this.overlays.confirm({
      header: 'END_PRODUCTION',
      message: ['ASK_LABEL_MORE', labelled],
      yes: 'FINALIZAR',
      no: 'LABEL_MORE',
      loses: nameOf(production),
    });
  }

  private async showFinalCloseWarning(production: Produccion): Promise<void> {
    const isFinal = await this.overlays.confirm({
      header: 'END_PRODUCTION',
      message: '¿QUIERES FINALIZAR LA PRODUCCIÓN O DEJARLA ABIERTA PARA SEGUIR ETIQUETANDO POSTERIORMENTE?',
      yes: 'FINALIZAR',
      no: 'DEJAR ABIERTA',
      loses: nameOf(production),
    });
    // Leaving it open needs no request: the labels are recorded by now, and the production stays
    // as it is.
    if (!isFinal) {
      await this.nav.navigateRoot('/menu');
      return;
    }
    await this.toSummary(production);
  }

  /** It reads what has been labelled from the server. */
  private async toSummary({ empresa, restaurante, num_prod, num_lin, articulo }: Produccion): Promise<void> {
    // Only what names the production goes into the address. `productionNamed` needs `num_prod`,
    // `num_lin` and `articulo` there, and gives nothing when one of them is missing; weights and
    // details would only make the address longer.
    const record = JSON.stringify({ empresa, restaurante, num_prod, num_lin, articulo });
    await this.nav.navigateForward(['/summary-units-labels-produced', { production: record }]);
  }
}
