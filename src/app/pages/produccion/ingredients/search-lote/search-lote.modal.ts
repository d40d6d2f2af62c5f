import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';

import { PageHeader } from '../../../../components/page-header';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { DecimalPipe } from '../../../../components/pipes/decimal.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { Escandallo } from '../../../../models/escandallo';
import { SETTING } from '../../../../models/settings';
import { StockLotes } from '../../../../models/stock-lotes';
import { SettingsService } from '../../../../services/settings.service';

/** The lots in stock of an ingredient. Closes with the chosen one, or with nothing. */
@Component({
  selector: 'app-search-lote-modal',
  imports: [ArticleNamePipe, DayPipe, DecimalPipe, IonContent, PageHeader, TextPipe],
  templateUrl: './search-lote.modal.html',
  styleUrl: './search-lote.modal.scss',
})
export class SearchLoteModal {
  private readonly modals = inject(ModalController);
  private readonly settings = inject(SettingsService);

  readonly lots = input<StockLotes[]>([]);
  readonly escandallo = input.required<Escandallo>();

  /** Where stock may go below zero, people choose a lot by what it still holds. */
  protected readonly allow_negative_stock = this.settings.value(SETTING.ALLOW_NEGATIVE_STOCK) === 'S';

  protected returnLotSelected(lot: StockLotes): void {
    void this.modals.dismiss(lot);
  }

  protected readonly close = () => this.modals.dismiss();
}
