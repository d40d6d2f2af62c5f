/*
 * Has a label chosen for the product of a production, then leads either to a scale or to a dialog
 * that asks for a number of units, depending on whether the article must be weighed. Weighed
 * pieces are recorded by the weighing dialog, counted ones by this class through
 * `ProductionDetails`. Both ways answer with a boolean, on which the caller decides whether to go
 * on to closing the production.
 */
import { ErrorHandler, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import { articleCode } from '../../../domain/articles/article-name';
import { chooseProductionScale } from '../../../modal/select-balanza/choose-scale';
import { Articulo, Etiqueta } from '../../../models/articulo';
import { Produccion } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { ProductionLabelService } from '../../../services/articles/production-label.service';
import { BalanzasService, WEIGH_ONLY } from '../../../services/equipment/balanzas.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { EndedElsewhere } from '../ended-elsewhere';
import { ProductionDetails } from '../production-details';
import { LeerPesoBalanzaPage } from '../weigh/leer-peso-balanza/leer-peso-balanza.page';
import { SelectLabelPage } from './select-label/select-label.page';
import {
  PrintedUnits,
  SetPrintUnitsProducedComponent,
} from './set-print-units-produced/set-print-units-produced.component';

/** Gives the product of a finished production its final labels, by weight or by number. */
@Injectable({ providedIn: 'root' })
export class FinalLabelling {
  private readonly balanzas = inject(BalanzasService);
  private readonly details = inject(ProductionDetails);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly errors = inject(ErrorHandler);
  private readonly labels = inject(ProductionLabelService);
  private readonly overlays = inject(Overlays);
  private readonly router = inject(Router);
  private readonly settings = inject(SettingsService);

  /** False when the person thought better of it. */
  async label(production: Produccion): Promise<boolean> {
    const label = await this.showLabels(production.articulo);
    if (!label) return false;
    return this.isWeighed(production) ? this.weigh(production, label) : this.count(production, label);
  }

  isWeighed({ articulo }: Produccion): boolean {
    return this.balanzas.checkDebePesarse(articulo);
  }

  /**
   * An article without labels opens no dialog and gives undefined. Accepting without a choice
   * gives null. `label` stops at either, before anything is recorded.
   */
  private async showLabels(article: Articulo): Promise<Etiqueta | null | undefined> {
    const labels = this.labels.filtrarEtiquetasArticulo(article);
    if (!labels.length) return undefined;
    const answer = await this.overlays.open(SelectLabelPage, {
      labels,
      articleDesc: `${article.desc_corta} (${article.codigo}) `,
    });
    return answer?.etiqueta;
  }

  /**
   * False when no scale was chosen, or somebody else has closed the production for good meanwhile. The dialog records the
   * pieces itself, however it closes.
   */
  private async weigh(production: Produccion, { codigo: idEtiqueta }: Etiqueta): Promise<boolean> {
    // Taken before the dialogs open, so that a changed address afterwards shows that the page was
    // left meanwhile.
    const page = this.router.url;
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const balanza = await chooseProductionScale(this.overlays, this.settings, balanzas_validas);
    if (balanza?.clase === WEIGH_ONLY) {
      await this.overlays.open(
        LeerPesoBalanzaPage,
        { article: production.articulo, production, balanza, pesar_actualizar_produccion: true, idEtiqueta },
        { ...LeerPesoBalanzaPage.frame, cssClass: 'modal-fullscreen95' },
      );
    }
    // What the weighing dialog closes with isn't looked at, so true doesn't say that a piece was
    // weighed, only that a scale was chosen and the page is still the same.
    return !!balanza && this.router.url === page;
  }

  /** Asks again with the same number when it could not be recorded. False when the person gives up. */
  private async count(production: Produccion, label: Etiqueta, numLabelsPrint = 1): Promise<boolean> {
    // Counting clears the selected scale, and does so again at each new try. The dialog doesn't
    // wait for it.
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
      // Asked before the failure is reported: when the end of the production elsewhere explains
      // it, there is neither a report nor another try.
      if (await this.elsewhere.explains(production, failure)) return false;
      this.errors.handleError(failure);
      // Opens the dialog with the number just entered: after a failure with 12 units it shows 12,
      // not the 1 it began with.
      return this.count(production, label, units.numLabelsPrint);
    }
  }

  private printEtiquetas(
    production: Produccion,
    { codigo: idEtiqueta }: Etiqueta,
    { numLabelsPrint, peso }: PrintedUnits,
  ): Promise<unknown> {
    // With 'X' the pieces are recorded all the same, but with `imprimir_fisicamente` 'N' and
    // another message. Any other value, undefined included, prints.
    const isPrinted = production.articulo.etiquetar_despues_cerrar_prod !== 'X';
    const message = isPrinted ? 'PRINTING_LABELS' : 'Guardando las etiquetas indicadas...';
    const { articulo } = production;
    // 12 units give both `unidades` 12 and 12 labels to print, while `peso` is the weight of all
    // 12 together. `finalTotals` counts a detail as labelled by its `detalle_fake` 'N'; with
    // another value these pieces would be added to what was weighed before.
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
}
