import { Component, ElementRef, inject, input, signal } from '@angular/core';

import { TextPipe } from '../../../components/text.pipe';
import { Area, AREAS } from './tiles';

/** The way to each area, at the thumb, where the menu is longer than the screen. */
@Component({
  selector: 'nav[appAreaWays]',
  imports: [TextPipe],
  template: `
    @if (isLong() && areas().length > 1) {
      @for (area of areas(); track area) {
        <button type="button" [class]="area" (click)="goTo(area)">{{ AREAS[area] | text }}</button>
      }
    }
  `,
  styleUrl: './areas.scss',
  styles: `
    :host {
      display: flex;
      flex: none;
      flex-wrap: wrap;
      gap: 4px;
      padding: 4px 4px max(4px, env(safe-area-inset-bottom));
      background: var(--ion-toolbar-background);
    }
    :host:empty {
      display: none;
    }
    button {
      flex: 1 1 5.2rem;
      min-block-size: 48px;
      padding: 0;
      border-radius: 8px;
      font-size: 0.9375rem;
      font-weight: 650;
    }
  `,
  host: { '(window:resize)': 'measure()' },
})
export class AreaWays {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly areas = input.required<readonly Area[]>({ alias: 'appAreaWays' });
  /** What scrolls, with the tiles inside. */
  readonly list = input.required<HTMLElement>();

  protected readonly AREAS = AREAS;
  protected readonly isLong = signal(false);

  measure(): void {
    const { scrollHeight, clientHeight } = this.list();
    if (!clientHeight) return; // another page is in front
    this.isLong.set(scrollHeight > clientHeight + this.element.clientHeight);
  }

  /** To the first of its tiles. */
  protected goTo(area: Area): void {
    this.list().querySelector(`.${area}`)?.scrollIntoView();
  }
}
