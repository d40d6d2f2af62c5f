import type { RestaurantGroup } from '../../data/group.ts';
import type { Inventario, LineaInventario } from '../../data/inventories.ts';
import { kilos } from '../../goods/amounts.ts';
import { addToLine } from '../../goods/inventory-counts.ts';
import { stockLot } from '../../goods/stock-lots.ts';
import { articleCards } from './records.ts';

/** Counts the piece that a seal is on, the first time that it is read; an empty list when no such piece lies there. */
export function readSeal(
  data: RestaurantGroup,
  inventory: Inventario,
  line: LineaInventario,
  shelf: string,
  seal: string,
) {
  const piece = sealedPiece(data, inventory, line.articulo, seal);
  if (!piece) return [];
  const isKnown = inventory.precintos.includes(seal);
  if (!isKnown) {
    const [unidades, kgs] = [Number(piece.unidades), Number(piece.peso)];
    inventory.precintos.push(seal);
    addToLine(line, shelf, { unidades, kgs, lotes: [{ lote: piece.lot.lote, unidades, kgs }] });
  }
  return {
    articulo: line.articulo,
    cantidad: piece.unidades,
    fecha_caducidad: piece.lot.fecha_caducidad,
    idRegistroLote: piece.lot.idRegistro,
    lote: piece.lot.lote,
    peso: kilos(Number(piece.peso)),
    unidades_caja: articleCards(data)(line).unidades_caja,
    msg: isKnown ? `El precinto ${seal} ya estaba contado en este inventario` : '',
  };
}

/** The stock knows where lots lie, not single pieces; one that a production has taken lies nowhere any more. */
function sealedPiece(data: RestaurantGroup, inventory: Inventario, articulo: string, seal: string) {
  const isTaken = data.productions.some(({ materia_prima }) =>
    materia_prima.some(
      (one) => one.articulo === articulo && one.lotes.some(({ precinto }) => precinto === seal),
    ),
  );
  if (isTaken || !seal) return undefined;
  for (const production of data.productions.filter((one) => one.articulo === articulo)) {
    const piece = production.detalles.find(
      ({ codigo_precinto, codigo_precinto_seleccion, anulada }) =>
        anulada !== 'S' && (codigo_precinto || codigo_precinto_seleccion) === seal,
    );
    const lot = piece && stockLot(data, inventory, articulo, production);
    if (lot) return { ...piece, lot };
  }
  return undefined;
}
