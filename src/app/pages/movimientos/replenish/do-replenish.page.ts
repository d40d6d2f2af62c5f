/*
 * Shows the back office page that replenishes one warehouse, embedded for as long as this page is
 * in view. The warehouse and the way of replenishing come from the address, company and restaurant
 * from the work centre in force. Entering begins the visit with these four values, and leaving
 * ends it.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { EmbeddedPage } from '../../../components/embedded-page/embedded-page';
import { EmbeddedVisit } from '../../../components/embedded-page/embedded-visit';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { WorkCentre } from '../../../services/centre/work-centre';

/** Replenishes a warehouse of the chosen restaurant, on a page of the back office. */
@Component({
  selector: 'app-do-replenish',
  imports: [EmbeddedPage, PageHeader, TextPipe],
  template: `
    @let title = 'AUTO_REPLENISH' | text;
    <app-page-header back="/replenish" [title]="title" />
    <app-embedded-page [title]="title" [address]="visit.address()" [receiver]="visit.tell" />
  `,
})
export default class DoReplenishPage {
  private readonly route = inject(ActivatedRoute);
  private readonly workCentre = inject(WorkCentre);

  protected readonly visit = new EmbeddedVisit();

  ionViewWillEnter(): void {
    // The snapshot holds the parameters as they are at this moment, which is enough because they
    // are read again on each entry.
    const { paramMap } = this.route.snapshot;
    // The restaurant isn't part of the address: ReplenishPage has put it in force through workIn
    // before it navigates here. Changing the work centre in between would pair the warehouse with
    // another restaurant.
    this.visit.begin('/stock/ent_rep/mant.html', {
      empresa: this.workCentre.inForce.empresa,
      restaurante: this.workCentre.inForce.restaurante,
      almacen: paramMap.get('almacen'),
      tipo: paramMap.get('tipoReposicion'),
    });
  }

  ionViewWillLeave(): void {
    this.visit.end();
  }
}
