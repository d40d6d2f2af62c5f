import { provideHttpClient, withXhr } from '@angular/common/http';
import { Component, inject, output, provideAppInitializer, signal } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';

import { TextPipe } from './components/text.pipe';
import { currentHost } from './platform/bridges';
import { providePlatform } from './platform/provide-platform';
import { SettingsService } from './services/settings.service';
import { ChosenLook } from './services/start/chosen-look';

/** All that a window shows, and does, while another one works. */
@Component({
  selector: 'app-root',
  imports: [TextPipe],
  template: `
    <div class="starting">
      @if (isWanted()) {
        <span class="wheel"></span>
        <p role="status">{{ 'STARTING_APP' | text }}</p>
      } @else {
        <h1>{{ 'OPEN_ELSEWHERE' | text }}</h1>
        <button class="main" (click)="workHere()">{{ 'WORK_HERE' | text }}</button>
      }
    </div>
  `,
  styleUrl: './components/frame/start-screen.scss',
})
class OpenElsewhere {
  readonly wanted = output();
  protected readonly isWanted = signal(false);

  protected workHere(): void {
    this.isWanted.set(true);
    this.wanted.emit();
  }
}

/** Waits until somebody wants to work in this window, and `takeOver` has seen to it. */
export async function waitForTurn(takeOver: () => Promise<void>): Promise<void> {
  const screen = await bootstrapApplication(OpenElsewhere, {
    providers: [
      provideHttpClient(withXhr()),
      providePlatform(currentHost(), () => (key) => key),
      provideAppInitializer(async () => {
        const look = inject(ChosenLook);
        await inject(SettingsService)
          .read()
          .catch(() => undefined);
        await look.show();
      }),
    ],
  });
  const { wanted } = screen.components[0]?.instance as OpenElsewhere;
  await new Promise<void>((resolve) => wanted.subscribe(resolve));
  await takeOver();
  screen.destroy();
  document.body.prepend(document.createElement('app-root'));
}
