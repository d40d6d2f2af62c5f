/*
 * A button click picks a scale, gathers the dialog inputs from the address, and then opens one of
 * three weighing dialogs, whose result is shown below the button. The address is read once, when
 * the page is created, and decides both the inputs and the dialog.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../app/components/frame/page-header';
import { TextPipe } from '../app/components/text.pipe';
import { chooseScale } from '../app/modal/select-balanza/choose-scale';
import { PesajeAutonomoPage } from '../app/modal/weighing/pesaje-autonomo.page';
import { ProduccionService } from '../app/pages/produccion/produccion.service';
import { LeerPesoBalanzaPage } from '../app/pages/produccion/weigh/leer-peso-balanza/leer-peso-balanza.page';
import { PesarArticuloBalanzaPage } from '../app/pages/produccion/weigh/pesar-articulo-balanza/pesar-articulo-balanza.page';
import { BalanzasService, WEIGH_ONLY } from '../app/services/equipment/balanzas.service';
import { Overlays } from '../app/services/screen/overlays';
import { Emitted } from './emitted';

/**
 * Opens the weighing dialogs on a scale: without a production, or with the one that the address names
 * (`?production=1201`), also for what it gives besides (`&subproduct=33`). `?single` weighs one piece.
 */
@Component({
  imports: [Emitted, IonButton, IonContent, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'WEIGHT-SCALE' | text" />
    <ion-content>
      <div class="fields">
        <ion-button (click)="weigh()">{{ 'SELECT_BALANZA' | text }}</ion-button>
        <app-emitted name="result" [value]="result()" />
      </div>
    </ion-content>
  `,
})
export default class WeighingWorkshop {
  private readonly balanzas = inject(BalanzasService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly address = inject(ActivatedRoute).snapshot.queryParamMap;

  protected readonly result = signal<unknown>('');

  /**
   * The scale comes first: cancelling that choice ends the run before any production is requested,
   * and the previous result stays on screen.
   */
  protected async weigh(): Promise<void> {
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const balanza = await chooseScale(this.overlays, balanzas_validas);
    if (!balanza) return;
    const inputs = await this.productionInputs();
    // The presence of `single` decides first, whatever its value, so `?single=false` counts too.
    // Without a production, inputs is undefined and its spread adds nothing, leaving the dialog
    // just the scale.
    const weighing = this.address.has('single')
      ? this.overlays.open(PesarArticuloBalanzaPage, { balanza, ...inputs })
      : inputs
        ? this.overlays.open(LeerPesoBalanzaPage, { balanza, ...inputs })
        : this.overlays.open(PesajeAutonomoPage, { balanza });
    // Only null and undefined become 'nothing'; a weight of 0 would still be shown as 0.
    this.result.set((await weighing) ?? 'nothing');
  }

  /**
   * Returns undefined when the address names no production, in which case `subproduct` is ignored.
   * A number that finds nothing throws instead, so a mistyped one can't pass for weighing without
   * a production.
   */
  private async productionInputs() {
    const num_prod = this.address.get('production');
    if (!num_prod) return undefined;
    const [production] = await this.producciones.lista({ num_prod, num_lin: '1' });
    if (!production) throw new Error(`There is no production ${num_prod}`);
    const { articulo } = production;
    const code = this.address.get('subproduct');
    if (!code) return { production, article: articulo, is_clasificacion: articulo.lleva_precinto === 'S' };
    // A minimal line built from the code alone, without a lookup: `subproduct=33` gives
    // art_asociado '33' and the description 'Subproducto 33'.
    const line = { art_asociado: code, articulo: { codigo: code, desc_corta: `Subproducto ${code}` } };
    return { production, article: line, pesar_subproducto: true };
  }
}
