import { Component, computed, DestroyRef, inject, input, model, output } from '@angular/core';

import { uniqueName } from '../../domain/server/file-name';
import { documentOf } from '../../platform/camera/picture';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { AttachedFiles, PDF } from './attached-files';
import { FileSources } from './file-sources';

/** Photos and documents that go with what people send. They stay here until whoever shows them takes them away. */
@Component({
  selector: 'app-attachments',
  imports: [AttachedFiles, FileSources],
  template: `
    <app-file-sources
      [disabled]="disabled()"
      [kinds]="kinds()"
      (taken)="add([$event])"
      (chosen)="addChosen($event)"
    />
    @if (files().length) {
      <app-attached-files [files]="files()" (removed)="remove($event)" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap);
    }
  `,
})
export class Attachments {
  private readonly destroyed = inject(DestroyRef);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);

  readonly files = model.required<readonly File[]>();
  /** PDFs are taken too. */
  readonly documents = input(false);
  readonly disabled = input(false);
  /** Names that files already have where these go. */
  readonly existing = input<readonly string[]>([]);
  /** Files of the device have been added: nobody has to look at them first, as at a photo. */
  readonly chosen = output();
  protected readonly kinds = computed(() => (this.documents() ? `image/*,${PDF}` : 'image/*'));

  protected async addChosen(files: readonly File[]): Promise<void> {
    if (await this.add(files)) this.chosen.emit();
  }

  /** Covers the screen until all have been read, and tells which are refused. False when that's all of them. */
  async add(added: readonly File[]): Promise<boolean> {
    const refused = await this.overlays.loading('PROCESSING', () => this.addAll(added));
    if (refused.length) {
      const files = refused.join(', ');
      this.helper.displayToast([this.documents() ? 'E:NO_DOCUMENTS' : 'E:NO_PICTURES', { files }]);
    }
    return refused.length < added.length && !this.destroyed.destroyed;
  }

  protected remove(file: File): void {
    this.files.update((files) => files.filter((other) => other !== file));
  }

  /** One after the other: together the pictures of a good camera would fill the memory. Gives the names of the others. */
  private async addAll(added: readonly File[]): Promise<string[]> {
    const refused: string[] = [];
    for (const file of added) {
      const document = await documentOf(file).catch(() => undefined);
      if (document && (this.documents() || document.type !== PDF)) this.keep(document);
      else refused.push(file.name);
    }
    return refused;
  }

  private keep(file: File): void {
    if (this.destroyed.destroyed) return; // a photo takes its time, and nobody waits for it any more
    this.files.update((files) => {
      const name = uniqueName(file.name, [...this.existing(), ...files.map((other) => other.name)]);
      return [...files, new File([file], name, { type: file.type })];
    });
  }
}
