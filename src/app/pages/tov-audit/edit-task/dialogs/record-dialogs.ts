import { inject, Injectable } from '@angular/core';

import { Numeric } from '../../../../models/numeric';
import { Registro } from '../../../../models/registro';
import { SETTING } from '../../../../models/settings';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { photoPaths } from '../../record/photos';
import { TovAuditService } from '../../tov-audit.service';
import { ArticleNameModal } from './article-name.modal';
import { TaskCommentsPopover } from './task-comments.popover';
import { TaskImagesModal } from './task-images.modal';

/** What a record opens. Each gives what has changed; nothing when nothing has. The record itself stays as it was. */
@Injectable({ providedIn: 'root' })
export class RecordDialogs {
  private readonly audit = inject(TovAuditService);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** The comment, "" once it was taken away. */
  showComments(registro: Registro): Promise<string | undefined> {
    return this.overlays.open(TaskCommentsPopover, { registro });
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
  async forzarLectura(record: Registro): Promise<Numeric> {
    const { elemento_id_equipo_dispositivo: device, elemento_tipo_dispositivo: type } = record;
    if (!device) {
      throw new Error(
        'Para forzar la lectura de un dispostivo es necesario indicar el ID equipo en el elemento físico',
      );
    }
    if (this.isOffline()) throw new Error(this.texts.get('E:NO_DEVICE_OFFLINE'));
    const message = [this.texts.get('A:READING_DEVICE'), type].filter(Boolean).join(' ');
    const value = await this.overlays.loading(message, () => this.audit.realizaLectura(device, record));
    if (value === undefined || value === null || value === '')
      throw new Error(this.texts.get('E:NO_DEVICE_READING'));
    return value;
  }

  askForArticleName({ campo_descripcion_libre = '' }: Registro): Promise<string | undefined> {
    return this.overlays.open(ArticleNameModal, { campo_descripcion_libre });
  }

  private isOffline(): boolean {
    return !!this.settings.value(SETTING.OFFLINE_DATA_KEY);
  }
}
