/*
 * Puts the barcode reader beside the total weight and units, hands each code it reads to the
 * parent and shows the totals the parent gives back.
 */
import { Component, input, output } from '@angular/core';

import { BarcodeReaderComponent } from '../../../../components/barcode-reader/barcode-reader.component';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';

/** Where seals are read, beside what their pieces come to. It stays in sight above a long list. */
@Component({
  selector: 'app-seal-reading',
  imports: [BarcodeReaderComponent, QuantityFormatPipe, TextPipe, WeightPipe],
  template: `
    <app-barcode-reader (barcode)="barcode.emit($event)" />
    <p>
      <span>{{ ('TOTAL_WEIGHT' | text).toUpperCase() }} (KGs): </span>
      <output>{{ weight() | weight: '' }}</output>
    </p>
    <p>
      <span>{{ ('TOTAL_UNIDS' | text).toUpperCase() }}: </span>
      <output>{{ units() | quantityFormat }}</output>
    </p>
  `,
  styleUrl: './seal-reading.scss',
})
export class SealReading {
  /**
   * Both totals are taken as given. Nothing is added up here, so the parent has to update them
   * after a reading, a weighing or a removal.
   */
  readonly weight = input.required<number>();
  readonly units = input.required<number>();
  /**
   * Passes the code on unchecked; refusing a repeated seal is up to the listener.
   */
  readonly barcode = output<string>();
}
