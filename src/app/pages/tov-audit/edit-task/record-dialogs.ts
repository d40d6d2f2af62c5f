import { inject, Injectable } from '@angular/core';

import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { Overlays } from '../../../services/overlays';
import { TaskAdditionalInfoModal } from './task-additional-info.modal';
import { TaskCommentsPopover } from './task-comments.popover';

/** What a record opens. Each gives what has changed; nothing when nothing has. The record itself stays as it was. */
@Injectable({ providedIn: 'root' })
export class RecordDialogs {
  private readonly overlays = inject(Overlays);

  /** The paths of its photos, as the server has them now. */
  readonly showImagesTask: (record: Registro) => Promise<Registro['imagenes']> = nothing;
  /** The value that the record's device has read. Fails when it can't be had: then it is typed. */
  readonly forzarLectura: (record: Registro) => Promise<Numeric> = nothing;

  /** The comment, "" once it was taken away. */
  showComments(registro: Registro): Promise<string | undefined> {
    return this.overlays.open(TaskCommentsPopover, { registro });
  }

  async showAdditionalInfo(registro_lectura: Registro): Promise<void> {
    await this.overlays.open(TaskAdditionalInfoModal, { registro_lectura });
  }
}

const nothing = () => Promise.resolve(undefined);
