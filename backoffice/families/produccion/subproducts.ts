/*
 * Keeps what a production gives besides its main article, one record per subproduct with its
 * weighings and their totals. Requests find that record, or a blank one that is not stored yet,
 * and hand it with the new details or totals to one function, which stores it inside
 * changeProducedGoods. After a weighing or an annulment the totals are counted again from the live
 * details, while one request states them directly. Pieces are also assigned to boxes, which decide
 * the order of the list and what a box label adds up.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { pick } from '../../api/select.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import {
  detail,
  type Produccion,
  type ProduccionSubproducto,
  type ProduccionSubproductoDetalle,
  isSame,
  productionKey,
  type ProductionKey,
} from '../../data/production-records.ts';
import { kilos } from '../../goods/amounts.ts';
import { changeProducedGoods } from '../../goods/produced-goods.ts';
import { asRead, namedDetails, nextNumber, now, pieceLabel, refuseIncomplete, totalsOf } from './details.ts';
import {
  findArticle,
  findProduction,
  isEnded,
  isLive,
  PRODUCTION,
  PRODUCTION_KEY,
  refuseEnded,
  type Code,
} from './lookup.ts';

interface Weighing {
  unidades: number;
  peso: number;
  estado_articulo?: Code;
  idImpresora?: Code;
  es_tara?: string;
}

const BOX_LABEL = '2';

/** What a production gives besides its article: trimmings, bones, broth. */
export const productionSubproducts: Family = (api, data) => {
  // Without an article this gives every subproduct of the production.
  const produced = (production: ProductionKey, article?: string) =>
    data.producedSubproducts.filter(
      (one) => isSame(one, production) && (!article || one.art_asociado === article),
    );

  /** What the production has given of the article; nothing yet is a record too. */
  const subproductOf = (production: Produccion, art_asociado: string): ProduccionSubproducto =>
    produced(production, art_asociado)[0] ?? {
      ...productionKey(production),
      ...{ articulo_produccion: production.articulo, art_asociado },
      ...{ pesoVolRestado: '0.000', unidRestadas: '0', detalles: [] },
    };

  api.get('/ElementoGestion/Articulo/Subproducto/all', (c) => {
    const { empresa, articulo, atributos_devolver } = c.get('query');
    const lines = data.subproducts.filter((one) => one.empresa === empresa && one.articulo === articulo);
    return c.json(
      lines.map(({ art_asociado }) => ({
        art_asociado,
        articulo: pick(findArticle(data, art_asociado), atributos_devolver),
      })),
    );
  });

  // A field that is undefined is dropped when the answer becomes JSON, so the list carries the
  // totals without the weighings.
  api.get(`${PRODUCTION}/Subproducto/all`, (c) =>
    c.json(
      produced(c.get('query') as unknown as ProductionKey).map((one) => ({ ...one, detalles: undefined })),
    ),
  );

  /** The order that the app asks for is an expression; it means this: box by box, those in no box last. */
  api.get(`${PRODUCTION}/Subproducto/Detalle/all`, (c) => {
    const { articulo: article = '', ...key } = c.get('query');
    const production = findProduction(data, key as unknown as ProductionKey);
    // Box '0' turns into 0, which is falsy, and so counts as 999: boxes '2', '0' and '1' come out
    // as 1, 2 and then the unboxed. Within a box the detail numbers are compared as numbers, so 10
    // follows 9.
    const box = ({ num_caja }: ProduccionSubproductoDetalle) => Number(num_caja) || 999;
    return c.json(
      subproductOf(production, article)
        .detalles.filter(isLive)
        .toSorted((left, right) => box(left) - box(right) || Number(left.num_det) - Number(right.num_det))
        .map((piece) => asRead(data, production, piece)),
    );
  });

  api.post(`${PRODUCTION}/Subproducto/Detalle${PRODUCTION_KEY}/:origen{[01]}/:subproducto`, (c) => {
    const { subproducto, ...key } = c.req.param();
    const production = findProduction(data, key);
    if (isEnded(production)) refuseEnded(production);
    const subproduct = subproductOf(production, subproducto);
    const weighing = c.get('body') as Weighing;
    refuseIncomplete(weighing);
    const { peso, unidades, estado_articulo, idImpresora, es_tara = 'N' } = weighing;
    // A tare comes in with a negative weight and has to leave something over: with 1.500 recorded,
    // -0.4 passes and -1.5 is refused. On a subproduct with nothing weighed yet, a tare of any
    // negative weight is refused.
    if (es_tara === 'S' && -peso >= Number(subproduct.pesoVolRestado)) {
      refuse(400, `La tara tiene que pesar menos que el subproducto (${subproduct.pesoVolRestado} kg)`);
    }
    // A tare gets box '0', so it fills no place in a box and stays out of the totals on a box
    // label, though it does count in those of the subproduct.
    const piece = {
      ...detail(nextNumber(subproduct.detalles), findArticle(data, subproducto).codigo, {
        peso: kilos(peso),
        unidades: String(unidades),
        estado_articulo: String(estado_articulo || 0),
        fecha_creacion: now(),
        fecha_hora_impresion: idImpresora ? now() : '',
        num_caja: es_tara === 'S' ? '0' : nextBox(data, subproduct),
      }),
      es_tara,
    };
    // Labels are made before the weighing is stored, so if making them fails, no piece is left
    // behind without its label.
    const labels = idImpresora ? pieceLabel(data, production, piece, idImpresora) : [];
    recordSubproductDetails(data, production, subproduct, [...subproduct.detalles, piece]);
    return c.json({ ...piece, impresiones_ip: labels });
  });

  api.delete(`${PRODUCTION}/Subproducto/Detalle/multiple${PRODUCTION_KEY}/:subproducto`, (c) => {
    const { subproducto, ...key } = c.req.param();
    const production = findProduction(data, key);
    const subproduct = subproductOf(production, subproducto);
    const { body } = c.get('body') as { body: ProduccionSubproductoDetalle[] };
    const annulled = namedDetails(subproduct.detalles, body);
    // The includes test compares objects and not numbers, so it needs namedDetails to hand back
    // the very elements of this list. Marked pieces are copies, and the stored ones stay untouched
    // until the new list is recorded.
    recordSubproductDetails(
      data,
      production,
      subproduct,
      subproduct.detalles.map((piece) => (annulled.includes(piece) ? { ...piece, anulada: 'S' } : piece)),
    );
    return c.json({ ok: true });
  });

  api.post(`${PRODUCTION}/Subproducto/Detalle/relabel-box${PRODUCTION_KEY}/:num_det/:subproducto`, (c) => {
    const { subproducto, num_det, ...key } = c.req.param();
    const production = findProduction(data, key);
    const { detalles } = subproductOf(production, subproducto);
    const [last] = namedDetails(detalles, [{ num_det }]);
    // This covers both a number that is not found and a piece that lies in no box.
    if (!last || last.num_caja === '0') return refuse(409, `El detalle ${num_det} no está en ninguna caja`);
    // The label is that of the named piece, with the totals of the live pieces in its box laid
    // over its own weight and units. Nothing is stored, and the answer carries the piece with its
    // own values.
    const box = {
      ...last,
      ...totalsOf(detalles.filter((one) => isLive(one) && one.num_caja === last.num_caja)),
    };
    // The printer is looked for in the restaurant of the production. If there is none, the code
    // handed on is undefined.
    const printer = data.printers.find(
      ({ restaurante, TipoImpresora }) => restaurante === production.restaurante && TipoImpresora === '7',
    );
    return c.json({ ...last, impresiones_ip: pieceLabel(data, production, box, printer?.codigo, BOX_LABEL) });
  });

  /** States the totals, whatever has been weighed. */
  api.post(`${PRODUCTION}/Subproducto${PRODUCTION_KEY}/:articulo/:subproducto`, (c) => {
    const { subproducto, ...key } = c.req.param();
    const production = findProduction(data, key);
    const subproduct = subproductOf(production, findArticle(data, subproducto).codigo);
    const totals = c.get('body') as { cantidad_restada: Code; pesoVolRestado: Code };
    // The details stay as they are, so these totals hold until the next weighing or annulment,
    // which counts them again from the live details. Text that is no number is stored as zero.
    record(data, production, subproduct, {
      pesoVolRestado: kilos(Number(totals.pesoVolRestado) || 0),
      unidRestadas: String(Number(totals.cantidad_restada) || 0),
    });
    return c.json({ ok: true });
  });
};

