import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { FileSources } from '../../../components/attachments/file-sources';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { pictureOf } from '../../../platform/camera/picture';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { RecetasService } from '../recetas.service';
import { ElementImage, imageName } from './element-image';
import { ElementPicture } from './element-picture';

/** Shows the images of an article, takes new ones and deletes them. The server has each change at once. */
@Component({
  selector: 'app-images-modal',
  imports: [ElementPicture, FileSources, Icon, IonButton, IonContent, IonFooter, PageHeader, TextPipe],
  templateUrl: './images.modal.html',
  styleUrl: './images.modal.scss',
})
export class ImagesModal extends Dialog implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'IMAGE', cssClass: 'modal-fullscreen95' };

  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly recetas = inject(RecetasService);

  readonly element_title = input.required<string>();
  readonly element_images = input.required<readonly ElementImage[]>();
  readonly cod_articulo = input.required<string>();
  /** The most images that it may have; 0 for any number. */
  readonly limit = input.required<number>();
  readonly readOnly = input.required<boolean>();
  /** Hears of each change that the server has. */
  readonly changed = input.required<(images: readonly ElementImage[]) => void>();

  protected readonly images = linkedSignal(() => this.element_images());
  /** An only image is shown without being asked for. */
  protected readonly shown = linkedSignal(() => (this.images().length === 1 ? this.images()[0] : undefined));
  /** New ones, until the server has them: after a failure they wait here for another try. */
  protected readonly unsent = signal<readonly File[]>([]);

  protected readonly isFull = computed(() => !this.hasRoomFor(1));
  protected readonly kinds = 'image/jpeg,image/png,image/gif,image/bmp';

  hasWork(): boolean {
    return this.unsent().length > 0;
  }

  protected async addFiles(files: readonly File[]): Promise<void> {
    if (!this.hasRoomFor(files.length)) return this.helper.displayToast('A:IMAGE_SURPASED_LIMIT');
    const pictures = await this.overlays.loading('PROCESSING', () => this.picturesOf(files));
    if (!pictures) return this.helper.displayToast('A:IMAGE_TYPE');
    await this.upload(pictures);
  }

  protected readonly upload = oneAtATime(async (pictures: readonly File[]) => {
    this.unsent.set(pictures);
    await this.untilSent(() =>
      this.overlays.upload((onProgress) =>
        this.recetas.uploadPictures(this.cod_articulo(), pictures, onProgress),
      ),
    );
    this.unsent.set([]);
    this.change([...this.images(), ...pictures.map((file) => ({ filename: file.name, file }))]);
  });

  /** Without an image it is about those that wait: one may have got through though its answer didn't. */
  protected readonly remove = oneAtATime(async (image?: ElementImage) => {
    const isSure = await this.overlays.confirm({ message: 'A:DELETE_IMAGE', no: 'NO', loses: true });
    if (!isSure) return;
    await this.untilSent(() =>
      this.overlays.loading('Eliminando archivo', () => this.recetas.deletePicture(this.cod_articulo())),
    );
    this.unsent.set([]);
    this.change(this.images().filter((other) => other !== image));
  });

  /** What they hold decides, not what they are called. Nothing when one of them is no picture. */
  private async picturesOf(files: readonly File[]): Promise<File[] | undefined> {
    const pictures: File[] = [];
    for (const file of files) {
      const taken = pictures.map(({ name }) => name);
      const name = imageName(file.name, this.cod_articulo(), taken);
      const picture = await pictureOf(file, name).catch(() => undefined);
      if (!picture) return undefined;
      pictures.push(picture);
    }
    return pictures;
  }

  private hasRoomFor(more: number): boolean {
    return !this.limit() || this.images().length + more <= this.limit();
  }

  private change(images: readonly ElementImage[]): void {
    this.images.set(images);
    this.changed()(images);
  }
}
