/*
 * Starts about the least that an Ionic app on Angular can be: one route whose page has a single
 * button. The first screen's cost is measured against it.
 */
import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, RouteReuseStrategy, Routes } from '@angular/router';
import {
  IonApp,
  IonButton,
  IonContent,
  IonicRouteStrategy,
  IonRouterOutlet,
  provideIonicAngular,
} from '@ionic/angular';

@Component({
  selector: 'app-page',
  imports: [IonButton, IonContent],
  template: '<ion-content><ion-button>Ready</ion-button></ion-content>',
})
class Page {}

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet],
  template: '<ion-app><ion-router-outlet /></ion-app>',
})
class Root {}

/**
 * Takes the router's path for lazy pages, yet Page is in this same bundle, so no further file is
 * requested.
 */
const routes: Routes = [{ path: '', loadComponent: () => Promise.resolve(Page) }];

void bootstrapApplication(Root, {
  providers: [
    provideIonicAngular({ mode: 'md', animated: false }),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideRouter(routes),
  ],
});