/**
 * Stores a whole new list of details together with the totals that follow from it. Annulled pieces
 * stay in the list but add nothing, so callers pass the full list and not just what changed.
 */
export function recordSubproductDetails(
  data: RestaurantGroup,
  production: Produccion,
  subproduct: ProduccionSubproducto,
  detalles: ProduccionSubproductoDetalle[],
): void {
  const { peso: pesoVolRestado, unidades: unidRestadas } = totalsOf(detalles.filter(isLive));
  record(data, production, subproduct, { detalles, pesoVolRestado, unidRestadas });
}

/**
 * Stores a change to a subproduct, adding the record first if it is new. That test goes by
 * identity, so callers must pass the object that subproductOf gave them: a copy would be added as
 * a second record. Both steps stand in the callback, so that changeProducedGoods has the whole
 * change in hand.
 */
const record = (
  data: RestaurantGroup,
  production: Produccion,
  subproduct: ProduccionSubproducto,
  change: Partial<ProduccionSubproducto>,
) =>
  changeProducedGoods(data, production, () => {
    if (!data.producedSubproducts.includes(subproduct)) data.producedSubproducts.push(subproduct);
    Object.assign(subproduct, change);
  });

/** The box that the next piece goes into; '0' for goods that come in no boxes. */
function nextBox(data: RestaurantGroup, { art_asociado, detalles }: ProduccionSubproducto): string {
  // With one piece to a box or fewer, there is nothing to fill.
  const size = Number(findArticle(data, art_asociado).unid_caja);
  if (size <= 1) return '0';
  const boxes = detalles.filter(isLive).map(({ num_caja }) => Number(num_caja));
  // The 1 makes the first piece go into box 1 when there are no others.
  const last = Math.max(...boxes, 1);
  // With three to a box, live pieces in 1, 1, 1 and 2 send the next to box 2; once 2 holds three,
  // it goes to 3. An earlier box that lost a piece through annulment is not filled up again.
  return String(boxes.filter((box) => box === last).length < size ? last : last + 1);
}
