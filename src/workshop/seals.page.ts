/*
 * Resumes a paused production and leads on to the dialog for its seals. The steps depend on each
 * other: the production is found, the valid scales are determined, a reading is asked for with
 * them, the production goes on with the chosen scale, and the last dialog gets both production and
 * reading.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { askSealReading } from '../app/modal/precintos/pesar-individualmente';
import { SetPrecintosSeleccionModal } from '../app/modal/precintos/set-precintos-seleccion.modal';
import { BalanzasService, WEIGH_ONLY } from '../app/services/balanzas.service';
import { Overlays } from '../app/services/overlays';
import { ProduccionService } from '../app/services/produccion.service';

/** Goes on with the paused selection production `?num_prod=`, as the list of paused productions will. */
@Component({
  imports: [IonContent],
  template: `<ion-content />`,
})
export default class SealsWorkshop {
  private readonly balanzas = inject(BalanzasService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  /**
   * The cast checks nothing: the address has to carry `num_prod`.
   */
  private readonly query = inject(ActivatedRoute).snapshot.queryParams as { num_prod: string };

  async ionViewDidEnter(): Promise<void> {
    const [paused] = await this.producciones.lista({ num_prod: this.query.num_prod, num_lin: '1' });
    // Without a match the page stays blank and nothing is asked or resumed.
    if (!paused) return;
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const reading = await askSealReading(this.overlays, balanzas_validas);
    // Comes after the reading, which supplies the scale to go on with.
    const produccion = await this.producciones.continuar(paused, reading.selected_balanza);
    await this.overlays.open(
      SetPrecintosSeleccionModal,
      { produccion, ...reading },
      { label: 'LEER_PRECINTO', cssClass: 'modal-fullscreen' },
    );
  }
}
