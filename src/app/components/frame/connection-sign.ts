/*
 * Draws a cloud icon in warning colours while `isLost()` of the injected connection is true, and
 * nothing otherwise. The icon is hidden from screen readers, so the span around it carries the
 * role and the label.
 */
import { Component, inject } from '@angular/core';

import { Connection } from '../../services/server/connection';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';

/** Stands in the title bar for as long as the server doesn't answer. */
@Component({
  selector: 'app-connection-sign',
  imports: [Icon, TextPipe],
  template: `
    @if (connection.isLost()) {
      <span role="img" [attr.aria-label]="'UNCONNECTED' | text"><app-icon name="cloud-offline" /></span>
    }
  `,
  styles: `
    span {
      display: grid;
      place-items: center;
      padding: 6px;
      border-radius: var(--radius);
      background: var(--ion-color-warning);
      color: var(--ion-color-warning-contrast);
    }
  `,
})
export class ConnectionSign {
  protected readonly connection = inject(Connection);
}
