import { refuse } from '../api/refusal.ts';
import type { RestaurantGroup } from '../data/group.ts';
import type { LoteRestado, MateriaPrima, Produccion } from '../data/production-records.ts';
import type { StockLotes } from '../data/stock.ts';
import { ingredient, takenLots, takenPiece, type RawMaterialLine } from '../data/taken-lots.ts';
import { kilos } from './amounts.ts';
import { oldestLot, stockLot } from './stock-lots.ts';

/**
 * What a production takes from now on, in the place of what it took before. A list that a line lacks says nothing
 * new: the lots of hidden lines are not read again when a running production is corrected.
 */
export function takeRawMaterial(
  data: RestaurantGroup,
  production: Produccion,
  lines: RawMaterialLine[],
): void {
  const before = [...production.materia_prima];
  const taken = lines.map((line): MateriaPrima => {
    // An ingredient may stand in several lines: each has its own lots.
    const at = before.findIndex(({ articulo }) => articulo === line.art_asociado);
    const held = at < 0 ? [] : before.splice(at, 1).flatMap(({ lotes }) => lotes);
    const lots = line.lotes ? takenLots(line) : held.filter(({ precinto }) => !precinto);
    const pieces = line.desglose_lotes?.filter(({ borrado }) => !borrado).map(takenPiece);
    return ingredient(line.art_asociado, [...lots, ...(pieces ?? held.filter(({ precinto }) => precinto))]);
  });
  for (const { precinto } of taken.flatMap(({ lotes }) => lotes)) {
    if (precinto) refuseTakenSeal(data, production, precinto);
  }
  changeRawMaterial(data, production, () => taken);
}

/** Changes what a production takes, and the stock with it. */
export function changeRawMaterial(
  data: RestaurantGroup,
  production: Produccion,
  change: (before: MateriaPrima[]) => MateriaPrima[],
): void {
  const after = change(production.materia_prima);
  moveStock(data, production, 1);
  production.materia_prima = after;
  moveStock(data, production, -1);
}

/**
 * States how much a production takes of an ingredient, in pieces or kilograms. Its lots give what they gave, the last
 * one what is missing; without any, the oldest goods in stock go first.
 */
export function stateRawMaterial(
  data: RestaurantGroup,
  production: Produccion,
  article: string,
  quantity: number,
  { isCounted, saved }: { isCounted: boolean; saved: Partial<MateriaPrima> },
): void {
  const amount = isCounted ? 'unidRestadas' : 'pesoVolRestado';
  const written = isCounted ? String : kilos;
  changeRawMaterial(data, production, (before) => {
    const line = before.find(({ articulo }) => articulo === article);
    const lots = line?.lotes.length ? line.lotes : oldestTaken(data, production, article);
    let missing = quantity;
    const taken = lots.map((lot, at) => {
      const given = at === lots.length - 1 ? missing : Math.min(missing, Number(lot[amount]));
      missing -= given;
      return { ...lot, [amount]: written(given) };
    });
    const stated = { ...line, ...saved, ...ingredient(article, taken) };
    return line ? before.map((one) => (one === line ? stated : one)) : [...before, stated];
  });
}

function oldestTaken(data: RestaurantGroup, production: Produccion, article: string): LoteRestado[] {
  const oldest = oldestLot(data, production, article);
  return oldest
    ? takenLots({ art_asociado: article, lotes: [oldest.lote], lotes_internos: [oldest.idRegistro] })
    : [];
}

/** The sealed pieces that a production takes of an ingredient, as the line of its recipe lists them. */
export const takenSeals = ({ materia_prima }: Produccion, article: string) =>
  materia_prima
    .filter(({ articulo }) => articulo === article)
    .flatMap(({ lotes }) => lotes.filter(({ precinto }) => precinto))
    .map((piece) => ({
      precinto: piece.precinto,
      peso: piece.pesoVolRestado,
      units: piece.unidRestadas,
      produccion_clave: piece.produccion_clave,
      produccion_idRegistroLote: piece.idRegistroLote,
      produccion_lote: piece.lote,
      editable: 'false',
    }));

/** A piece goes into one production only. */
export function refuseTakenSeal(
  { productions }: RestaurantGroup,
  production: Produccion,
  seal: string,
): void {
  const holder = productions.find(
    (one) =>
      one !== production && one.materia_prima.some(({ lotes }) => lotes.some((lot) => lot.precinto === seal)),
  );
  if (holder) refuse(409, `El precinto ${seal} ya se ha usado en la producción ${holder.num_prod}`);
}

/** What the stock lacks of the lots that a production takes; '' when it lacks nothing. */
export function shortages(data: RestaurantGroup, production: Produccion): string {
  const texts = production.materia_prima.flatMap(({ articulo, lotes }) =>
    lotes.map((taken) => {
      const lot = stockLot(data, production, articulo, taken);
      const lacking = lot && missing(lot, taken);
      const name = data.articles.find(({ codigo }) => codigo === articulo)?.desc_corta;
      return lacking ? `Al lote ${lot.lote} de ${name} le faltan ${lacking}.` : '';
    }),
  );
  return [...new Set(texts)].filter(Boolean).join(' ');
}

function missing({ kgs, unidades }: StockLotes, taken: LoteRestado): string {
  if (Number(kgs) < 0 && Number(taken.pesoVolRestado)) return `${kilos(-Number(kgs))} kg`;
  if (Number(unidades) < 0 && Number(taken.unidRestadas)) return `${-Number(unidades)} unidades`;
  return '';
}

function moveStock(data: RestaurantGroup, production: Produccion, direction: 1 | -1): void {
  for (const { articulo, lotes } of production.materia_prima) {
    for (const taken of lotes) {
      const lot = stockLot(data, production, articulo, taken);
      if (!lot) continue;
      lot.kgs = kilos(Number(lot.kgs) + direction * Number(taken.pesoVolRestado));
      lot.unidades = String(Number(lot.unidades) + direction * Number(taken.unidRestadas));
    }
  }
}
