import { Component, computed, inject, input } from '@angular/core';

import { serverImage } from '../../../domain/server-image';
import { PedidoCompraLinea } from '../../../models/pedido-compra';
import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';

/** The photo of a line's article; nothing where there is none. */
@Component({
  selector: 'app-line-photo',
  template: `
    @if (address(); as address) {
      <img #photo alt="" [src]="address" (error)="photo.hidden = true" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    img {
      inline-size: 64px;
      block-size: 64px;
      border-radius: var(--radius);
      background: var(--surface);
      object-fit: cover;
    }
  `,
})
export class LinePhoto {
  private readonly settings = inject(SettingsService);

  readonly line = input.required<PedidoCompraLinea>();

  protected readonly address = computed(() => {
    const { foto } = this.line();
    return serverImage(this.settings.value(SETTING.API_SERVER_URL), foto && `imgs/articulos/${foto}`);
  });
}
