import { Component, input, model, output } from '@angular/core';

import { BarcodeReaderComponent } from '../barcode-reader/barcode-reader.component';
import { SearchField } from '../fields/search-field';
import { TextPipe } from '../text.pipe';

/** From so many lines on people look for one by its name. */
const MANY = 8;

/**
 * Over the lines of an order or an inventory: finds one by its barcode, and among many by its name. What is put inside
 * stands beside the barcode.
 */
@Component({
  selector: 'app-line-search',
  imports: [BarcodeReaderComponent, SearchField, TextPipe],
  template: `
    <div>
      <app-barcode-reader (barcode)="barcode.emit($event)" />
      <ng-content />
    </div>
    @if (lines() > MANY) {
      <app-search-field
        [(term)]="term"
        [placeholder]="placeholder() || ('FIND_ARTICLE_IN_ORDER' | text)"
        (keydown.enter)="endSearch($event)"
      />
    }
  `,
  styleUrl: './line-search.scss',
})
export class LineSearch {
  /** How many there are; a list that shows none before the search needs its field in any case. */
  readonly lines = input(Infinity);
  readonly placeholder = input('');
  readonly term = model('');
  readonly barcode = output<string>();

  protected readonly MANY = MANY;

  /** Whoever has searched reads the next box with the cursor still there: that is no name, and nor is any code after it. */
  protected endSearch(event: Event): void {
    event.preventDefault(); // or the barcode reader hears an Enter without a code
    (event.target as HTMLElement).blur();
    const [code] = /\d{7,}$/.exec(this.term()) ?? [];
    if (!code) return;
    this.term.set('');
    this.barcode.emit(code);
  }
}
