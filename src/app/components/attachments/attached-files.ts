import { Component, ElementRef, input, output, signal, viewChild } from '@angular/core';

import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { PictureOf, ServerPicture } from './picture-of';

export const PDF = 'application/pdf';
const JPEG = 'image/jpeg';

/** Photos and documents below each other, to look at and to take away. */
@Component({
  selector: 'app-attached-files',
  imports: [Icon, PictureOf, TextPipe],
  templateUrl: './attached-files.html',
  styleUrl: './attached-files.scss',
})
export class AttachedFiles<Attached extends File | ServerPicture> {
  readonly files = input.required<readonly Attached[]>();
  readonly removed = output<Attached>();

  /** The picture that fills the screen. */
  protected readonly shown = signal<Attached | undefined>(undefined);
  /** Those of the server that didn't come. */
  protected readonly missing = signal<ReadonlySet<Attached>>(new Set());

  private readonly view = viewChild.required<ElementRef<HTMLDialogElement>>('view');

  /** A browser can't draw every picture that a server reads. */
  protected readonly canShow = ({ type }: Attached) => type === JPEG || type === PDF;

  protected look(file: Attached): void {
    if (!(file instanceof File) || file.type !== PDF) {
      this.shown.set(file);
      return this.view().nativeElement.showModal();
    }
    const address = URL.createObjectURL(file);
    window.open(address);
    setTimeout(() => URL.revokeObjectURL(address), 60_000); // it has been read by then
  }

  protected miss(file: Attached): void {
    this.missing.update((missing) => new Set(missing).add(file));
  }

  protected tryAgain(file: Attached): void {
    this.missing.update((missing) => new Set([...missing].filter((other) => other !== file)));
  }
}
