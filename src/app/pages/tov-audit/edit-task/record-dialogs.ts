import { Injectable } from '@angular/core';

import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';

/** What a record opens. Each gives what has changed; nothing when nothing has. The record itself stays as it was. */
@Injectable({ providedIn: 'root' })
export class RecordDialogs {
  /** The comment, "" once it was taken away. */
  readonly showComments: (record: Registro) => Promise<string | undefined> = nothing;
  readonly showAdditionalInfo: (record: Registro) => Promise<void> = nothing;
  /** The paths of its photos, as the server has them now. */
  readonly showImagesTask: (record: Registro) => Promise<Registro['imagenes']> = nothing;
  /** The value that the record's device has read. Fails when it can't be had: then it is typed. */
  readonly forzarLectura: (record: Registro) => Promise<Numeric> = nothing;
}

const nothing = () => Promise.resolve(undefined);
