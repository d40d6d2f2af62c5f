import { Component, ErrorHandler, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../../components/frame/page-header';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { ATRIBUTOS_PESADO } from '../../../../domain/articles/article-attributes';
import { articleCode } from '../../../../domain/articles/article-name';
import { formatQuantity, formatWeight } from '../../../../domain/formats';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { nameOf, orderNumber, shownLot } from '../../../../domain/production';
import { chooseProductionScale } from '../../../../modal/select-balanza/choose-scale';
import { Articulo, Etiqueta } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { ProductionLabelService } from '../../../../services/articles/production-label.service';
import { BalanzasService, WEIGH_ONLY } from '../../../../services/equipment/balanzas.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { PendingProductions } from '../../lists/production-areas/pending-productions';
import { EachProduction, ProductionAreas } from '../../lists/production-areas/production-areas';
import { Figure, ProductionCard } from '../../lists/production-card/production-card';
import { ProduccionService } from '../../produccion.service';
import { ProductionDetails } from '../../production-details';
import { LeerPesoBalanzaPage } from '../../weigh/leer-peso-balanza/leer-peso-balanza.page';
import { SelectLabelPage } from '../select-label/select-label.page';
import {
  PrintedUnits,
  SetPrintUnitsProducedComponent,
} from '../set-print-units-produced/set-print-units-produced.component';
import { finalTotals } from '../summary-units-labels-produced/final-close';

const ATRIBUTOS = `${ATRIBUTOS_PESADO}, tipo_etiqueta_produccion, produccion_etiquetas_adicionales`;

/** Finished productions whose product waits for its final labels. Each is left open afterwards, or closed for good. */
@Component({
  selector: 'app-list-production-pending-closure',
  imports: [DayPipe, EachProduction, PageHeader, ProductionAreas, ProductionCard, TextPipe],
  templateUrl: './list-production-pending-closure.page.html',
})
export default class ListProductionPendingClosurePage {
  private readonly balanzas = inject(BalanzasService);
  private readonly details = inject(ProductionDetails);
  private readonly errors = inject(ErrorHandler);
  private readonly labels = inject(ProductionLabelService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  protected readonly list = new PendingProductions('LOADING_PRODUCTIONS', () =>
    this.producciones.pendientesCierre(ATRIBUTOS),
  );
  protected readonly orderNumber = orderNumber;
  protected readonly shownLot = shownLot;

  protected readonly figures = (production: Produccion): Figure[] => {
    const { etiquetado } = finalTotals(production);
    const figures: Figure[] = [
      [this.texts.get('WEIGHT'), formatWeight(production.peso)],
      [this.texts.get('UNITS'), `${formatQuantity(production.unidades)} Uds`],
    ];
    if (etiquetado.unidades) {
      figures.push([this.texts.get('UNITS_LABELLED'), `${formatQuantity(etiquetado.unidades)} Uds`]);
    }
    return figures;
  };

  protected isWeighed({ articulo }: Produccion): boolean {
    return this.balanzas.checkDebePesarse(articulo);
  }

  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }

  protected readonly checkProduction = oneAtATime(async (production: Produccion) => {
    if (await this.isAllLabelled(production)) return this.toSummary(production);
    const label = await this.showLabels(production.articulo);
    if (!label) return;
    const isLabelled = this.isWeighed(production)
      ? await this.weigh(production, label)
      : await this.count(production, label);
    if (isLabelled) await this.showFinalCloseWarning(production);
  });

  /** Whoever has labelled everything before only wants to close it: that must not take one more label. */
  private async isAllLabelled(production: Produccion): Promise<boolean> {
    const { unidades, peso } = finalTotals(production).etiquetado;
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

  private async showLabels(article: Articulo): Promise<Etiqueta | null | undefined> {
    const labels = this.labels.filtrarEtiquetasArticulo(article);
    if (!labels.length) return undefined;
    const answer = await this.overlays.open(SelectLabelPage, {
      labels,
      articleDesc: `${article.desc_corta} (${article.codigo}) `,
    });
    return answer?.etiqueta;
  }

  /** False when no scale was chosen. The dialog records the pieces itself, however it closes. */
  private async weigh(production: Produccion, { codigo: idEtiqueta }: Etiqueta): Promise<boolean> {
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const balanza = await chooseProductionScale(this.overlays, this.settings, balanzas_validas);
    if (balanza?.clase === WEIGH_ONLY) {
      await this.overlays.open(
        LeerPesoBalanzaPage,
        { article: production.articulo, production, balanza, pesar_actualizar_produccion: true, idEtiqueta },
        { ...LeerPesoBalanzaPage.frame, cssClass: 'modal-fullscreen95' },
      );
    }
    return !!balanza;
  }

  /** Asks again with the same number when it could not be recorded. False when the person gives up. */
  private async count(production: Produccion, label: Etiqueta, numLabelsPrint = 1): Promise<boolean> {
    void this.settings.setValue(SETTING.SELECTED_BALANZA, null);
    const units = await this.overlays.open(SetPrintUnitsProducedComponent, {
      article: production.articulo,
      produccion: production,
      numLabelsPrint,
    });
    if (!units) return false;
    try {
      await this.printEtiquetas(production, label, units);
      return true;
    } catch (failure) {
      this.errors.handleError(failure);
      return this.count(production, label, units.numLabelsPrint);
    }
  }

  private printEtiquetas(
    production: Produccion,
    { codigo: idEtiqueta }: Etiqueta,
    { numLabelsPrint, peso }: PrintedUnits,
  ): Promise<unknown> {
    const isPrinted = production.articulo.etiquetar_despues_cerrar_prod !== 'X';
    const message = isPrinted ? 'PRINTING_LABELS' : 'Guardando las etiquetas indicadas...';
    const { articulo } = production;
    const detail = {
      cajas: 0,
      unidades: numLabelsPrint,
      cantidad_etiquetas_imprimir: numLabelsPrint,
      peso,
      estado_articulo: null,
      idImpresora: this.settings.value(SETTING.PRINTER),
      detalle_fake: 'N' as const,
      idEtiqueta,
      imprimir_fisicamente: isPrinted ? ('S' as const) : ('N' as const),
    };
    const given = { production, articulo: articleCode(articulo), nombre: articulo.desc_corta, detail };
    return this.overlays.loading(message, () => this.details.record(given));
  }

  private async showFinalCloseWarning(production: Produccion): Promise<void> {
    const isFinal = await this.overlays.confirm({
      header: 'END_PRODUCTION',
      message: '¿QUIERES FINALIZAR LA PRODUCCIÓN O DEJARLA ABIERTA PARA SEGUIR ETIQUETANDO POSTERIORMENTE?',
      yes: 'FINALIZAR',
      no: 'DEJAR ABIERTA',
      loses: nameOf(production),
    });
    if (!isFinal) {
      await this.nav.navigateRoot('/menu');
      return;
    }
    await this.toSummary(production);
  }

  /** It reads what has been labelled from the server. */
  private async toSummary({ empresa, restaurante, num_prod, num_lin, articulo }: Produccion): Promise<void> {
    const record = JSON.stringify({ empresa, restaurante, num_prod, num_lin, articulo });
    await this.nav.navigateForward(['/summary-units-labels-produced', { production: record }]);
  }
}
