import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';

import { PictureOf } from '../../../components/attachments/picture-of';
import { LoadAgain } from '../../../components/lists/load-again';
import { articleImage } from '../../../domain/server/server-image';
import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';
import { ElementImage } from './element-image';

/** An image, as large as there is room. One that lies on the server alone may take its time, or not come at all. */
@Component({
  selector: 'app-element-picture',
  imports: [LoadAgain, PictureOf],
  template: `
    @if (image().file; as file) {
      <img [alt]="name()" [appPictureOf]="file" />
    } @else if (state() === 'failed') {
      <app-load-again text="IMAGE_NOT_LOADED" (again)="askAgain()" />
    } @else {
      <img [alt]="name()" [src]="address()" (load)="state.set('shown')" (error)="state.set('failed')" />
      @if (state() === 'loading') {
        <span class="wheel"></span>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      flex: 1;
      place-items: center;
      min-block-size: min(16rem, 45dvh);
    }
    :host > * {
      grid-area: 1 / 1;
    }
    img {
      inline-size: 100%;
      block-size: 100%;
      object-fit: contain;
      contain: size; /* as large as there is room, whatever its own size */
    }
  `,
})
export class ElementPicture {
  private readonly settings = inject(SettingsService);

  readonly image = input.required<ElementImage>();
  readonly name = input.required<string>();

  /** Asked for anew each time: the back office may have put another picture under the same name. */
  private readonly askedAt = signal(Date.now());
  protected readonly address = computed(() => {
    const server = this.settings.value(SETTING.API_SERVER_URL);
    const address = articleImage(server, this.image().filename, 'articulos_grande');
    return address && `${address}?t=${this.askedAt()}`;
  });
  protected readonly state = linkedSignal<unknown, 'loading' | 'shown' | 'failed'>({
    source: this.address,
    computation: () => 'loading',
  });

  protected askAgain(): void {
    this.askedAt.set(Date.now());
  }
}
