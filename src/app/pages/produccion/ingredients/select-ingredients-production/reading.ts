import { numberOrZero } from '../../../../domain/rounding';
import { Escandallo } from '../../../../models/escandallo';
import { CodigoLeido } from '../../../../services/articles/article.service';
import {
  addLot,
  asksWeight,
  deleteLot,
  isShown,
  livePositions,
  recalcularPesoTotal,
  unitsTaken,
} from '../recipe-line';

/** The line that a code belongs to: the first one where an ingredient stands on several. */
export const lineOf = (lines: readonly Escandallo[], { articulo }: CodigoLeido): Escandallo | undefined =>
  lines.find(({ art_asociado }) => String(art_asociado) === String(articulo));

/** Why what a code names can't be added to its line; `notInList` begins the text when there is no line. */
export function refusalOf(
  line: Escandallo | undefined,
  { articulo, lote, num_det }: CodigoLeido,
  notInList: string,
): string | undefined {
  if (!lote?.trim()) {
    return 'No se ha recuperado el lote del código de barras leído. Compruebe que el código de barras sea válido.';
  }
  if (!line) return `${notInList}. Lote: ${lote} Artículo encontrado: ${articulo}`;
  const isRead = livePositions(line).some(
    (position) => line.lotes?.[position] === lote && Number(line.num_dets?.[position]) === Number(num_det),
  );
  if (Number(num_det) > 0 && isRead) {
    return `Ya existe como materia prima del lote "${lote}" y nº de etiqueta "${num_det}" de la misma producción por lo que no se puede añadir`;
  }
  return undefined;
}

export function addReading(line: Escandallo, reading: CodigoLeido): void {
  for (const position of livePositions(line)) if (isEmpty(line, position)) deleteLot(line, position);
  addLot(line, {
    lote: reading.lote,
    peso: reading.peso,
    units: numberOrZero(reading.unidades),
    lote_interno: reading.idRegistroLote,
    num_lote: 0,
    num_det: reading.num_det,
  });
  recalcularPesoTotal(line);
  line.unidades_en_articulos_peso = unitsTaken(line); // also where the person is asked for none
}

/** A row that nobody has filled in: it would be sent as a lot without a name. */
const isEmpty = (line: Escandallo, position: number): boolean =>
  !line.lotes?.[position] &&
  !numberOrZero(line.pesos?.[position]) &&
  !(asksWeight(line) && numberOrZero(line.units?.[position])); // units that aren't asked come by themselves

/** A label without the weight that the ingredient needs: the person has to give it. */
export const lacksWeight = (line: Escandallo, { peso }: CodigoLeido): boolean =>
  isShown(line) && asksWeight(line) && !numberOrZero(peso);
