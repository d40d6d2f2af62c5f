/*
 * Takes a production from the list back to work. A tap asks first, with a text of its own when the
 * production is still on a scale, and goOn then picks one of three ways: a selection production
 * has its seals read, an article that must be weighed gets a scale, and the rest just resume and
 * return to the menu. On each way any choice of a scale comes before the resume, and the resume
 * before the navigation, so the server knows the scale by the time the next page opens.
 */
import { Component, inject } from '@angular/core';

import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { listOf } from '../../../domain/list';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { isBeingWeighed, isLabelledLater, isSelection, shownLot } from '../../../domain/production';
import { chooseScale } from '../../../modal/select-balanza/choose-scale';
import { ScaleTakeover } from '../../../modal/select-balanza/scale-takeover';
import { Balanza } from '../../../models/centro';
import { Produccion } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { BalanzasService, WEIGH_ONLY } from '../../../services/equipment/balanzas.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { EndedElsewhere } from '../ended-elsewhere';
import {
  EmployeeProductions,
  EmployeeProductionsList,
} from '../lists/employee-productions/employee-productions';
import { ProductionRoad } from '../production-road';
import { askSealReading } from '../seals/precintos/pesar-individualmente';
import { ProductionResume } from './production-resume';

/**
 * The employee's paused productions, and those that an app which died has left on a scale. A tap goes on with one, on a
 * scale when it is weighed.
 */
@Component({
  selector: 'app-list-resumed-productions',
  imports: [EmployeeProductionsList, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'RESUME_PRODUCTION' | text" />
    <app-employee-productions [list]="list" (choose)="showResumeMsg($event)" />
  `,
})
export default class ListResumedProductionsPage {
  private readonly balanzas = inject(BalanzasService);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly overlays = inject(Overlays);
  private readonly resuming = inject(ProductionResume);
  private readonly road = inject(ProductionRoad);
  private readonly settings = inject(SettingsService);
  private readonly takeover = inject(ScaleTakeover);

  protected readonly list = new EmployeeProductions('resumeProduction', {
    calcular_peso_y_etiquetas: true, // the weighing shows what there is already
    devolver_detalle: true,
  });

  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }

  protected readonly showResumeMsg = oneAtATime(async (production: Produccion) => {
    const { articulo } = production;
    // Taken from the list as it was read: it decides which question is asked, and the takeover of
    // the scale checks again later.
    const isLeftOnScale = isBeingWeighed(production);
    const isSure = await this.overlays.confirm({
      header: 'RESUME_PRODUCTION',
      message: isLeftOnScale
        ? [
            'A:PRODUCTION_LEFT_ON_SCALE',
            {
              articulo: articulo.desc_corta,
              lote: shownLot(production),
              balanza: production.nombre_balanza || production.idBalanza,
            },
          ]
        : `¿Está seguro de reanudar la producción de ${articulo.desc_corta} con lote ${shownLot(production)}?`,
      no: 'NO',
    });
    // The whole of goOn runs inside work, the choice of a scale included, so a failure at any of
    // its steps passes through there.
    if (isSure) await this.elsewhere.work(production, () => this.goOn(production));
  });

  /**
   * The order of the tests matters: a selection article goes to the seals even if it would also
   * pass the test for weighing.
   */
  private async goOn(production: Produccion): Promise<void> {
    const { articulo } = production;
    if (isSelection(articulo)) return this.resumeProductionSeleccion(production);
    if (this.balanzas.checkDebePesarse(articulo)) return this.balanzaSelection(production);
    await this.resuming.resume(production);
    await this.road.toMenu();
  }

  /**
   * Finds a scale before anything is resumed. For example, a production left on scale 7 keeps it
   * if the takeover says true, while a paused one goes straight to the choice.
   */
  private async balanzaSelection(production: Produccion): Promise<void> {
    // Undefined for a paused production, and also when the scale isn't among those in the
    // settings; either way isFree becomes false and another scale is chosen.
    const held = this.heldScale(production);
    // Others may have begun to weigh there since the list was read.
    const isFree = held ? await this.takeover.take(held, production) : false;
    // Three outcomes are told apart: true keeps the held scale, false leads to the choice of
    // another, undefined gives up. A plain test for falsy would give up on false as well.
    if (isFree === undefined) return;
    const scale = isFree ? held : await chooseScale(this.overlays, undefined, { own: production });
    // Without a choice it ends here, before the resume has been sent.
    if (!scale) return;
    await this.resuming.resume(production, scale);
    // Only a scale of the class WEIGH_ONLY leads on to the weighing page; with another class the
    // menu follows as soon as the production runs.
    if (scale.clase !== WEIGH_ONLY) return this.road.toMenu();
    const detalles_fake = isLabelledLater(production);
    await this.road.weigh(production, production.articulo, scale, { detalles_fake });
  }

  /** The scale on which it was left. */
  private heldScale(production: Produccion): Balanza | undefined {
    // The state is tested first, so a scale number that a paused production may still carry is not
    // taken for a held scale.
    const scales = isBeingWeighed(production) ? listOf<Balanza>(this.settings.value(SETTING.BALANZAS)) : [];
    // Codes are compared as text, so a 7 finds a "7", which a bare strict comparison would miss.
    return scales.find(({ codigo }) => String(codigo) === String(production.idBalanza));
  }

  /** The server is told of the scale on which the pieces are weighed, so that nobody else takes it. */
  private async resumeProductionSeleccion(production: Produccion): Promise<void> {
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const reading = await askSealReading(this.overlays, balanzas_validas, { own: production });
    // The reading had to be asked first, because the scale to report is picked in it.
    const resumed = await this.resuming.resume(production, reading.selected_balanza);
    // Goes on with what the resume returned, which is newer than the record from the list whenever
    // the server has sent one.
    await this.road.readSeals(resumed, reading);
  }
}
