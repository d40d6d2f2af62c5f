/*
 * Shows a small application of its own in app-root while another window works, and ends it when
 * this one takes over. The caller awaits waitForTurn, which resolves after a click on the button
 * has led to a successful takeover. The component reports that through its output, and the little
 * application is then destroyed.
 */
import { provideHttpClient, withXhr } from '@angular/common/http';
import { Component, inject, output, provideAppInitializer, signal } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';

import { TextPipe } from './components/text.pipe';
import { oneAtATime } from './domain/one-at-a-time';
import { isAppThere } from './platform/app-window';
import { currentHost } from './platform/bridges';
import { providePlatform } from './platform/provide-platform';
import { WindowTurn } from './platform/window-turn';
import { SettingsService } from './services/settings.service';
import { ChosenLook } from './services/start/chosen-look';

/** All that a window shows, and does, while another one works. */
@Component({
  selector: 'app-root',
  imports: [TextPipe],
  template: `
    <div class="starting">
      @if (isTaking()) {
        <span class="wheel"></span>
        <p role="status">{{ 'STARTING_APP' | text }}</p>
      } @else {
        <h1>{{ 'OPEN_ELSEWHERE' | text }}</h1>
        @if (isUnconnected()) {
          <p role="alert">{{ 'UNCONNECTED' | text }}</p>
        }
        <button class="main" (click)="workHere()">{{ 'WORK_HERE' | text }}</button>
      }
    </div>
  `,
  styleUrl: './components/frame/start-screen.scss',
})
class OpenElsewhere {
  private readonly turn = inject(WindowTurn);

  readonly taken = output();
  protected readonly isTaking = signal(false);
  protected readonly isUnconnected = signal(false);

  /** Where the app itself can't be had, neither window could begin anew: the other one goes on. */
  protected readonly workHere = oneAtATime(async () => {
    this.isTaking.set(true);
    const isThere = await isAppThere();
    // Set on each try, so an earlier warning goes once the app can be reached again.
    this.isUnconnected.set(!isThere);
    // After a success isTaking stays true, and the wheel turns until the screen is destroyed. A
    // takeover that fails brings the button back without the warning.
    if (isThere && (await this.turn.takeOver())) return this.taken.emit();
    this.isTaking.set(false);
  });
}

/** Waits until somebody wants to work in this window. */
export async function waitForTurn(turn: WindowTurn): Promise<void> {
  // The caller's own turn is passed in as a value, so what is taken over here still holds after
  // this application is gone.
  const screen = await bootstrapApplication(OpenElsewhere, {
    providers: [
      provideHttpClient(withXhr()),
      providePlatform(currentHost(), () => (key) => key),
      { provide: WindowTurn, useValue: turn },
      provideAppInitializer(async () => {
        // Both injections come before the first await, after which inject no longer works. If the
        // settings can't be read, the look is shown all the same.
        const look = inject(ChosenLook);
        const reading = inject(SettingsService).read();
        await reading.catch(() => undefined);
        await look.show();
      }),
    ],
  });
  const { taken } = screen.components[0]?.instance as OpenElsewhere;
  await new Promise<void>((resolve) => taken.subscribe(resolve));
  screen.destroy();
}
