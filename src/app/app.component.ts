import { NgComponentOutlet } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { ModalController } from '@ionic/angular/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { concatMap, filter, first, map, merge, mergeMap, race, switchMap, timer } from 'rxjs';

import { keepScansOffButtons, keepScansTogether } from './components/barcode-reader/stray-scans';
import { Busy } from './components/frame/busy';
import { MessageBar } from './components/frame/message-bar';
import { keepIcons } from './components/icon';
import { KeyboardComponent } from './components/keyboard/keyboard.component';
import { pause } from './domain/pause';
import { shownAddress } from './domain/server/server-address';
import { AppWindow } from './platform/app-window';
import { ZebraPrintService } from './services/equipment/zebra-print.service';
import { fetched } from './services/fetched';
import { LogService } from './services/log.service';
import { OwnStep } from './services/screen/back-in-history';
import { KeyboardService } from './services/screen/keyboard.service';
import { Messages } from './services/screen/messages';
import { Overlays } from './services/screen/overlays';
import { StartUp } from './services/start/start-up';
import { Texts } from './services/texts';

/** The frame: every page appears in its outlet. */
@Component({
  selector: 'app-root',
  imports: [Busy, IonApp, IonRouterOutlet, KeyboardComponent, MessageBar, NgComponentOutlet],
  template: `
    <ion-app>
      <!-- For pages without a header of their own. -->
      <app-message-bar />
      <ion-router-outlet
        [inert]="!!startUp.stage()"
        (document:backbutton)="goBack()"
        (document:keydown.escape)="overlays.closeTop()"
      />
      <ng-container [ngComponentOutlet]="printQueue()" />
      @if (appWindow.needsKeyboard && !isModalOpened()) {
        <app-keyboard />
      }
      <app-busy />
    </ion-app>
  `,
  styles: `
    ion-app {
      display: flex;
      flex-direction: column;
    }

    ion-router-outlet {
      position: relative;
      flex: 1;
      overflow: clip; /* a page that lacks room covers neither labels nor keys */
    }
  `,
})
export class AppComponent {
  protected readonly appWindow = inject(AppWindow);
  private readonly keyboard = inject(KeyboardService);
  private readonly log = inject(LogService);
  private readonly messages = inject(Messages);
  private readonly modals = inject(ModalController);
  private readonly nav = inject(NavController);
  protected readonly overlays = inject(Overlays);
  private readonly ownStep = inject(OwnStep);
  private readonly printer = inject(ZebraPrintService);
  private readonly router = inject(Router);
  protected readonly startUp = inject(StartUp);
  private readonly texts = inject(Texts);

  /** Whether a dialog was open when a field last asked for the keyboard; dialogs have one of their own. */
  protected readonly isModalOpened = signal(false);
  /** The panel of labels that wait or have failed: when there are some, or the first screen waits for nothing. */
  protected readonly printQueue = toSignal(
    race(
      this.printer.status$.pipe(
        filter(({ pending, error, storageError }) => !!(pending || error || storageError)),
      ),
      timer(10_000),
    ).pipe(
      first(),
      switchMap(() => fetched(() => import('./components/zebra-print-queue/zebra-print-queue.component'))),
      map((file) => file.ZebraPrintQueueComponent),
    ),
    { initialValue: null },
  );

  constructor() {
    this.followNavigation();
    this.passOnKeyboardRequests();
    this.fetchWhatIsNeededLater();
    keepScansTogether();
    keepScansOffButtons();
    this.printer.startDrain();
    this.appWindow.ready();
  }

  private followNavigation(): void {
    let isBack = false; // the browser's
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // Also a login that has ended leads away without a question.
      if (event instanceof NavigationEnd && (isBack || event.url === '/login')) this.overlays.leavePage();
      if (!(event instanceof NavigationStart)) return;
      this.messages.clearRead();
      isBack = event.navigationTrigger === 'popstate' && !this.ownStep.isUnderWay;
      this.log.logInfo(`\n\tNavigation: ${shownAddress(event.url)}`);
    });
  }

  private passOnKeyboardRequests(): void {
    this.keyboard.keyboardData
      .pipe(
        concatMap(async (request) => {
          this.isModalOpened.set(!!(await this.modals.getTop()));
          await pause(10); // the keyboards come and go first
          return request;
        }),
        takeUntilDestroyed(),
      )
      .subscribe((request) => this.keyboard.checkModalOpened.next(request));
  }

  /** After the first screen, but before anything is asked, and before the connection may go. */
  private fetchWhatIsNeededLater(): void {
    const parts = [this.overlays.loadQuestions, keepIcons, () => this.texts.loadAll()];
    timer(3000)
      .pipe(
        mergeMap(() => merge(...parts.map((part) => fetched<unknown>(part)))),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** The phone's back button: closes what lies on top, else calls off a page on its way, else goes back, else out. */
  protected async goBack(): Promise<void> {
    if (this.startUp.stage()) return void this.appWindow.close(); // there is no page yet to go back from
    if (await this.overlays.closeTop()) return;
    const coming = this.router.currentNavigation();
    if (coming) return coming.abort();
    if (!(await this.nav.pop())) this.appWindow.close();
  }
}
