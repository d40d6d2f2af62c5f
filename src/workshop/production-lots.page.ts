/*
 * Looks up a production by the number in the address, opens the lot dialog for one of its
 * ingredients and prints what the dialog returns. The page itself holds only the address and the
 * last result: the production is fetched anew at each press of the button.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../app/components/frame/page-header';
import { TextPipe } from '../app/components/text.pipe';
import { articleCode } from '../app/domain/articles/article-name';
import { EditProductionLotsPage } from '../app/pages/produccion/correct/edit-production-lots/edit-production-lots.page';
import { ProduccionService } from '../app/pages/produccion/produccion.service';
import { Overlays } from '../app/services/screen/overlays';
import { Emitted } from './emitted';

/** Opens the lots of an ingredient (`?production=1201&ingredient=55`), as the server has them. */
@Component({
  imports: [Emitted, IonButton, IonContent, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'LOTS' | text" />
    <ion-content>
      <div class="fields">
        <ion-button (click)="edit()">{{ 'EDIT_PRODUCTION_LOTS' | text }}</ion-button>
        <app-emitted name="result" [value]="result()" />
      </div>
    </ion-content>
  `,
})
export default class ProductionLotsWorkshop {
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly address = inject(ActivatedRoute).snapshot.queryParamMap;

  /**
   * Keeps its last value when the lookup fails, because it is set only after the dialog has
   * closed.
   */
  protected readonly result = signal<unknown>('');

  protected async edit(): Promise<void> {
    // A missing parameter becomes an empty text, so the service gets a string in either case.
    const num_prod = this.address.get('production') ?? '';
    const articulo = this.address.get('ingredient') ?? '';
    const [production] = await this.producciones.lista({ num_prod, num_lin: '1' });
    if (!production) throw new Error(`There is no production ${num_prod}`);
    const { empresa, restaurante, num_lin } = production;
    // Company, restaurant and line come from the production that was found, the number and the
    // ingredient from the address. `articulo` is the ingredient, whereas `articulo_produccion` is
    // the code of the article being produced. With `ingredient=55` the dialog gets the name
    // `Ingrediente 55`, made up here rather than looked up.
    const inputs = {
      ...{ empresa, restaurante, num_prod, num_lin, articulo },
      articulo_produccion: articleCode(production.articulo),
      nombre_materia_prima: `Ingrediente ${articulo}`,
    };
    // A dialog that closes without a result shows as `nothing`, which tells it from one that
    // hasn't been opened yet.
    this.result.set((await this.overlays.open(EditProductionLotsPage, inputs)) ?? 'nothing');
  }
}
