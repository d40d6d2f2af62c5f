/*
 * Shows a server page inside the app for as long as this page is in view. Entering begins a visit
 * with the client code and the address from the settings, the template shows the address that the
 * visit gives, and leaving ends it. Messages from the embedded page pass through utf8Text before
 * the visit is told of them.
 */
import { Component, inject } from '@angular/core';

import { EmbeddedPage } from '../../../components/embedded-page/embedded-page';
import { EmbeddedVisit } from '../../../components/embedded-page/embedded-visit';
import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';
import { utf8Text } from './utf8-text';

/** Orders from the central kitchen, on a page of the server that takes such orders. */
@Component({
  selector: 'app-pedido-a-central',
  imports: [EmbeddedPage, PageHeader, TextPipe],
  template: `
    @let title = 'PEDIDO_CENTRAL' | text;
    <app-page-header [title]="title" />
    <app-embedded-page [title]="title" [address]="visit.address()" [receiver]="receive" />
  `,
})
export default class PedidoACentralPage {
  private readonly settings = inject(SettingsService);

  protected readonly visit = new EmbeddedVisit();

  /**
   * Ionic keeps pages alive in its stack, so this hook runs on each entry, where ngOnInit would
   * run only once. The settings are thus read afresh for every visit.
   */
  ionViewWillEnter(): void {
    this.visit.begin(
      '/pedidos/ped_man_cen/codi.html',
      { cliente: this.settings.value(SETTING.CENTRAL_ORDER_CLIENT_CODE) },
      this.settings.value(SETTING.CENTRAL_ORDER_URL),
    );
  }

  ionViewWillLeave(): void {
    this.visit.end();
  }

  /**
   * An arrow function, because it is handed over as a value and must keep its "this". Messages
   * that aren't text pass through utf8Text unchanged.
   */
  protected readonly receive = (message: unknown): void => this.visit.tell(utf8Text(message));
}
