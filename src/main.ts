import { bootstrapApplication } from '@angular/platform-browser';

import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { currentHost } from './app/platform/bridges';
import { relayNotifications } from './app/platform/notifications';

relayNotifications(currentHost());
bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => console.error(error));
