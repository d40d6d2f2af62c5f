import { Component } from '@angular/core';

import { Icon } from '../icon';

/** Empties a field: it lies over the end of the field, in an element that is positioned. */
@Component({
  selector: 'button[appClear]',
  imports: [Icon],
  template: `<app-icon name="close" />`,
  styles: `
    :host {
      position: absolute;
      inset: auto 4px 4px auto;
      display: grid;
      place-items: center;
      inline-size: var(--touch);
      block-size: var(--touch);
      border: 0;
      background: none;
      color: var(--muted);
      font-size: var(--text);
    }
  `,
  host: { type: 'button' },
})
export class ClearButton {}
