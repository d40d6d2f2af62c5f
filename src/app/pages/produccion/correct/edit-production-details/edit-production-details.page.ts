/*
 * Fits the tickets dialog to the tickets of a production itself: it supplies the texts, the way to
 * read the tickets and the way to annul them. Both requests name the production through one
 * helper, so what is annulled belongs to the same production and article as what was listed.
 * Everything else comes from the class it extends.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../../components/frame/page-header';
import { LoadAgain } from '../../../../components/lists/load-again';
import { TextPipe } from '../../../../components/text.pipe';
import { ProduccionDetalle } from '../../../../models/produccion';
import { DialogFrame } from '../../../../services/screen/dialog';
import { Ticket } from '../tickets/ticket';
import { TicketsModal } from '../tickets/tickets.modal';

/** The tickets of a production, to annul some of them. Closes with true when that was done. */
@Component({
  selector: 'app-edit-production-details',
  imports: [IonButton, IonContent, IonFooter, LoadAgain, PageHeader, TextPipe, Ticket],
  templateUrl: './edit-production-details.page.html',
  styleUrl: '../tickets/tickets.modal.scss',
})
export class EditProductionDetailsPage extends TicketsModal {
  static readonly frame: DialogFrame = { label: 'EDIT_PRODUCTION_DETAILS', cssClass: 'modal-fullscreen80' };

  protected readonly loadingText = 'LOADING_DETAILS';
  protected readonly annulText = 'REVOKE_TICKETS';
  protected readonly nouns = ['tickets', 'tickets'] as const;

  /**
   * Gives the tickets just as the service returns them, with no marking or sorting here.
   */
  protected getDetails(): Promise<ProduccionDetalle[]> {
    return this.producciones.detalles(this.productionWithArticle());
  }

  protected annul(tickets: ProduccionDetalle[]): Promise<unknown> {
    return this.producciones.anularDetalles(this.productionWithArticle(), tickets);
  }

  /**
   * The key of the production alone doesn't name the article, so it is added here, as an object
   * with a `codigo` and not as a plain string.
   */
  private productionWithArticle() {
    return { ...this.production(), articulo: { codigo: this.articulo() } };
  }
}
