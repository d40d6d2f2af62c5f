/*
 * Lists two sample articles, opens the quantity dialog for the one pressed and prints boxes and
 * units beside it. The dialog gets the article object itself, and the page reads the quantities
 * back from that object, not from a returned value.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../app/components/frame/page-header';
import {
  ArticleQuantity,
  QuantityEditionComponent,
} from '../app/modal/quantity-edition/quantity-edition.component';
import { Overlays } from '../app/services/screen/overlays';

/**
 * `unid_caja` comes as a number and as a text, both of which the type allows. The long code and
 * description also try the layout.
 */
const ARTICLES: ArticleQuantity[] = [
  { cod_art: '1042', desc_corta: 'Tomate triturado lata 3 kg', unid_caja: 6, cajas: 0, unidades: 0 },
  {
    cod_art: 'PAN-INTEGRAL-1700',
    desc_corta: 'Pan integral de masa madre con semillas de calabaza y girasol',
    unid_caja: '1',
    cajas: 0,
    unidades: 4,
  },
];

/** The quantity dialog, for an article in boxes and for one without. */
@Component({
  selector: 'app-quantity-edition-workshop',
  imports: [IonButton, IonContent, PageHeader],
  template: `
    <app-page-header title="Cantidades" />
    <ion-content>
      <div class="fields">
        @for (article of articles(); track article.cod_art) {
          <ion-button (click)="edit(article)">{{ article.desc_corta }}</ion-button>
          <output>{{ article.cajas }} cajas y {{ article.unidades }} unidades</output>
        }
      </div>
    </ion-content>
  `,
})
export default class QuantityEditionWorkshop {
  private readonly overlays = inject(Overlays);
  protected readonly articles = signal(ARTICLES);

  protected async edit(article: ArticleQuantity): Promise<void> {
    await this.overlays.open(QuantityEditionComponent, { article });
    // A changed field inside an article wouldn't notify the signal. New copies in a new array do,
    // so the quantities are drawn again, while `cod_art` keeps each row matched to its article.
    this.articles.update((articles) => articles.map((other) => ({ ...other })));
  }
}
