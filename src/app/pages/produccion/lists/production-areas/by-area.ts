import { articleCode } from '../../../../domain/articles/article-name';
import { filterRecords } from '../../../../domain/formats';
import { listOf } from '../../../../domain/list';
import { isGiven } from '../../../../domain/rounding';
import { AreasProduccion } from '../../../../models/centro';
import { Produccion } from '../../../../models/produccion';
import { ProduccionesPendientes } from '../../produccion-actions';

/** The productions of an area. */
export interface AreaProductions {
  area: AreasProduccion;
  /** How many there are, found by the search or not. */
  total: number;
  productions: Produccion[];
}

/** The productions of the chosen areas that hold the searched text; areas without any production are left out. */
export const productionsByArea = (
  areas: readonly AreasProduccion[],
  pending: ProduccionesPendientes,
  searchTerm: string,
): AreaProductions[] =>
  areas.flatMap((area) => {
    const whole = listOf<Produccion>(pending[area.codigo]).filter(isWhole);
    return whole.length
      ? [{ area, total: whole.length, productions: filterRecords(whole, searchTerm.trim()) }]
      : [];
  });

/** Nothing can be done with one that lacks its own numbers, or whose article has been deleted since. */
export const isWhole = ({ articulo, num_prod, num_lin }: Produccion): boolean =>
  !!articulo && !!articleCode(articulo) && isGiven(num_prod) && isGiven(num_lin);
