/*
 * Shows the photos that the server has of a record beside new ones that are still to be sent, and
 * adds or deletes them there. One signal holds the server's paths, another the unsent files; names
 * and pictures are derived from the paths. Each upload or deletion that succeeds ends in change(),
 * which renews the paths and tells the opener through its callback. The dialog closes without a
 * value, so that callback is how the opener learns of them.
 */
import { Component, computed, inject, input, linkedSignal, OnInit, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AttachedFiles } from '../../../../components/attachments/attached-files';
import { Attachments } from '../../../../components/attachments/attachments';
import { ServerPicture } from '../../../../components/attachments/picture-of';
import { PageHeader } from '../../../../components/frame/page-header';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { serverImage } from '../../../../domain/server/server-image';
import { Registro } from '../../../../models/registro';
import { SETTING } from '../../../../models/settings';
import { Photos } from '../../../../platform/camera/photos';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HoldsWork } from '../../../../services/screen/holds-work';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { fileName, hasPhotos, photoPaths } from '../../record/photos';
import { TovAuditService } from '../../tov-audit.service';

/**
 * Shown as it is when the upload starts, then as the beginning of each progress text.
 */
const SENDING = 'Enviado fotos tarea';

/** The photos of a record. New ones go to the server with OK, those that the device had at once. */
@Component({
  selector: 'app-task-images-modal',
  imports: [AttachedFiles, Attachments, IonButton, IonContent, IonFooter, PageHeader, TextPipe],
  template: `
    <app-page-header back="" [title]="registro().elemento || ('PHOTOS' | text)" [close]="dismiss" />

    <ion-content>
      <div class="sheet">
        <app-attachments [existing]="names()" [(files)]="unsent" (chosen)="send()" />
        @if (images().length) {
          <app-attached-files [files]="images()" (removed)="unsetImage($event)" />
        } @else if (!unsent().length) {
          <p class="notice">{{ 'NO_IMAGES' | text }}</p>
        }
      </div>
    </ion-content>

    <ion-footer>
      @if (unsent().length; as count) {
        <p class="lacking">{{ 'PHOTOS_TO_SEND' | text: { count } }}</p>
      }
      <ion-button expand="block" size="large" (click)="saveImages()">OK</ion-button>
    </ion-footer>
  `,
  styles: `
    .notice {
      margin: 0;
    }
  `,
})
export class TaskImagesModal extends Dialog implements HoldsWork, OnInit {
  static readonly frame: DialogFrame = { label: 'PHOTOS', cssClass: 'modal-fullscreen95' };

  private readonly audit = inject(TovAuditService);
  private readonly overlays = inject(Overlays);
  private readonly photos = inject(Photos);
  private readonly settings = inject(SettingsService);

  readonly registro = input.required<Registro>();
  /** Hears which photos the server has, after each change. */
  readonly changed = input.required<(paths: readonly string[]) => void>();

  /**
   * A list that can't be read starts as an empty one. It is writable because the server's answers
   * replace it later; another record starts it afresh.
   */
  private readonly paths = linkedSignal(() => photoPaths(this.registro().imagenes) ?? []);
  protected readonly names = computed(() => this.paths().map(fileName));
  protected readonly images = computed(() => this.paths().map((path) => this.pictureOf(path)));
  /** They wait here for OK, and after a failure for another try. */
  protected readonly unsent = signal<readonly File[]>([]);

  private readonly attachments = viewChild.required(Attachments);

  ngOnInit(): void {
    const record = this.registro();
    // Not awaited, so the dialog is built while the camera is being asked for.
    if (record.obligatorio_fotografia === 'S' && !hasPhotos(record)) void this.takeMissing();
  }

  /** Whoever comes for a photo that has to be there is at the camera at once. */
  private async takeMissing(): Promise<void> {
    const photo = await this.photos.take();
    // The child is read only after the wait: during ngOnInit the view doesn't exist yet, and a
    // required viewChild would throw. Without a photo nothing is added.
    if (photo) await this.attachments().add([photo]);
  }

  hasWork(): boolean {
    // Deletions don't count, since they have reached the server by the time they show here.
    return this.unsent().length > 0;
  }

  protected readonly saveImages = oneAtATime(async () => {
    // With photos on the server but none waiting, send() still runs, with an empty list; with
    // neither, the dialog just closes. If send() throws, close() isn't reached and the files stay.
    if (this.images().length || this.unsent().length) await this.send();
    await this.close();
  });

  /** What the server answers is what it has: also what got through before, though its answer didn't. */
  protected async send(): Promise<void> {
    // Taken once, so that the files sent and the names added below are the same ones, whatever is
    // chosen meanwhile. Progress is rounded down: a share of 0.456 shows 45 %, and 100 % appears
    // only at a full 1.
    const photos = this.unsent();
    const reply = await this.untilSent(() =>
      this.overlays.loading(SENDING, (tell) =>
        this.audit.postImagesFiles(this.registro(), photos, (share) =>
          tell(`${SENDING}: ${Math.floor(share * 100)} %`),
        ),
      ),
    );
    // Only after the answer: a failure above leaves the files waiting.
    this.unsent.set([]);
    this.change(reply, [...this.paths(), ...photos.map(({ name }) => name)]);
  }

  protected readonly unsetImage = oneAtATime(async ({ name }: ServerPicture) => {
    const isSure = await this.overlays.confirm({ message: 'A:DELETE_IMAGE', no: 'NO', loses: name });
    if (!isSure) return;
    const reply = await this.untilSent(() =>
      this.overlays.loading('Eliminando archivo', () => this.audit.deleteImageFile(this.registro(), name)),
    );
    // The expected list drops each path that ends in this file name, since the name is all that
    // the picture carries.
    this.change(
      reply,
      this.paths().filter((path) => fileName(path) !== name),
    );
  });

  /** A server that doesn't say what it has by now has done what it was asked. */
  private change(reply: unknown, expected: readonly string[]): void {
    // The expected list steps in when there is no reply or none that can be read. An empty list is
    // an answer and is kept, because ?? replaces only null and undefined.
    const paths = (reply ? photoPaths(reply) : undefined) ?? expected;
    this.paths.set(paths);
    this.changed()(paths);
  }

  private pictureOf(path: string): ServerPicture {
    const address = serverImage(this.settings.value(SETTING.API_SERVER_URL), path) ?? '';
    // The name made here is the one that unsetImage() later sends for deletion and compares with
    // the paths.
    return { name: fileName(path), type: 'image/jpeg', address };
  }
}
