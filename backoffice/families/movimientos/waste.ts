/*
 * Books goods that were thrown away: it checks the entry, takes the quantity out of stock and
 * appends a record to data.waste, which is also the reply. Stock goes down through store with
 * negative amounts, from the lot that was named or else from several in order of expiry. A
 * quantity larger than the stock is not refused but booked in full.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import type { Articulo } from '../../data/catalogue.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import type { StockLotes } from '../../data/stock.ts';
import { stockLot, store } from '../../goods/stock-lots.ts';
import { now } from '../produccion/details.ts';
import { findArticle, type Code } from '../produccion/lookup.ts';
import { lotsInStock, pieceWeight, rounded, type Place } from './stock-goods.ts';

interface WasteEntry {
  almacen: Code;
  articulo: Code;
  lote?: string;
  /** In the article's base unit. */
  cantidad: Code;
  tipo_merma: Code;
  motivo?: string;
  usuario?: string;
}

/**
 * The unidad_medida_base of articles whose waste is given by weight; for the others the quantity
 * counts units.
 */
const KILOGRAMS = '2';

/** What was thrown away. Twice the same is twice as much. */
export const waste: Family = (api, data) => {
  api.post('/ElementoGestion/Merma/:empresa{[0-9]+}/:restaurante{[0-9]+}', (c) => {
    const { empresa, restaurante } = c.req.param();
    const { lote = '', motivo = '', usuario = '', ...entry } = c.get('body') as WasteEntry;
    const article = findArticle(data, String(entry.articulo));
    const quantity = Number(entry.cantidad);
    // Negated so that NaN, from a missing or unreadable quantity, is refused as well.
    if (!(quantity > 0)) refuse(400, 'La cantidad de la merma debe ser mayor que 0');
    const type = data.wasteTypes.find(
      (one) => one.empresa === empresa && one.codigo === String(entry.tipo_merma),
    );
    if (!type) return refuse(400, 'El tipo de merma no es válido');
    // Stock is taken from the restaurant that the warehouse belongs to, while the record keeps the
    // one in the path.
    const { almacen, ...warehouse } =
      data.warehouses.find((one) => one.empresa === empresa && one.almacen === String(entry.almacen)) ??
      refuseMissing('Almacen');

    takeAway(data, { empresa, restaurante: warehouse.restaurante, almacen }, article, quantity, lote);
    const record = {
      empresa,
      restaurante,
      codigo: String(data.waste.length + 1),
      almacen,
      articulo: article.codigo,
      lote,
      cantidad: String(quantity),
      tipo_merma: type.codigo,
      motivo,
      usuario,
      fecha: now(),
    };
    data.waste.push(record);
    return c.json(record);
  });
};

/** Of the lot that is named, else of those that expire first; a lot may end with less than nothing. */
function takeAway(
  data: RestaurantGroup,
  place: Place,
  article: Articulo,
  quantity: number,
  lote: string,
): void {
  const isWeighed = article.unidad_medida_base === KILOGRAMS;
  const take = (text: string, amount: number, lot?: StockLotes) => {
    // A lot of 4 units and 10 kgs has 2.5 kgs a piece. Of a weighed article, 6 kgs are 2.4 pieces,
    // so 2 units and 6 kgs go; of a counted one, 3 units take 7.5 kgs along.
    const each = pieceWeight(article, lot);
    // What is cut off a piece leaves it a piece.
    const unidades = isWeighed ? Math.trunc(rounded(amount / each)) : amount;
    const kgs = isWeighed ? amount : amount * each;
    store(data, place, text, { articulo: article.codigo, unidades: -unidades, kgs: -kgs });
  };

  if (lote) return take(lote, quantity, stockLot(data, place, article.codigo, { lote }));
  let rest = quantity;
  const lots = lotsInStock(data, place, article.codigo);
  for (const lot of lots) {
    const amount = Math.min(rest, Number(isWeighed ? lot.kgs : lot.unidades));
    // A lot with units but 0 kgs has nothing to give of a weighed article and is passed over, as
    // are the lots left once the rest is 0.
    if (amount > 0) take(lot.lote, amount, lot);
    rest = rounded(rest - amount);
  }
  // What no lot could cover still goes, at the article's own piece weight. With 5 wasted and lots
  // of 2 and 1, the last lot loses 1 and then 2 more.
  if (rest) take(lots.at(-1)?.lote ?? '', rest);
}
