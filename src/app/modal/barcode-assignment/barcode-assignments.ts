import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { numberOrZero } from '../../domain/rounding';
import { segment } from '../../domain/server/path';
import { ArticuloConCodigos, BarcodeAssignment } from '../../models/barcode-assignment';
import { Numeric } from '../../models/numeric';
import { CodigoEan } from '../../models/pedido-compra';
import { SETTING } from '../../models/settings';
import { WorkCentre } from '../../services/centre/work-centre';
import { DeviceStore, ENTRY } from '../../services/kept/device-store';
import { ApiError } from '../../services/server/api-error';
import { ApiService, QueryParams } from '../../services/server/api.service';
import { SettingsService } from '../../services/settings.service';
import { isItsOwnAlready } from './barcodes';

/** Barcodes that articles are given: the server learns of them at once, or when the device's queue is sent. */
@Injectable({ providedIn: 'root' })
export class BarcodeAssignments {
  private readonly api = inject(ApiService);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);
  private readonly store = inject(DeviceStore);

  /**
   * Gives the server's record of a new one; nothing for one that the article had, which then stands for as many units.
   * So the same can be sent again after an answer that never came.
   */
  async send(assignment: BarcodeAssignment): Promise<Partial<CodigoEan> | undefined> {
    const { article, codigoEAN, quantity: unidades } = assignment;
    const path = this.path('CodigoEAN/', codigoEAN, article);
    try {
      return (await this.api.post<Partial<CodigoEan> | null>(path, { unidades })) ?? {};
    } catch (failure) {
      if (!(failure instanceof ApiError && isItsOwnAlready(failure.message, assignment))) throw failure;
      await this.api.put(path, { unidades });
      return undefined;
    }
  }

  /** The articles to choose from, each with the barcodes that it has. */
  async articulos(query: QueryParams): Promise<ArticuloConCodigos[]> {
    const found = listOf<ArticuloConCodigos>(await this.api.get(this.path(''), query));
    return found.map((article) => ({ ...article, cod_ean: listOf(article.cod_ean) }));
  }

  /** How many the same query would give. */
  async count(query: QueryParams): Promise<number> {
    const reply = await this.api.get<{ count?: Numeric } | null>(this.path('count/'), query);
    return numberOrZero(reply?.count);
  }

  /** Puts it at the end of the queue. */
  keep(assignment: BarcodeAssignment): Promise<void> {
    return this.store.update(ENTRY.BARCODES, (queue = []) => [...queue, assignment]);
  }

  private path(call: string, ...codes: string[]): string {
    const company =
      this.settings.value(SETTING.COD_EMPRESA_ASIGNACION_BARCODES) || this.workCentre.inForce.empresa;
    return `api/ElementoGestion/Articulo/${call}${[company, ...codes].map(segment).join('/')}`;
  }
}
