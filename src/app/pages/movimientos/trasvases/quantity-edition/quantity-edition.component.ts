import { Component, computed, ElementRef, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountField } from '../../../../components/fields/amount-field';
import { Typing } from '../../../../components/fields/typing';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { numberOrZero, roundTo } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';

/** How much of an article to take: boxes, and units besides them. */
export interface ArticleQuantity {
  cod_art: string;
  desc_corta?: string;
  /** Units in a box; 1 for an article that isn't counted in boxes. */
  unid_caja: Numeric;
  cajas: Numeric;
  unidades: Numeric;
}

/** Asks how much of an article to take. Each change is written into the given record at once. */
@Component({
  selector: 'app-quantity-edition',
  imports: [
    AmountField,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    PageHeader,
    QuantityFormatPipe,
    TextPipe,
    Typing,
  ],
  templateUrl: './quantity-edition.component.html',
  styleUrl: './quantity-edition.component.scss',
})
export class QuantityEditionComponent extends Dialog {
  static readonly frame: DialogFrame = { label: 'INSERT_QUANTITY' };

  readonly article = input.required<ArticleQuantity>();

  protected readonly name = computed(() => {
    const { cod_art, desc_corta } = this.article();
    return desc_corta ? `${cod_art} - ${desc_corta}` : cod_art;
  });
  /** The record as it stands after the last change. */
  protected readonly edited = linkedSignal(() => ({ ...this.article() }));
  protected readonly hasBoxes = computed(() => Number(this.edited().unid_caja) !== 1);
  protected readonly total = computed(() => {
    const { cajas, unid_caja, unidades } = this.edited();
    return roundTo(numberOrZero(cajas) * numberOrZero(unid_caja) + numberOrZero(unidades), 3);
  });

  private readonly boxes = viewChild<ElementRef<HTMLInputElement>>('boxes');
  private readonly units = viewChild.required<ElementRef<HTMLInputElement>>('units');

  ionViewDidEnter(): void {
    const { nativeElement: first } = this.boxes() ?? this.units();
    first.focus();
    first.select(); // or a typed 5 would make the 0 that stands there a 50
  }

  protected edit(quantity: 'cajas' | 'unidades', amount: number | null): void {
    this.article()[quantity] = amount;
    this.edited.set({ ...this.article() });
  }
}
