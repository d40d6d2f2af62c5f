import { isGiven } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { Produccion, ProduccionDetalle } from '../../../../models/produccion';

const NEEDED: [field: keyof Produccion, name: string][] = [
  ['empresa', 'el código de la empresa'],
  ['restaurante', 'el código del restaurante'],
  ['num_prod', 'el número de producción'],
  ['num_lin', 'el número de línea'],
  ['articulo', 'el código del artículo'],
  ['articulo_data', 'la información del artículo'],
];

/** The production itself, or a failure that names what it lacks to have pieces read. */
export function checkDatosProduccion(production: Produccion | undefined): Produccion {
  if (!production) throw new Error('No se ha indicado la producción');
  const missing = NEEDED.find(([field]) => !isGiven(production[field] as Numeric));
  if (missing) throw new Error(`Falta ${missing[1]} en los datos de la producción`);
  return production;
}

/** The list with these pieces as they are now, each in its place; new ones at the end. */
export function withPieces(listed: ProduccionDetalle[], pieces: ProduccionDetalle[]): ProduccionDetalle[] {
  const all = new Map([...listed, ...pieces].map((piece) => [String(piece.num_det), piece]));
  return [...all.values()];
}
