/*
 * Fits one picture whole into the screen, without cropping or scrolling. The header and a tap on
 * the content both close it through the inherited dismiss.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Dialog, DialogFrame } from '../../services/screen/dialog';
import { PageHeader } from '../frame/page-header';

/** A photo as large as the screen. A tap on it closes it. */
@Component({
  selector: 'app-photo-view',
  imports: [IonContent, PageHeader],
  template: `
    <app-page-header back="" [title]="name()" [close]="dismiss" />
    <ion-content [scrollY]="false" (click)="dismiss()"><img [src]="address()" [alt]="name()" /></ion-content>
  `,
  styles: `
    img {
      inline-size: 100%;
      block-size: 100%;
      object-fit: contain;
    }
  `,
})
export class PhotoView extends Dialog {
  /**
   * Static, so it can be read from the class before a dialog exists.
   */
  static readonly frame: DialogFrame = { label: 'IMAGE', cssClass: 'modal-fullscreen' };

  /**
   * Required, like the name: whoever opens the dialog must pass both.
   */
  readonly address = input.required<string>();
  readonly name = input.required<string>();
}
