/*
 * Moves goods, lot by lot, from a warehouse of one restaurant to a warehouse of another in the
 * same empresa. The lines are normalised, added up by article and checked against the stock at the
 * origin before a single lot is touched. Then the lots give their goods in order of expiry: each
 * portion is stored as a negative amount at the origin and a positive one at the destination, and
 * its production record goes along. Last, the transfer is recorded under its own number.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { isSame, type Produccion } from '../../data/production-records.ts';
import type { LineaTrasvase } from '../../data/stock-moves.ts';
import { kilos, sum } from '../../goods/amounts.ts';
import { store } from '../../goods/stock-lots.ts';
import { findArticle, type Code } from '../produccion/lookup.ts';
import { lotsInStock, pieceWeight, rounded, type Place } from './stock-goods.ts';

interface Transfer {
  lineas: Record<keyof LineaTrasvase, Code>[];
  centro_dest: Code;
  almacen_origen: Code;
  almacen_destino: Code;
  fecha_trasv: Code;
}

/** Goods that one restaurant sends to another. What is sent twice is moved twice. */
export const transfers: Family = (api, data) => {
  api.post('/Stock/TrasvaseGeneroEntreCentros/:empresa{[0-9]+}/:restaurante{[0-9]+}', (c) => {
    const { empresa, restaurante } = c.req.param();
    const sent = c.get('body') as Transfer;
    const [centro_dest, fecha_trasv] = [String(sent.centro_dest), String(sent.fecha_trasv)];
    if (centro_dest === restaurante) refuse(400, 'El centro de destino tiene que ser otro que el de origen');
    if (!/^\d{8}$/.test(fecha_trasv)) refuse(400, 'La fecha del trasvase no es válida');
    const origin = findStore(data, { empresa, restaurante, almacen: String(sent.almacen_origen) });
    const destination = findStore(data, {
      empresa,
      restaurante: centro_dest,
      almacen: String(sent.almacen_destino),
    });
    const lineas = sent.lineas.map(readLine);
    // An article may stand on several lines, so its lines are judged together. With 5 in stock,
    // two lines of 3 would each pass alone, but their 6 are refused.
    const wanted = [...Map.groupBy(lineas, ({ articulo }) => articulo)].map(([articulo, lines]) => ({
      article: findArticle(data, articulo),
      units: rounded(sum(lines.map(unitsOf))),
    }));
    // A loop of its own, apart from the one that moves: a shortage of the last article must leave
    // the first one where it is.
    for (const { article, units } of wanted) {
      const there = rounded(sum(lotsInStock(data, origin, article.codigo).map(({ unidades }) => unidades)));
      if (units > there) {
        refuse(409, `De ${article.desc_corta} (${article.codigo}) solo hay ${there.toLocaleString('es')}`);
      }
    }

    // Nothing is refused from here on.
    for (const { article, units } of wanted) {
      let rest = units;
      // With 7 wanted and lots of 5 and 4, the first gives 5 and the second 2. lotsInStock returns
      // an array of its own, so storing goods meanwhile does not disturb the loop.
      for (const lot of lotsInStock(data, origin, article.codigo)) {
        const unidades = Math.min(rest, Number(lot.unidades));
        // The lots listed have more than 0 units, so a 0 here means that nothing more is wanted.
        if (!unidades) break;
        // Worked out once for both sides, so that what arrives weighs what has left: 2 units of a
        // lot with 5 units and 10 kgs are 4 kgs.
        const goods = { articulo: article.codigo, unidades, kgs: unidades * pieceWeight(article, lot) };
        const { lote, fecha_caducidad } = lot;
        store(data, origin, lote, { ...goods, unidades: -unidades, kgs: -goods.kgs });
        store(data, destination, lote, { ...goods, fecha_caducidad });
        takeProductionAlong(data, { ...origin, articulo: article.codigo, lote }, destination, goods);
        rest = rounded(rest - unidades);
      }
    }
    // Counts on from the transfers recorded: the first gets 501, the fourth 504. The numbers stay
    // unique as long as no entry is removed from the list.
    const numtrasv = String(501 + data.transfers.length);
    data.transfers.push({
      empresa,
      numtrasv,
      restaurante,
      almacen_origen: origin.almacen,
      centro_dest,
      almacen_destino: destination.almacen,
      fecha_trasv,
      lineas,
    });
    return c.json({ numtrasv });
  });
};

/** Where goods arrive, their lot is found by its production too. */
function takeProductionAlong(
  { productions }: RestaurantGroup,
  lot: Place & Pick<Produccion, 'articulo' | 'lote'>,
  { restaurante, almacen }: Place,
  { unidades, kgs }: { unidades: number; kgs: number },
): void {
  const made = productions.find(
    (one) =>
      one.empresa === lot.empresa &&
      one.restaurante === lot.restaurante &&
      one.articulo === lot.articulo &&
      one.lote === lot.lote,
  );
  // A lot without a production at the origin has moved with its stock alone.
  if (!made) return;
  // Looks for the origin's record with nothing but the restaurant exchanged.
  const there = productions.find((one) => isSame(one, { ...made, restaurante }));
  if (!there) {
    // The place of production outlasts further transfers: what 3 made and sent to 5 still names 3
    // when 5 sends it on to 8.
    const restaurante_produccion = made.restaurante_produccion ?? made.restaurante;
    // Later spreads win over the clone. The counter of changed units starts at '0', since the one
    // copied belongs to the goods at the origin.
    productions.push({
      ...structuredClone(made),
      ...{ restaurante, almacen, restaurante_produccion, cantidad_modificada_estado: '0' },
      ...{ unidades: String(unidades), peso: kilos(kgs) },
    });
  } else if (there.restaurante_produccion) {
    // Goods that arrived earlier are added to: 4 there and 2 more make '6'. These fields hold
    // text, so they are converted before adding.
    there.unidades = String(rounded(Number(there.unidades) + unidades));
    there.peso = kilos(Number(there.peso) + kgs);
  } // else they come back to where they were produced
}

/** A warehouse that takes part in transfers. */
function findStore({ warehouses }: RestaurantGroup, place: Place): Place {
  const { empresa, restaurante, almacen } = place;
  const warehouse =
    warehouses.find(
      (one) => one.empresa === empresa && one.restaurante === restaurante && one.almacen === almacen,
    ) ?? refuse(404, `El restaurante ${restaurante} no tiene el almacén ${almacen}`);
  // 'N' alone shuts a warehouse out, and it does so at either end of a transfer.
  if (warehouse.permitir_introducir_trasvases_entre_centros === 'N') {
    refuse(409, `${warehouse.nombre} no admite trasvases entre centros`);
  }
  return place;
}

/** An emptied field counts as 0. */
function readLine(line: Transfer['lineas'][number]): LineaTrasvase {
  const articulo = String(line.articulo);
  // The test stops negative amounts and NaN alike. What passes is normalised text, so '2.50' goes
  // on as '2.5'.
  const [unidades, cajas, unid_caja] = [line.unidades, line.cajas, line.unid_caja].map((amount) => {
    const number = Number(amount ?? 0);
    return number >= 0 ? String(number) : refuse(400, `La cantidad del artículo ${articulo} no es válida`);
  }) as [string, string, string];
  return { articulo, unidades, cajas, unid_caja };
}

/**
 * 3 cajas of 12 and 5 loose units make 41.
 */
const unitsOf = ({ cajas, unid_caja, unidades }: LineaTrasvase) =>
  Number(cajas) * Number(unid_caja) + Number(unidades);
