import { Component, ElementRef, input, resource, viewChild } from '@angular/core';

import { LoadAgain } from '../lists/load-again';
import { haveSameOrigin } from './embedded-address';
import { FrameSourcePipe } from './frame-source.pipe';

/**
 * A page of the back office inside one of the app's, which gives its address for as long as somebody is there: each visit
 * opens it anew, and nothing is heard of it afterwards. A frame says of no server that it can't be reached, so that is asked
 * before.
 */
@Component({
  selector: 'app-embedded-page',
  imports: [FrameSourcePipe, LoadAgain],
  template: `
    @if (server.isLoading()) {
      <span class="wheel"></span>
    } @else if (server.error()) {
      <app-load-again text="DATA_NOT_LOADED" (again)="server.reload()" />
    } @else if (server.hasValue()) {
      <iframe #frame [title]="title()" [src]="server.value() | frameSource"></iframe>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      background: var(--ion-background-color);
    }
    iframe,
    app-load-again {
      flex: 1;
      border: 0;
    }
    .wheel {
      margin: auto;
    }
  `,
  host: { '(window:message)': 'listener($event)' },
})
export class EmbeddedPage {
  readonly title = input.required<string>();
  readonly address = input.required<string | undefined>();
  /** Takes the page's message, one a visit. After one that it fails to take there may be another. */
  readonly receiver = input.required<(message: unknown) => void>();

  /** The address, once its server has answered something. */
  protected readonly server = resource({
    params: () => this.address(),
    loader: async ({ params: address, abortSignal: signal }) => {
      const { origin, pathname } = new URL(address); // who is logged in is for the frame alone
      await fetch(origin + pathname, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal });
      return address;
    },
  });

  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');
  /** The frame of the last visit that has had its say. */
  private heard?: HTMLIFrameElement;

  /** Only the page that was opened here may ask for something, not where it may have led since. */
  protected listener({ source, origin, data }: MessageEvent<unknown>): void {
    const frame = this.frame()?.nativeElement;
    if (!frame || frame === this.heard || source !== frame.contentWindow) return;
    if (!haveSameOrigin(origin, this.address() ?? '')) return;
    this.receiver()(data);
    this.heard = frame;
  }
}
