import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountEntry } from '../../../../components/fields/amount-entry';
import { PageHeader } from '../../../../components/frame/page-header';
import { Icon } from '../../../../components/icon';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { LoadAgain } from '../../../../components/lists/load-again';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { timeStamp } from '../../../../domain/formats';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { ProduccionSubproductoDetalle, SubproductoProducido } from '../../../../models/produccion';
import { DialogFrame } from '../../../../services/screen/dialog';
import { DONE } from '../../../../services/screen/helper.service';
import { ProductionDetails } from '../../production-details';
import { Ticket } from '../tickets/ticket';
import { TicketsModal } from '../tickets/tickets.modal';
import { isBoxLabelled, markLastOfEachBox } from './boxes';
import { tareError, tareTicket } from './tare';

/**
 * The tickets of something that a production gives besides, box by box: to annul some, to take off the weight of what
 * it lay in, or to print the label of a box again. Closes with true when a ticket has come or gone.
 */
@Component({
  selector: 'app-edit-subproducts-details',
  imports: [
    AmountEntry,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    LoadAgain,
    PageHeader,
    QuantityFormatPipe,
    TextPipe,
    Ticket,
    WeightPipe,
  ],
  templateUrl: './edit-subproducts-details.page.html',
  styleUrls: ['../tickets/tickets.modal.scss', './edit-subproducts-details.page.scss'],
})
export class EditSubproductsDetailsPage extends TicketsModal {
  static readonly frame: DialogFrame = {
    label: 'EDIT_PRODUCTION_SUBPRODUCTO',
    cssClass: 'modal-fullscreen95',
  };
  private readonly details = inject(ProductionDetails);

  readonly subproducto = input.required<SubproductoProducido>();

  protected readonly loadingText = 'LOADING_SUBPRODUCT_DETAILS';
  protected readonly annulText = 'REVOKE_SUBPRODUCTOS';
  protected readonly nouns = ['detalles de subproducto', 'detalle de subproducto'] as const;

  protected readonly isBoxLabelled = isBoxLabelled;

  /** Kilograms; null while the field is empty. */
  protected readonly tara = signal<number | null>(0);
  /** Somebody has typed it: neither the 0 to begin with nor the one after a refusal is a tare. */
  protected readonly isTaraTyped = signal(false);
  protected readonly tareProblem = signal('');

  protected async getDetails(): Promise<ProduccionSubproductoDetalle[]> {
    const { art_asociado } = this.subproducto();
    return markLastOfEachBox(await this.producciones.detallesSubproducto(this.production(), art_asociado));
  }

  protected annul(tickets: ProduccionSubproductoDetalle[]): Promise<unknown> {
    const { art_asociado } = this.subproducto();
    return this.producciones.anularDetallesSubproducto(this.production(), art_asociado, tickets);
  }

  protected typeTara(tara: number | null): void {
    this.tareProblem.set('');
    this.tara.set(tara);
    this.isTaraTyped.set(tara !== null);
  }

  /** Refuses a tare that can't be. */
  protected checkTara(): void {
    const error = tareError(this.tara() ?? 0, this.subproducto());
    if (!error) return;
    this.tareProblem.set(error);
    this.tara.set(0);
    this.isTaraTyped.set(false);
  }

  protected readonly saveTara = oneAtATime(async () => {
    this.checkTara();
    const tara = this.tara();
    if (tara === null || !this.isTaraTyped()) return;
    await this.change('Grabando tara...', () => this.postTara(tara));
  });

  private postTara(tara: number): Promise<unknown> {
    const { art_asociado: articulo, articulo: article } = this.subproducto();
    return this.details.record({
      production: this.production(),
      articulo,
      nombre: article.desc_corta,
      isSubproduct: true,
      detail: tareTicket(tara, timeStamp()),
    });
  }

  /** `last`: the ticket that closes the box. */
  protected readonly printBoxLabel = oneAtATime(async (last: ProduccionSubproductoDetalle) => {
    if (!(await this.ask(`¿Deseas reimprimir la etiqueta de la caja ${last.num_caja}?`))) return;
    await this.overlays.loading(`Imprimiendo etiqueta de la caja ${last.num_caja}...`, () =>
      this.producciones.reimprimirCaja(last),
    );
    // Whether it comes out is told by the print queue.
    this.helper.displayToast('Etiqueta de la caja enviada a la impresora', { ...DONE, duration: 2000 });
  });
}
