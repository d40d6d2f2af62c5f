/*
 * Looks up productions by lot for the device's default company and restaurant. A typed lot can
 * have several spellings, which are tried one by one until the back office knows one; the
 * production found can then be turned into an article that carries its lot.
 */
import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { lotSpellings } from '../../domain/production';
import { quoted } from '../../domain/server/path';
import { ArticuloEtiquetado } from '../../models/articulo';
import { Produccion } from '../../models/produccion';
import { Duty } from '../../services/centre/duty';
import { ApiService } from '../../services/server/api.service';
import { Texts } from '../../services/texts';

const ATRIBUTOS =
  'desc_corta, desc_front, codigo, lleva_etiqueta_peso, tipo_etiqueta_produccion, ' +
  'produccion_etiquetas_adicionales, desc_larga, unid_caja, unidad_medida_base';

/** At least one. */
export type ProductionsOfLot = [Produccion, ...Produccion[]];

/** Finds what was produced under a lot number. */
@Injectable({ providedIn: 'root' })
export class LotProductions {
  private readonly api = inject(ApiService);
  private readonly texts = inject(Texts);
  private readonly duty = inject(Duty);

  /** Without any it fails, with the words for the person. */
  async find(lot: string): Promise<ProductionsOfLot> {
    // One request at a time, in the order given: the first spelling with productions ends the
    // search, and the later ones are not asked for.
    for (const lote of lotSpellings(lot)) {
      const [first, ...others] = await this.read(lote);
      // Put together again from its parts, so that the type shows at least one production.
      if (first) return [first, ...others];
    }
    // Names the lot as it was typed, not the spelling tried last.
    throw new Error(this.texts.get('INVALID_LOT_NUMBER_NO_PRODUCTION', { lot }));
  }

  private async read(lote: string): Promise<Produccion[]> {
    const productions = await this.api.get('api/ElementoGestion/Produccion/all', {
      empresa: this.duty.empresa_default,
      restaurante: this.duty.restaurante_default,
      where: `lote = ${quoted(lote)}`,
      atributos_devolver: ATRIBUTOS,
      devolver_subproductos_producidos: true,
    });
    return listOf(productions);
  }
}

/** The article that a production made, with the lot by which it was found. */
export const articleOfLot = ({ articulo, lote, subproductos }: Produccion): ArticuloEtiquetado => ({
  ...articulo,
  lote,
  ...(subproductos && { subproductos }),
});
