/*
 * On entering the page, looks up a production by the query parameters, fetches its escandallo with
 * the label count as both weight and units, and opens the summary dialog on the two. What the
 * dialog resolves to lands in a signal that the template shows.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { articleCode } from '../app/domain/article-name';
import { listOf } from '../app/domain/list';
import { SummaryEscandalloPage } from '../app/modal/summary-escandallo/summary-escandallo.page';
import { Articulo } from '../app/models/articulo';
import { ApiService } from '../app/services/api.service';
import { Overlays } from '../app/services/overlays';
import { ProduccionService } from '../app/services/produccion.service';
import { Emitted } from './emitted';

/** The summary of a production that runs, as if `?labels=` labels of it were about to be printed. */
@Component({
  imports: [Emitted, IonContent],
  template: `<ion-content /><app-emitted name="goes on" [value]="answer()" />`,
})
export default class SummaryWorkshop {
  private readonly api = inject(ApiService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly query = inject(ActivatedRoute).snapshot.queryParams as Record<string, string>;

  protected readonly answer = signal<unknown>(undefined);

  /**
   * Ionic calls this after the page transition, on every entry, so coming back to the page repeats
   * the requests and opens the dialog again. With no matching production it ends early and no
   * dialog opens.
   */
  async ionViewDidEnter(): Promise<void> {
    const { num_prod = '', labels = '1' } = this.query;
    const [production] = await this.producciones.lista({ num_prod, num_lin: '1' });
    if (!production) return;
    const { empresa, restaurante, num_lin, articulo } = production;
    const key = [empresa, restaurante, num_prod, num_lin, articleCode(articulo)].join('/');
    const escandallo = listOf(
      await this.api.get(`api/ElementoGestion/Produccion/escandallo/${key}`, {
        peso: labels,
        unidades: labels,
      }),
    );
    // The query is spread last so that the address can override any field:
    // `?labels=3&quantProduced=5` gives numLabelsPrint '3' but quantProduced '5', both strings.
    const article: Articulo = { ...articulo, quantProduced: labels, numLabelsPrint: labels, ...this.query };
    this.answer.set(await this.overlays.open(SummaryEscandalloPage, { article, escandallo, production }));
  }
}
