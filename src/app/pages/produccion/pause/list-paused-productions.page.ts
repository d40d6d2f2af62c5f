/*
 * Lets the employee pause one of the productions in the list, after a question that names its
 * article and lot. The list component hands over the tapped production, and on a yes the pause
 * runs inside the work of EndedElsewhere. The menu follows only after the pause.
 */
import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { shownLot } from '../../../domain/production';
import { Produccion } from '../../../models/produccion';
import { Overlays } from '../../../services/screen/overlays';
import { EndedElsewhere } from '../ended-elsewhere';
import {
  EmployeeProductions,
  EmployeeProductionsList,
} from '../lists/employee-productions/employee-productions';
import { ProductionPause } from './production-pause';

/** The employee's productions that run. A tap pauses one and frees its scale. */
@Component({
  selector: 'app-list-paused-productions',
  imports: [EmployeeProductionsList, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'PAUSE_PRODUCTION' | text" />
    <app-employee-productions [list]="list" (choose)="showPauseMsg($event)" />
  `,
})
export default class ListPausedProductionsPage {
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly pause = inject(ProductionPause);

  /**
   * These fields are spread last into the query that the list builds, so they would win over a
   * field of the same name there.
   */
  protected readonly list = new EmployeeProductions('pauseProduction', {
    atributos_devolver: 'codigo, desc_corta, desc_front, produccion_pedir_subproductos,desc_larga',
  });

  /**
   * Ionic keeps pages alive while others lie on top, so the constructor doesn't run again on the
   * way back; this hook does.
   */
  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }

  protected readonly showPauseMsg = oneAtATime(async (production: Produccion) => {
    const isSure = await this.overlays.confirm({
      header: 'PAUSE_PRODUCTION',
      message: `¿Está seguro de pausar la producción de ${production.articulo.desc_corta} con lote ${shownLot(production)}?`,
      no: 'NO',
    });
    if (!isSure) return;
    await this.elsewhere.work(production, async () => {
      // Awaited before the navigation: if the pause throws, the employee stays on the list and can
      // tap again.
      await this.pause.pause(production);
      await this.nav.navigateRoot('/menu');
    });
  });
}
