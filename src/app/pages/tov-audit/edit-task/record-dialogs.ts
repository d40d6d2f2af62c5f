import { inject, Injectable } from '@angular/core';

import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { SETTING } from '../../../models/settings';
import { HelperService } from '../../../services/helper.service';
import { Overlays } from '../../../services/overlays';
import { SettingsService } from '../../../services/settings.service';
import { TovAuditService } from '../tov-audit.service';
import { photoPaths } from './photo-paths';
import { TaskAdditionalInfoModal } from './task-additional-info.modal';
import { TaskCommentsPopover } from './task-comments.popover';
import { TaskImagesModal } from './task-images.modal';

/** What a record opens. Each gives what has changed; nothing when nothing has. The record itself stays as it was. */
@Injectable({ providedIn: 'root' })
export class RecordDialogs {
  private readonly audit = inject(TovAuditService);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  /** The comment, "" once it was taken away. */
  showComments(registro: Registro): Promise<string | undefined> {
    return this.overlays.open(TaskCommentsPopover, { registro });
  }

  async showAdditionalInfo(registro_lectura: Registro): Promise<void> {
    await this.overlays.open(TaskAdditionalInfoModal, { registro_lectura });
  }

  /** The paths of its photos, as the server has them now: also when the dialog was left without an answer. */
  async showImagesTask(registro: Registro): Promise<Registro['imagenes']> {
    if (this.isOffline()) throw new Error('No se pueden enviar las imágenes en modo offline');
    let imagenes: Registro['imagenes'];
    const changed = (paths: readonly string[]) => (imagenes = paths);
    const closing = this.overlays.open(TaskImagesModal, { registro, changed });
    if (!photoPaths(registro.imagenes)) this.helper.displayToast('E:PHOTOS_UNREADABLE');
    await closing;
    return imagenes;
  }

  /** The value that the record's device has read. Fails when it can't be had: then it is typed. */
  readonly forzarLectura: (record: Registro) => Promise<Numeric> = () => Promise.resolve(undefined);

  private isOffline(): boolean {
    return !!this.settings.value(SETTING.OFFLINE_DATA_KEY);
  }
}
