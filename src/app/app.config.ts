import { Location } from '@angular/common';
import { provideHttpClient, withInterceptors, withXhr } from '@angular/common/http';
import {
  ApplicationConfig,
  ErrorHandler,
  inject,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withDisabledInitialNavigation,
  withRouterConfig,
} from '@angular/router';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { NavController } from '@ionic/angular/nav-controller';

import { GlobalErrorHandler } from './app.errors';
import { apiErrorInterceptor } from './app.interceptor';
import { provideKit } from './app.kit';
import { ExactLocation } from './app.location';
import { startOfflineWorker } from './app.offline';
import { recallsWithTexts } from './app.recalls';
import { APP_ROUTES } from './app.routes';
import { startApp } from './app.start';
import { currentHost } from './platform/bridges';
import { providePlatform } from './platform/provide-platform';
import { RECALLS } from './services/kept/send-once';
import { BackInHistory } from './services/screen/back-in-history';
import { Texts } from './services/texts';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: GlobalErrorHandler },
    // The kit's other way drops the text of a reply that is no JSON, and that text says what went wrong.
    provideHttpClient(withXhr(), withInterceptors([apiErrorInterceptor])),
    // The phone's back button is ours; the kit's own handling would close a dialog and leave the page at once.
    provideKit({
      mode: 'md',
      animated: false,
      hardwareBackButton: false,
      useSetInputAPI: true,
      focusManagerPriority: ['heading'],
    }),
    { provide: NavController, useClass: BackInHistory },
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideRouter(
      APP_ROUTES,
      withDisabledInitialNavigation(), // the start-up chooses the first page
      // A back that only closed a dialog leaves the history as it was.
      withRouterConfig({ canceledNavigationResolution: 'computed' }),
    ),
    { provide: Location, useClass: ExactLocation },
    provideAppInitializer(startOfflineWorker),
    providePlatform(currentHost(), () => {
      const texts = inject(Texts);
      return (key) => texts.get(key);
    }),
    { provide: RECALLS, useFactory: recallsWithTexts },
    provideAppInitializer(() => startApp()),
  ],
};
