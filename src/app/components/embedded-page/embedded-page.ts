import { Component, ElementRef, input, viewChild } from '@angular/core';

import { haveSameOrigin } from './embedded-address';
import { FrameSourcePipe } from './frame-source.pipe';

/**
 * A page of the back office inside one of the app's, which gives its address for as long as somebody is there: each visit
 * opens it anew, and nothing is heard of it afterwards.
 */
@Component({
  selector: 'app-embedded-page',
  imports: [FrameSourcePipe],
  template: `
    @if (address(); as address) {
      <iframe #frame [title]="title()" [src]="address | frameSource"></iframe>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      background: var(--ion-background-color);
    }
    iframe {
      flex: 1;
      border: 0;
    }
  `,
  host: { '(window:message)': 'listener($event)' },
})
export class EmbeddedPage {
  readonly title = input.required<string>();
  readonly address = input.required<string | undefined>();
  /** Takes the page's message, one a visit. After one that it fails to take there may be another. */
  readonly receiver = input.required<(message: unknown) => void>();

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
