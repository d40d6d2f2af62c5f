import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { showAlertPesarIndividualmente } from '../app/modal/precintos/pesar-individualmente';
import { SetPrecintosSeleccionModal } from '../app/modal/precintos/set-precintos-seleccion.modal';
import { chooseScale } from '../app/modal/select-balanza/choose-scale';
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
  private readonly productions = inject(ProduccionService);
  private readonly query = inject(ActivatedRoute).snapshot.queryParams as { num_prod: string };

  async ionViewDidEnter(): Promise<void> {
    const [paused] = await this.productions.lista({ num_prod: this.query.num_prod, num_lin: '1' });
    if (!paused) return;
    const { balanzas_validas: balanzas_solo_peso } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const permitir_pesar_con_precinto = await showAlertPesarIndividualmente(this.overlays);
    const selected_balanza = permitir_pesar_con_precinto
      ? await chooseScale(this.overlays, balanzas_solo_peso)
      : undefined;
    const produccion = await this.productions.continuar(paused, selected_balanza);
    await this.overlays.open(
      SetPrecintosSeleccionModal,
      { produccion, permitir_pesar_con_precinto, selected_balanza, balanzas_solo_peso },
      { label: 'LEER_PRECINTO', cssClass: 'modal-fullscreen', backdropDismiss: false },
    );
  }
}
