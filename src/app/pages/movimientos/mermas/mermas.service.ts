import { inject, Injectable } from '@angular/core';

import { CurrentUser } from '../../../services/centre/current-user';
import { Duty } from '../../../services/centre/duty';
import { ApiService } from '../../../services/server/api.service';

/** Something that was thrown away. */
export interface Merma {
  almacen: string;
  articulo: string;
  /** "" when nobody knows it. */
  lote: string;
  /** In the article's base unit. */
  cantidad: number;
  /** Code of its waste type. */
  tipo_merma: string;
  motivo: string;
}

/** The waste of the centre in which the user works. */
@Injectable({ providedIn: 'root' })
export class MermasService {
  private readonly api = inject(ApiService);
  private readonly currentUser = inject(CurrentUser);
  private readonly duty = inject(Duty);

  /** Takes it from the stock. What is sent twice is taken twice. */
  async registrar(merma: Merma): Promise<void> {
    const usuario = this.currentUser.user().nombre;
    await this.api.post(`api/ElementoGestion/Merma/${this.duty.centrePath}`, { ...merma, usuario });
  }
}
