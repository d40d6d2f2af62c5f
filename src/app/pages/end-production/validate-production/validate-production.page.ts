/*
 * Shows one production, which arrives whole as JSON in the route parameter production_data and is
 * read once, when the page is created. Nothing is fetched here or written back. The template works
 * the pieces and sums out of that object with the functions of production.ts, and the one action
 * leads back to the menu.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../components/page-header';
import { ArticleNamePipe } from '../../../components/pipes/article-name.pipe';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/article-name';
import { shownLot } from '../../../domain/production';
import { livePieces, productionOf, totals } from './production';

/** What a production has given so far. It stays open until somebody finishes it. */
@Component({
  selector: 'app-validate-production',
  imports: [ArticleNamePipe, IonButton, IonContent, IonFooter, PageHeader, QuantityFormatPipe, TextPipe],
  templateUrl: './validate-production.page.html',
  styleUrl: './validate-production.page.scss',
})
export default class ValidateProductionPage {
  private readonly nav = inject(NavController);

  /**
   * Undefined when the parameter is missing, can't be read or has no num_prod, so the template
   * must cope without a production.
   */
  protected readonly production = productionOf(
    inject(ActivatedRoute).snapshot.paramMap.get('production_data'),
  );
  /**
   * A template reaches members of its class only, hence these fields for imported functions.
   */
  protected readonly livePieces = livePieces;
  protected readonly totals = totals;
  protected readonly shownLot = shownLot;
  protected readonly articleCode = articleCode;

  protected toMenu(): void {
    void this.nav.navigateRoot('/menu');
  }
}
