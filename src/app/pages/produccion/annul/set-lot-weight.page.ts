/*
 * Keeps what is typed in two signals of its own and copies it into the caller's article object in
 * one go, once it is valid. Until then that object stays as it was, so leaving the dialog early
 * changes nothing in it. The caller reads lot and weight from the same object afterwards; the
 * result just tells that they are there.
 */
import { Component, computed, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountEntry } from '../../../components/fields/amount-entry';
import { LotField } from '../../../components/fields/lot-field';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { ArticuloEtiquetado } from '../../../models/articulo';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';

/**
 * Asks for the lot of a label and, where the article is weighed, for its weight. Closes with true once the given record
 * holds them.
 */
@Component({
  selector: 'app-set-lot-weight',
  imports: [AmountEntry, IonButton, IonContent, IonFooter, KeyboardComponent, LotField, PageHeader, TextPipe],
  templateUrl: './set-lot-weight.page.html',
  styleUrl: './set-lot-weight.page.scss',
})
export class SetLotWeightPage extends Dialog<true> {
  static readonly frame: DialogFrame = { label: 'SET_LOT_WEIGHT' };

  readonly articulo = input.required<ArticuloEtiquetado>();

  protected readonly isWeighed = computed(() => this.articulo().lleva_etiqueta_peso === 'S');
  protected readonly lote = signal('');
  protected readonly peso = signal<number | null>(null);

  private readonly lotField = viewChild.required(LotField);
  private readonly weightEntry = viewChild(AmountEntry);

  ionViewDidEnter(): void {
    // The weight comes first where its field is on the page; otherwise the query gives undefined
    // and the lot gets the focus.
    if (!this.isFieldChosen()) (this.weightEntry() ?? this.lotField()).focus();
  }

  /** Stays with the field that still has to be filled in. */
  protected validate(): void {
    const lote = this.lote().trim();
    const peso = this.peso() ?? 0;
    if (!lote) return this.lotField().focus();
    if (this.isWeighed() && peso <= 0) return this.weightEntry()?.focus();
    // Spreads nothing for an unweighed article: `false` is skipped by Object.assign, and a `peso`
    // already in the record stays.
    Object.assign(this.articulo(), { lote }, this.isWeighed() && { peso });
    void this.close(true);
  }
}
