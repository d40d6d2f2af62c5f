/*
 * Chooses what comes next once the server has started a production, and takes the person there
 * through ProductionRoad. goOn is the way in: it runs next, which tests its cases in a fixed order
 * and stops at the first that fits. What goes wrong on that way is handed to Angular's
 * ErrorHandler and ends at the menu, since the start itself can't be taken back by then.
 * tellStarted can also be called alone, for someone who is told of the start but not led anywhere.
 */
import { ErrorHandler, inject, Injectable } from '@angular/core';

import { shownLot } from '../../../../domain/production';
import { Balanza } from '../../../../models/centro';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { WEIGH_ONLY } from '../../../../services/equipment/balanzas.service';
import { DONE, HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { ProduccionService } from '../../produccion.service';
import { ProductionRoad } from '../../production-road';
import { askSealReading } from '../../seals/precintos/pesar-individualmente';
import { Visit } from '../select-ingredients-production/visit';

/** Leads from a production that has just been started to its weighing, its validation or the menu. */
@Injectable({ providedIn: 'root' })
export class AfterStart {
  private readonly errors = inject(ErrorHandler);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly road = inject(ProductionRoad);
  private readonly settings = inject(SettingsService);

  /** Never fails: the production runs, whatever goes wrong here, and the menu leads to it. */
  async goOn(production: Produccion, visit: Visit, pausada: boolean): Promise<void> {
    try {
      await this.next(production, visit, pausada);
    } catch (error) {
      this.errors.handleError(error);
      await this.road.toMenu();
    }
  }

  private async next(production: Produccion, visit: Visit, pausada: boolean): Promise<unknown> {
    const isWithoutWeighing = visit.article.lleva_etiqueta_peso === 'B';
    // An article marked 'B' goes straight to its validation, so its toast is held back here and
    // shown further down only if the validation can't be opened.
    if (!isWithoutWeighing) this.tellStarted(production, visit);
    // Stands before the cases below, so a paused start leads to the menu even for a selection or
    // on a scale that only weighs.
    if (pausada) return this.road.toMenu();
    if (visit.isSeleccion) return this.openLecturaPrecintoSeleccion(production, visit);
    if (visit.scale?.clase === WEIGH_ONLY) {
      return this.road.weigh(production, visit.article, visit.scale);
    }
    if (!isWithoutWeighing) return this.road.toMenu();

    // Undefined stands both for a read that failed and for a production that wasn't found. Either
    // way the toast is made up for, so the person still learns the lot number.
    const current = await this.reload(production);
    if (current) return this.road.validate(current);
    this.tellStarted(production, visit);
    return this.road.toMenu();
  }

  tellStarted(production: Produccion, { scale }: Visit): void {
    this.helper.displayToast(startedMessage(production, scale), DONE);
  }

  private async openLecturaPrecintoSeleccion(production: Produccion, visit: Visit): Promise<void> {
    const reading = await askSealReading(this.overlays, visit.balanzas_solo_peso);
    const { selected_balanza } = reading;
    // Not awaited, so that storing the scale for later doesn't hold up the reading of the seals.
    if (selected_balanza) void this.settings.setValue(SETTING.SELECTED_BALANZA, selected_balanza);
    await this.road.readSeals(production, reading);
  }

  /** The production with its details; nothing when it can't be read, which the person is told. */
  private reload(production: Produccion): Promise<Produccion | undefined> {
    const read = () => this.producciones.leer(production);
    return this.overlays.loading('GETTING_PRODUCTION_DATA', read).catch((error: unknown) => {
      this.errors.handleError(error);
      return undefined;
    });
  }
}

function startedMessage(production: Produccion, scale: Balanza | undefined): string {
  // Scale "Mesa" with code 1 adds ` EN LA BALANZA "Mesa" (Cód.1)`; without a scale the sentence
  // closes up around the gap.
  const where = scale ? ` EN LA BALANZA "${scale.nombre}" (Cód.${scale.codigo})` : '';
  return `LA PRODUCCIÓN HA SIDO INICIADA${where} CON EL NÚMERO DE LOTE "${shownLot(production)}"`;
}
