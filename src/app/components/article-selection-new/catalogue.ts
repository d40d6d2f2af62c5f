import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Articulo } from '../../models/articulo';
import { Familia } from '../../models/familia';
import { Duty } from '../../services/centre/duty';
import { ApiService, QueryParams } from '../../services/server/api.service';

/** The catalogue of a company, the device's unless another is named: families, and the articles that a query asks for. */
@Injectable({ providedIn: 'root' })
export class Catalogue {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);

  /** The back office counts the articles for the page that `origin` names. */
  async families(origin: string, empresa = this.ofDevice()): Promise<Familia[]> {
    const path = 'api/ElementoGestion/Subfamilia/families-subfamilies';
    return listOf(await this.api.get(path, { empresa, origin }));
  }

  async articles(query: QueryParams, empresa = this.ofDevice()): Promise<Articulo[]> {
    const path = `api/ElementoGestion/Articulo/${segment(empresa)}`;
    return listOf(await this.api.get(path, { ...query, active_only: true }));
  }

  private ofDevice(): string {
    return this.duty.deviceCentre().empresa;
  }
}
