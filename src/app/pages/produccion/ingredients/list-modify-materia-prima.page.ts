/*
 * Shows the open productions of an employee and passes the chosen one to ProductionRoad, which
 * opens the correction of its raw material. The list object does the loading and is shared with
 * the component that displays it.
 */
import { Component, inject } from '@angular/core';

import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Produccion } from '../../../models/produccion';
import {
  EmployeeProductions,
  EmployeeProductionsList,
} from '../lists/employee-productions/employee-productions';
import { ProductionRoad } from '../production-road';

/** The employee's open productions. A tap leads to what one has taken of each ingredient, to correct it. */
@Component({
  selector: 'app-list-modify-materia-prima',
  imports: [EmployeeProductionsList, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'MODIFY_MATERIA_PRIMA' | text" />
    <app-employee-productions [list]="list" (choose)="showMateriaPrimaEdit($event)" />
  `,
})
export default class ListModifyMateriaPrimaPage {
  private readonly road = inject(ProductionRoad);

  protected readonly list = new EmployeeProductions('modifyMateriaPrima', {
    calcular_peso_y_etiquetas: true,
  });

  /**
   * Ionic keeps pages alive in its stack and calls this on each entry, unlike ngOnInit, so the
   * list is fresh again after a correction.
   */
  ionViewWillEnter(): Promise<void> {
    return this.list.load();
  }

  protected readonly showMateriaPrimaEdit = oneAtATime((production: Produccion) =>
    this.road.correctRawMaterial(production),
  );
}
