import { Articulo } from '../../../../../models/articulo';
import { Numeric } from '../../../../../models/numeric';
import { Produccion } from '../../../../../models/produccion';

/** What the address says is to be produced. */
export interface Parameters {
  article: Articulo;
  /** The order to start, or the running production whose raw material is corrected. */
  produccion?: Produccion;
  num_prod?: Numeric;
  num_lin?: Numeric;
  is_balanza_necesaria: boolean;
  etiquetar_al_finalizar: boolean;
  is_edicion_materia_prima: boolean;
}

/** Nothing when a record can't be read: half an order must not start as something else. */
export function readParameters(address: Record<string, string | undefined>): Parameters | undefined {
  const read = <T>(name: string) => JSON.parse(address[name] || 'null') as T | null;
  try {
    const produccion = read<Produccion>('produccion') ?? undefined;
    const article = produccion ? produccion.articulo : read<Articulo>('article');
    if (!article) return undefined;
    return {
      article,
      produccion,
      num_prod: produccion ? produccion.num_prod : read<Numeric>('num_prod'),
      num_lin: produccion ? produccion.num_lin : read<Numeric>('num_lin'),
      is_balanza_necesaria: address['is_balanza_necesaria'] !== undefined,
      etiquetar_al_finalizar: address['etiquetar_al_finalizar'] === 'true',
      is_edicion_materia_prima: read('is_edicion_materia_prima') === true,
    };
  } catch {
    return undefined;
  }
}
