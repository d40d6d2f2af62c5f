import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

import { Busy } from './components/busy';
import { shownAddress } from './domain/server-address';
import { AppWindow } from './platform/app-window';
import { LogService } from './services/log.service';
import { Overlays } from './services/overlays';

/** The frame: every page appears in its outlet. */
@Component({
  selector: 'app-root',
  imports: [Busy, IonApp, IonRouterOutlet],
  template: `
    <ion-app>
      <ion-router-outlet #outlet (document:backbutton)="goBack(outlet)" />
      <app-busy />
    </ion-app>
  `,
})
export class AppComponent {
  private readonly appWindow = inject(AppWindow);
  private readonly overlays = inject(Overlays);

  constructor() {
    const log = inject(LogService);
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (!(event instanceof NavigationStart)) return;
        log.logInfo(`\n\tNavigation: ${shownAddress(event.url)}`);
        if (event.navigationTrigger === 'popstate') this.overlays.leavePage(); // the browser's back
      });
    this.appWindow.ready();
  }

  /** The phone's back button: closes what lies on top, else goes back a page, else leaves the app. */
  protected async goBack(outlet: IonRouterOutlet): Promise<void> {
    if (await this.overlays.closeTop()) return;
    if (outlet.canGoBack()) await outlet.pop();
    else this.appWindow.close();
  }
}
