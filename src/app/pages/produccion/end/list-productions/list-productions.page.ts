/*
 * Loads the employee's open productions and sends a chosen one to the page that comes next. Where
 * quantities must be stated that is the page asking for them; otherwise it is the validation, once
 * the production is not in use on a scale. The production travels in the address as JSON, after
 * `forAddress` has prepared it.
 */
import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../../components/frame/page-header';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { forAddress, isBeingWeighed, isLabelledByPiece } from '../../../../domain/production';
import { Produccion } from '../../../../models/produccion';
import {
  EmployeeProductions,
  EmployeeProductionsList,
} from '../../lists/employee-productions/employee-productions';
import { ProductionPause } from '../../pause/production-pause';
import { endingMarks, needsQuantities } from './ending';

/** The employee's open productions. A tap leads to the end of one. */
@Component({
  selector: 'app-list-productions',
  imports: [EmployeeProductionsList, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'END_PRODUCTION' | text" [goBack]="returnToMenu" />
    <app-employee-productions [list]="list" [marks]="endingMarks" (choose)="selectProduction($event)" />
  `,
})
export default class ListProductionsPage {
  private readonly nav = inject(NavController);
  private readonly pause = inject(ProductionPause);

  protected readonly list = new EmployeeProductions('endProduction', { detalles: true });
  protected readonly endingMarks = endingMarks;

  /**
   * Loaded at each entry and not once, because Ionic can keep the page alive while others lie on
   * top of it.
   */
  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }

  protected readonly returnToMenu = () => this.nav.navigateBack('/menu');

  protected readonly selectProduction = oneAtATime(async (listed: Produccion) => {
    const production = forAddress(listed);
    // Comes first, so a production with stated quantities goes on without a look at the scale.
    if (needsQuantities(production.articulo)) {
      const production_data = { production, etiquetar_piezas: isLabelledByPiece(production.articulo) };
      await this.open('set-quantity-produced-labels', { production_data });
    } else if (!isBeingWeighed(production)) {
      await this.open('validate-production', production);
    } else if (await this.pause.free(production)) {
      // The copy in hand was read before the production was freed, so its pause and scale are set
      // here to match. When it is not freed, no page opens.
      await this.open('validate-production', { ...production, pausada: 'S', idBalanza: '0' });
    }
  });

  /**
   * The two pages expect different shapes: the quantities page reads a `production_data` wrapper,
   * the validation gets the production itself.
   */
  private async open(page: string, data: unknown): Promise<void> {
    // As a command of its own the JSON stays one segment of the address, even with slashes in it.
    await this.nav.navigateForward([`/end-production/${page}`, JSON.stringify(data)]);
  }
}
