/*
 * Shows one article's sheet as a back office page embedded in the app. The route's data says which
 * sheet it is, and that `Sheet` supplies the title, the way back to its list and the page to load.
 * Entering begins the visit, whose address and `tell` the template hands to the embedded page;
 * leaving ends it.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { EmbeddedPage } from '../../../components/embedded-page/embedded-page';
import { EmbeddedVisit } from '../../../components/embedded-page/embedded-visit';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { RecetasService } from '../recetas.service';
import { Sheet } from './sheets';

/** The costs or the technical sheet of an article, on a page of the back office. */
@Component({
  selector: 'app-sheet',
  imports: [EmbeddedPage, PageHeader, TextPipe],
  template: `
    @let title = sheet.title | text;
    <app-page-header [back]="'/' + sheet.list" [title]="title" />
    <app-embedded-page [title]="title" [address]="visit.address()" [receiver]="visit.tell" />
  `,
})
export default class SheetPage {
  private readonly recetas = inject(RecetasService);
  private readonly route = inject(ActivatedRoute).snapshot;

  protected readonly sheet = this.route.data['sheet'] as Sheet;
  protected readonly visit = new EmbeddedVisit();

  ionViewWillEnter(): void {
    // The sheet names the article's parameter: 'articulo' for the costs, 'codigo' for the
    // technical sheet.
    this.visit.begin(this.sheet.page, {
      empresa: this.recetas.cod_empresa,
      [this.sheet.article]: this.route.paramMap.get('articulo'),
    });
  }

  ionViewWillLeave(): void {
    this.visit.end();
  }
}
