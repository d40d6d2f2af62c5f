import { Component, input, model, output } from '@angular/core';

import { BarcodeReaderComponent } from '../../../components/barcode-reader/barcode-reader.component';
import { SearchField } from '../../../components/search-field';
import { TextPipe } from '../../../components/text.pipe';

/** From so many lines on people look for one by its name. */
const MANY = 8;

/** Over the lines of an order: finds one by its barcode, and in a long order by its name. What is put inside stands beside the barcode. */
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
        [placeholder]="'FIND_ARTICLE_IN_ORDER' | text"
        (keydown.enter)="endSearch($event)"
      />
    }
  `,
  styleUrl: './line-search.scss',
})
export class LineSearch {
  /** How many there are. */
  readonly lines = input.required<number>();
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
