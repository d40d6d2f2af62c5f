/*
 * Shows one of two views by the stage of `StartUp`: at 'unconnected' the reason, or a general help
 * text if there is none, with the ways to go on; at any other stage a wheel and a button that
 * stops the waiting. It keeps no state of its own: its buttons call `StartUp`, and the view
 * follows `stage()`.
 */
import { Component, inject } from '@angular/core';

import { StartUp } from '../../services/start/start-up';
import { TextPipe } from '../text.pipe';

/** Stands in place of the first page until that one comes. It goes on where the host page began. */
@Component({
  selector: 'app-start-screen',
  imports: [TextPipe],
  template: `
    <div class="starting">
      @if (startUp.stage() === 'unconnected') {
        <div role="alert">
          <h1>{{ 'UNCONNECTED' | text }}</h1>
          <p>{{ startUp.reason() || ('UNCONNECTED_HELP' | text) }}</p>
        </div>
        <button class="main" (click)="startUp.tryAgain()">{{ 'TRY_AGAIN' | text }}</button>
        @if (startUp.mayGoOn()) {
          <button (click)="startUp.goOn()">{{ 'GO_ON_OFFLINE' | text }}</button>
        }
        <button (click)="startUp.setUp()">{{ 'DEVICE_CONFIG' | text }}</button>
      } @else {
        <span class="wheel"></span>
        <p role="status">{{ 'STARTING_APP' | text }}</p>
        <button class="way-out" (click)="startUp.stopWaiting()">{{ 'STOP_WAITING' | text }}</button>
      }
    </div>
  `,
  styleUrl: './start-screen.scss',
})
export class StartScreen {
  protected readonly startUp = inject(StartUp);
}
