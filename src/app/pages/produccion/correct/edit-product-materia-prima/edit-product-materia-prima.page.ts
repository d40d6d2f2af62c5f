/*
 * Lets the lots of one ingredient line be corrected on a working list and sends the touched ones
 * to the server. `product` gives the starting lots and decides which figures can be stated; saving
 * derives two keys from the same line, one for the ingredient and one for the production that used
 * it. The production is checked before anything is written, and the dialog closes last.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { ClaveMateriaPrima, LineaMateriaPrima } from '../../../../models/produccion';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { EndedElsewhere } from '../../ended-elsewhere';
import { LoteCorregido, statedFigures } from '../taken-lots/corrections';
import { LotCorrections } from '../taken-lots/lot-corrections';
import { TakenLots } from '../taken-lots/taken-lots';

/**
 * Corrects what a production took of each lot of an ingredient. The given line stays as it was. Closes with true once
 * the server has the new figures.
 */
@Component({
  selector: 'app-edit-product-materia-prima',
  imports: [
    ArticleNamePipe,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    PageHeader,
    TakenLots,
    TextPipe,
  ],
  templateUrl: './edit-product-materia-prima.page.html',
})
export class EditProductMateriaPrimaPage extends Dialog<true> {
  static readonly frame: DialogFrame = { label: 'MODIFY_MATERIA_PRIMA' };

  private readonly corrections = inject(LotCorrections);
  private readonly elsewhere = inject(EndedElsewhere);

  readonly product = input.required<LineaMateriaPrima>();

  /**
   * Starts again from the line whenever `product` changes, dropping corrections made so far. A
   * line without lots gives an empty list.
   */
  protected readonly lotes = linkedSignal<readonly LoteCorregido[]>(() => this.product().lotes ?? []);
  protected readonly figures = computed(() => statedFigures(this.product()));

  protected readonly saveAndClose = oneAtATime(async () => {
    // The two keys differ only in `articulo`. With codigo '7' and articulo_produccion '20', the
    // ingredient goes by '7' and the production by '20'.
    const ingredient = { ...this.product(), articulo: this.product().codigo } as ClaveMateriaPrima;
    const production = { ...ingredient, articulo: ingredient.articulo_produccion };
    await this.elsewhere.work(production, async () => {
      // The order matters: a check that throws keeps the figures from being written, and a failed
      // save keeps the dialog from closing with true.
      await this.elsewhere.check(production);
      await this.corrections.save(ingredient, this.lotes());
      await this.close(true);
    });
  });
}
