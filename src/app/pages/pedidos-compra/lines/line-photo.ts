/*
 * Works out the address of the article's photo from the line and the server setting, and shows it
 * as a button that opens the large view. With no address no button is drawn; with one that fails
 * to load, the image's error event sets isMissing and the button is hidden.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { serverImage } from '../../../domain/server-image';
import { PedidoCompraLinea } from '../../../models/pedido-compra';
import { SETTING } from '../../../models/settings';
import { Overlays } from '../../../services/overlays';
import { SettingsService } from '../../../services/settings.service';
import { nameOf } from './order-line';

/** The photo of a line's article, large after a tap; nothing where there is none. */
@Component({
  selector: 'app-line-photo',
  imports: [TextPipe],
  template: `
    @if (address(); as address) {
      <button type="button" [hidden]="isMissing()" [attr.aria-label]="'IMAGE' | text" (click)="show(address)">
        <img alt="" [src]="address" (error)="isMissing.set(true)" />
      </button>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    button {
      flex: none;
      padding: 0;
      border: 0;
      border-radius: var(--radius);
      background: none;
    }
    img {
      display: block;
      inline-size: var(--photo, 64px);
      block-size: var(--photo, 64px);
      border-radius: var(--radius);
      background: var(--surface);
      object-fit: cover;
    }
  `,
})
export class LinePhoto {
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  readonly line = input.required<PedidoCompraLinea>();

  protected readonly isMissing = signal(false);
  /**
   * Without a file name the second argument is the empty value itself, not a path that ends in
   * nothing. A photo "a.jpg" is asked for as "imgs/articulos/a.jpg".
   */
  protected readonly address = computed(() => {
    const { foto } = this.line();
    return serverImage(this.settings.value(SETTING.API_SERVER_URL), foto && `imgs/articulos/${foto}`);
  });

  protected readonly show = oneAtATime(async (address: string) => {
    // Loaded at the first tap, so the large view isn't fetched with the list; later taps get the
    // module already loaded.
    const { PhotoView } = await import('./photo-view');
    await this.overlays.open(PhotoView, { address, name: nameOf(this.line()) });
  });
}
