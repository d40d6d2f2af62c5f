import { Escandallo } from '../../../../models/escandallo';

/** An ingredient that goes by weight and asks for its lots. */
export const line = (fields: Partial<Escandallo> = {}): Escandallo => ({
  art_asociado: '55',
  tipo_cant: 'P',
  mostrar_articulo: '1',
  mostrar_lote: '1',
  mostrar_peso: '1',
  ...fields,
});
