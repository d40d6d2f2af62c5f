import { setToZeroIfUndefined } from '../../../../domain/rounding';
import { LineaMateriaPrima, ProduccionMateriaPrimaLote } from '../../../../models/produccion';
import { isTipoPeso } from '../../ingredients/recipe-line';

/** A lot that a production has taken, while its figures are corrected: null is what an emptied field holds. */
export type LoteCorregido = ProduccionMateriaPrimaLote & { isModificado?: boolean };

/** What was taken of a lot is stated in kilograms, in units, in both or not here. */
export const statedFigures = ({ tipo_cantidad, art_asociado }: LineaMateriaPrima) => ({
  weight: isTipoPeso(tipo_cantidad) && !art_asociado,
  units: tipo_cantidad === 'U' || tipo_cantidad === 'UP',
});

/** The lots that somebody has been at, as the server is told of them: an emptied field stands for nothing taken. */
export const correctedLots = (lots: readonly LoteCorregido[]): LoteCorregido[] =>
  lots
    .filter(({ isModificado }) => isModificado)
    .map((lot) => ({
      ...lot,
      pesoVolRestado: setToZeroIfUndefined(lot.pesoVolRestado),
      unidRestadas: setToZeroIfUndefined(lot.unidRestadas),
    }));
