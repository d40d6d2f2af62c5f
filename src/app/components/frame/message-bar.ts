import { afterNextRender, Component, computed, DestroyRef, ElementRef, inject, signal } from '@angular/core';

import { Messages } from '../../services/screen/messages';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { frontmost } from './in-front';

/** Those of all pages and dialogs that are alive, the newest first. */
const BARS = signal<readonly HTMLElement[]>([]);

const ICONS = {
  danger: 'error',
  warning: 'warning',
  success: 'check-circle',
  primary: 'info',
  secondary: 'check-circle',
};

/** What the person is told, below the title: it pushes the page down and covers nothing. */
@Component({
  selector: 'app-message-bar',
  imports: [Icon, TextPipe],
  template: `
    @if (isInFront()) {
      <div class="messages">
        @for (message of messages.shown(); track message) {
          <div
            [class]="'message ' + message.color"
            [class.goes]="message.duration"
            [style.--duration]="message.duration + 'ms'"
            [attr.role]="message.color === 'danger' ? 'alert' : 'status'"
          >
            <app-icon [name]="icons[message.color]" />
            <p>{{ message.text }}</p>
            <button
              type="button"
              [attr.aria-label]="'CLOSE_MESSAGE' | text"
              (click)="messages.close(message)"
            >
              <app-icon name="close" />
            </button>
            @if (message.action; as action) {
              <button type="button" class="action" (click)="messages.act(message)">{{ action.text }}</button>
            }
            @if (message.details) {
              <details>
                <summary>{{ 'DETAILS' | text }}</summary>
                {{ message.details }}
              </details>
            }
          </div>
        }
      </div>
      @for (change of changes(); track change) {
        <div class="shield"></div>
      }
    }
  `,
  styleUrl: './message-bar.scss',
})
export class MessageBar {
  protected readonly messages = inject(Messages);
  protected readonly icons = ICONS;

  private readonly bar = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Only the newest shows the messages. */
  protected readonly isInFront = computed(() => {
    this.messages.shown(); // pages come and go without a sign of their own
    return frontmost(BARS()) === this.bar;
  });

  private readonly before = this.messages.shown();
  /** One at a time: each takes the taps that were meant for what stood there before. */
  protected readonly changes = computed(() =>
    [this.messages.shown()].filter((shown) => shown !== this.before),
  );

  constructor() {
    // Once it is drawn, so that the messages leave the bar below in the same moment.
    afterNextRender(() => BARS.update((bars) => [this.bar, ...bars]));
    inject(DestroyRef).onDestroy(() => BARS.update((bars) => bars.filter((bar) => bar !== this.bar)));
  }
}
