/*
 * Shows the fixed word "menu" inside Ionic's scrolling content, nothing more.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';
@Component({ selector: 'app-menu', imports: [IonContent], template: '<ion-content>menu</ion-content>' })
export default class MenuPage {}
