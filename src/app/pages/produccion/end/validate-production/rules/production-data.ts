import { fromJson } from '../../../../../domain/json';
import { isLive, isOrdenFabricacion } from '../../../../../domain/production';
import { isGiven, numberOrZero } from '../../../../../domain/rounding';
import { Articulo } from '../../../../../models/articulo';
import { Numeric } from '../../../../../models/numeric';
import { Produccion } from '../../../../../models/produccion';
import { FinOrdenFabricacion } from '../../../produccion-actions';

/** What somebody says that came out, where nothing was weighed. */
interface StatedQuantities {
  unitsQtyProduced: number;
  /** Kilograms, or litres. */
  weightProduced: number;
  /** Labels to print once the production has ended. */
  numLabels: number;
}

/** A production that is to be checked and ended. */
export interface ProductionData {
  production: Produccion;
  isOrdenFab: boolean;
  /** An order of manufacture whose pieces have no labels of their own. */
  isLabelledAtEnd: boolean;
  stated?: StatedQuantities;
}

/** A production alone or, where quantities were asked for, in a wrapper with them. */
type Received = Partial<Produccion> &
  Partial<Record<keyof StatedQuantities, Numeric>> & {
    production?: Partial<Produccion>;
    isEtiquetajePiezas?: boolean;
  };

/** What an address carries as JSON; nothing when it names no production. */
export function productionData(json: string | null): ProductionData | undefined {
  const received = fromJson(json) as Received | null | undefined;
  const record = received?.production ?? received;
  if (!received || !isGiven(record?.num_prod)) return undefined;

  const production = { ...record, articulo: articleOf(record!) } as Produccion;
  const isOrdenFab = isOrdenFabricacion(production);
  const isLabelledAtEnd = isOrdenFab && received.isEtiquetajePiezas !== true;
  const stated = isLabelledAtEnd && received.production ? quantities(received) : undefined;
  return { production, isOrdenFab, isLabelledAtEnd, stated };
}

/** Some replies hold the code of the article in the place of its record. */
const articleOf = ({ articulo, articulo_data }: Partial<Produccion>): Articulo =>
  typeof articulo === 'object' && articulo ? articulo : (articulo_data ?? { codigo: String(articulo ?? '') });

const quantities = (received: Partial<Record<keyof StatedQuantities, Numeric>>): StatedQuantities => ({
  unitsQtyProduced: numberOrZero(received.unitsQtyProduced),
  weightProduced: numberOrZero(received.weightProduced),
  numLabels: numberOrZero(received.numLabels),
});

/** The production as the server holds it by now; what was stated of an order holds until it ends. */
export function updated(
  { production, stated }: ProductionData,
  { peso, unidades, materia_prima, detalle = [] }: Produccion,
): Produccion {
  return {
    ...production,
    peso: stated ? stated.weightProduced : peso,
    unidades: stated ? stated.unitsQtyProduced : unidades,
    materia_prima,
    detalles: detalle.filter(isLive),
  };
}

/** What an order of manufacture ends with; pieces that have their labels already speak for themselves. */
export function orderQuantities(
  { isLabelledAtEnd, stated }: ProductionData,
  { peso, detalles = [] }: Produccion,
): Omit<FinOrdenFabricacion, 'idImpresora'> {
  if (stated) {
    return { unidades: stated.unitsQtyProduced, peso: stated.weightProduced, numlabels: stated.numLabels };
  }
  return isLabelledAtEnd
    ? { unidades: 0, peso: numberOrZero(peso), numlabels: detalles.length }
    : { unidades: 0, peso: 0, numlabels: 0 };
}
