/*
 * Builds the address of an article's photo from the server setting and the file name, and shows it
 * as a small button. A tap opens the same address in a dialog of its own.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { oneAtATime } from '../../domain/one-at-a-time';
import { articleImage } from '../../domain/server/server-image';
import { SETTING } from '../../models/settings';
import { Overlays } from '../../services/screen/overlays';
import { SettingsService } from '../../services/settings.service';
import { TextPipe } from '../text.pipe';

/** The photo of an article, large after a tap; nothing where there is none. */
@Component({
  selector: 'app-article-photo',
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
export class ArticlePhoto {
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  /** Its file on the server. */
  readonly file = input.required<string | undefined>();
  readonly name = input.required<string>();

  /**
   * Set when the browser can't load the picture; the button is then hidden rather than left with a
   * broken image.
   */
  protected readonly isMissing = signal(false);
  /**
   * A falsy address leaves the template without any button.
   */
  protected readonly address = computed(() =>
    articleImage(this.settings.value(SETTING.API_SERVER_URL), this.file(), 'articulos'),
  );

  protected readonly show = oneAtATime(async (address: string) => {
    // Imported at the tap, so the dialog's code isn't loaded with each page that shows a photo.
    const { PhotoView } = await import('./photo-view');
    // The keys are the names of the dialog's required inputs.
    await this.overlays.open(PhotoView, { address, name: this.name() });
  });
}
