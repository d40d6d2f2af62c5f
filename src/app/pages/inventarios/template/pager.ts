/*
 * Shows the place in a paged list and offers the ways to move through it. The state lives in the
 * Pages object that is passed in, and the template reads its signals. A new page size is set on
 * that object directly, whereas a turn is only emitted, so the parent has to carry it out.
 */
import { Component, computed, input, output } from '@angular/core';

import { SelectField } from '../../../components/fields/select-field';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { Pages } from './pages';

/**
 * Ascending, because the first one serves as SMALLEST. A size from elsewhere is merged in and
 * sorted: with 30 the choice runs 20, 30, 50 and so on, while 50 adds nothing, as the Set drops
 * duplicates.
 */
const SIZES = [20, 50, 100, 150, 250, 500];

/** Which part of a long list is shown, and the way to the others. */
@Component({
  selector: 'app-pager',
  imports: [Icon, SelectField, TextPipe],
  template: `
    @let list = pages();
    @let count = list.all().length;
    @if (count > list.size()) {
      <button
        type="button"
        [attr.aria-label]="'PREVIOUS' | text"
        [disabled]="list.first() <= 1"
        (click)="turn.emit(-1)"
      >
        <app-icon name="arrow-back" />
      </button>
    }
    <span role="status"
      >{{ list.first() }}–{{ list.last() }} <span class="all">/ {{ count }}</span></span
    >
    @if (count > list.size()) {
      <button
        type="button"
        [attr.aria-label]="'NEXT' | text"
        [disabled]="list.last() >= count"
        (click)="turn.emit(1)"
      >
        <app-icon name="arrow-forward" />
      </button>
    }
    @if (count > SMALLEST) {
      <app-select-field
        [name]="'ITEMS_PER_PAGE' | text"
        [options]="sizes()"
        [value]="list.size()"
        (valueChange)="list.resize($event!)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 8px;
    }
    button {
      display: grid;
      place-items: center;
      inline-size: 60px;
      block-size: 72px;
      padding: 0;
      border: 2px solid var(--edge);
      border-radius: var(--radius);
      background: none;
      color: inherit;
    }
    button:disabled {
      opacity: 0.4;
    }
    [role='status'] {
      inline-size: 6rem;
      font-variant-numeric: tabular-nums;
      font-weight: 650;
      text-align: center;
    }
    .all {
      display: inline-block;
      color: var(--muted);
      font-weight: 400;
    }
    app-select-field {
      inline-size: 11rem;
    }
    @media (max-width: 599px), (max-height: 460px) {
      app-select-field {
        display: none;
      }
    }
    @media (max-height: 460px) {
      button {
        block-size: 48px;
      }
    }
  `,
})
export class Pager<T> {
  /**
   * With 120 rows, 50 to a page, the second page reads 51–100 / 120. An empty list reads 0–0 / 0,
   * without buttons or a choice of size.
   */
  readonly pages = input.required<Pages<T>>();
  /**
   * 1 for the next page, -1 for the one before. The parent can scroll or hold back a second tap
   * around the turn.
   */
  readonly turn = output<1 | -1>();

  /**
   * A list of up to 20 rows fits on the smallest page, so no size is offered for it.
   */
  protected readonly SMALLEST = SIZES[0]!;
  /** The back office may have set another one. */
  protected readonly sizes = computed(() =>
    [...new Set([...SIZES, this.pages().size()])]
      .sort((one, other) => one - other)
      .map((value) => ({ value, text: String(value) })),
  );
}
