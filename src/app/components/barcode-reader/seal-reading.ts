import { Component, input, output } from '@angular/core';

import { QuantityFormatPipe } from '../pipes/quantity-format.pipe';
import { WeightPipe } from '../pipes/weight.pipe';
import { TextPipe } from '../text.pipe';
import { BarcodeReaderComponent } from './barcode-reader.component';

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
  readonly weight = input.required<number>();
  readonly units = input.required<number>();
  readonly barcode = output<string>();
}
