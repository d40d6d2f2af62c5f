import { Component, computed, ElementRef, inject, input, model, signal, viewChild } from '@angular/core';

import { uniqueName } from '../../domain/file-name';
import { documentOf } from '../../platform/picture';
import { HelperService } from '../../services/helper.service';
import { Overlays } from '../../services/overlays';
import { Icon } from '../icon';
import { TextPipe } from '../text.pipe';
import { FileSources } from './file-sources';
import { PictureOf } from './picture-of';

const PDF = 'application/pdf';
const JPEG = 'image/jpeg';

/** Photos and documents that go with what people send. They stay here until whoever shows them takes them away. */
@Component({
  selector: 'app-attachments',
  imports: [FileSources, Icon, PictureOf, TextPipe],
  templateUrl: './attachments.html',
  styleUrl: './attachments.scss',
})
export class Attachments {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);

  readonly files = model.required<readonly File[]>();
  /** PDFs are taken too. */
  readonly documents = input(false);
  readonly disabled = input(false);
  protected readonly kinds = computed(() => (this.documents() ? `image/*,${PDF}` : 'image/*'));

  /** The picture that fills the screen. */
  protected readonly shown = signal<File | undefined>(undefined);

  private readonly view = viewChild.required<ElementRef<HTMLDialogElement>>('view');

  protected async addChosen(chosen: readonly File[]): Promise<void> {
    const refused = await this.overlays.loading('PROCESSING', () => this.addAll(chosen));
    if (!refused.length) return;
    const files = refused.join(', ');
    this.helper.displayToast([this.documents() ? 'E:NO_DOCUMENTS' : 'E:NO_PICTURES', { files }]);
  }

  /** A browser can't draw every picture that a server reads. */
  protected readonly canShow = ({ type }: File) => type === JPEG || type === PDF;

  protected remove(file: File): void {
    this.files.update((files) => files.filter((other) => other !== file));
  }

  protected look(file: File): void {
    if (file.type !== PDF) {
      this.shown.set(file);
      return this.view().nativeElement.showModal();
    }
    const address = URL.createObjectURL(file);
    window.open(address);
    setTimeout(() => URL.revokeObjectURL(address), 60_000); // it has been read by then
  }

  protected add(file: File): void {
    this.files.update((files) => {
      const name = uniqueName(
        file.name,
        files.map((other) => other.name),
      );
      return [...files, new File([file], name, { type: file.type })];
    });
  }

  /** One after the other: together the pictures of a good camera would fill the memory. Gives the names of the others. */
  private async addAll(chosen: readonly File[]): Promise<string[]> {
    const refused: string[] = [];
    for (const file of chosen) {
      const document = await documentOf(file).catch(() => undefined);
      if (document && (this.documents() || document.type !== PDF)) this.add(document);
      else refused.push(file.name);
    }
    return refused;
  }
}
