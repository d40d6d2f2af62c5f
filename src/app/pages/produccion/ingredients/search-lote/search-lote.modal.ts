/*
 * Lets a person pick one of the stock lots of an ingredient. It loads nothing itself: the lots and
 * the recipe line are handed in by whoever opens it. A choice goes through returnLotSelected,
 * which closes the dialog with that lot as its result.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../../../../components/frame/page-header';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { Escandallo } from '../../../../models/escandallo';
import { SETTING } from '../../../../models/settings';
import { StockLotes } from '../../../../models/stock-lotes';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { SettingsService } from '../../../../services/settings.service';

/** The lots in stock of an ingredient. Closes with the chosen one, or with nothing. */
@Component({
  selector: 'app-search-lote-modal',
  imports: [ArticleNamePipe, DayPipe, IonContent, PageHeader, QuantityFormatPipe, TextPipe, WeightPipe],
  templateUrl: './search-lote.modal.html',
  styleUrl: './search-lote.modal.scss',
})
export class SearchLoteModal extends Dialog<StockLotes> {
  static readonly frame: DialogFrame = { label: 'SEARCH_LOTS', cssClass: 'modal-fullscreen80' };

  /**
   * Must stay above allow_negative_stock: class fields are initialized in order, and that one
   * reads this service.
   */
  private readonly settings = inject(SettingsService);

  readonly lots = input<StockLotes[]>([]);
  /**
   * Angular throws when a required input is read before it is set, so don't read it in the
   * constructor or in a field initializer.
   */
  readonly escandallo = input.required<Escandallo>();

  /** Where stock may go below zero, people choose a lot by what it still holds. */
  protected readonly allow_negative_stock = this.settings.value(SETTING.ALLOW_NEGATIVE_STOCK) === 'S';

  /**
   * Passes on the very object from the list, not a copy. Nothing here waits for the closing to
   * end.
   */
  protected returnLotSelected(lot: StockLotes): void {
    void this.close(lot);
  }
}
