import { inject, Injectable } from '@angular/core';

import { segment } from '../../domain/path';
import { BarcodeAssignment } from '../../models/barcode-assignment';
import { CodigoEan } from '../../models/pedido-compra';
import { SETTING } from '../../models/settings';
import { ApiError } from '../../services/api-error';
import { ApiService } from '../../services/api.service';
import { DeviceStore, ENTRY } from '../../services/device-store';
import { SettingsService } from '../../services/settings.service';
import { isItsOwnAlready } from './barcodes';

/** Barcodes that articles are given: the server learns of them at once, or when the device's queue is sent. */
@Injectable({ providedIn: 'root' })
export class BarcodeAssignments {
  private readonly api = inject(ApiService);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);

  /**
   * Gives the server's record of a new one; nothing for one that the article had, which then stands for as many units.
   * So the same can be sent again after an answer that never came.
   */
  async send(assignment: BarcodeAssignment): Promise<Partial<CodigoEan> | undefined> {
    const { article, codigoEAN, quantity: unidades } = assignment;
    const company =
      this.settings.value(SETTING.COD_EMPRESA_ASIGNACION_BARCODES) ||
      this.settings.value(SETTING.COD_EMPRESA);
    const codes = [company, codigoEAN, article].map(segment).join('/');
    const path = `api/ElementoGestion/Articulo/CodigoEAN/${codes}`;
    try {
      return (await this.api.post<Partial<CodigoEan> | null>(path, { unidades })) ?? {};
    } catch (failure) {
      if (!(failure instanceof ApiError && isItsOwnAlready(failure.message, assignment))) throw failure;
      await this.api.put(path, { unidades });
      return undefined;
    }
  }

  /** Puts it at the end of the queue. */
  keep(assignment: BarcodeAssignment): Promise<void> {
    return this.store.update(ENTRY.BARCODES, (queue = []) => [...queue, assignment]);
  }
}
