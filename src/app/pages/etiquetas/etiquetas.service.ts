import { inject, Injectable } from '@angular/core';

import { segment } from '../../domain/path';
import { ApiService } from '../../services/api.service';
import { UserService } from '../../services/user.service';

/** Labels that people ask the server for. */
@Injectable({ providedIn: 'root' })
export class EtiquetasService {
  private readonly api = inject(ApiService);
  private readonly users = inject(UserService);

  /** Labels that no production stands behind. The server notes nothing of them. */
  imprimirLibres(label: object): Promise<void> {
    const { empresa_default, restaurante_default } = this.users;
    const centre = [empresa_default, restaurante_default].map(segment).join('/');
    return this.api.print(`api/ElementoGestion/Impresion/Etiqueta/print/${centre}`, label);
  }
}
