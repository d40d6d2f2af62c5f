import { Component } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

import { PageHeader } from '../../components/page-header';
import { TextPipe } from '../../components/text.pipe';

/** The frame of a production's start: its header stays while the pages below change. */
@Component({
  selector: 'app-produccion',
  imports: [IonRouterOutlet, PageHeader, TextPipe],
  template: `
    <app-page-header [title]="'PRODUCTION' | text" />
    <ion-router-outlet />
  `,
})
export default class ProduccionPage {}
