import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Photos } from '../../platform/camera/photos';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';

/** Where photos and documents come from: the camera, and what the device has. */
@Component({
  selector: 'app-file-sources',
  imports: [Icon, IonButton, TextPipe],
  template: `
    <ion-button size="large" fill="outline" [disabled]="disabled()" (click)="take()">
      <app-icon slot="start" name="camera" />{{ 'TAKE_PHOTO' | text }}
    </ion-button>
    <ion-button size="large" fill="outline" [disabled]="disabled()" (click)="choose()">
      <app-icon slot="start" name="document" />{{ 'CHOOSE_FILES' | text }}
    </ion-button>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--gap);
    }
    ion-button {
      flex: 1 1 15rem;
    }
  `,
})
export class FileSources {
  private readonly photos = inject(Photos);

  /** What can be chosen, as a file field puts it. */
  readonly kinds = input.required<string>();
  readonly disabled = input(false);

  /** Both come as the device has them: see `documentOf`. */
  readonly taken = output<File>();
  readonly chosen = output<readonly File[]>();

  protected async take(): Promise<void> {
    const photo = await this.photos.take();
    if (photo) this.taken.emit(photo);
  }

  protected async choose(): Promise<void> {
    const files = await this.photos.choose(this.kinds());
    if (files.length) this.chosen.emit(files);
  }
}
