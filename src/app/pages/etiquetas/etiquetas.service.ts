import { inject, Injectable } from '@angular/core';

import { segment } from '../../domain/server/path';
import { Duty } from '../../services/centre/duty';
import { ApiService } from '../../services/server/api.service';

/** Labels that people ask the server for. */
@Injectable({ providedIn: 'root' })
export class EtiquetasService {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);

  /** Labels that no production stands behind. The server notes nothing of them. */
  imprimirLibres(label: object): Promise<void> {
    return this.api.print(`api/ElementoGestion/Impresion/Etiqueta/print/${this.duty.centrePath}`, label);
  }

  /** Labels of what has been produced under a lot, once more. */
  reimprimir(lote: string, reprint: object): Promise<void> {
    const path = `${this.duty.centrePath}/${segment(lote)}`;
    return this.api.print(`api/ElementoGestion/Produccion/reimprimir_etiquetas/${path}`, reprint);
  }
}
