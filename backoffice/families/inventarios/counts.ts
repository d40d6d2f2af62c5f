/*
 * Hands out the lines of an inventory and takes back what devices have counted of them: one line,
 * an addition to a line, a whole upload, a template or a seal. Requests that change counts first
 * find the inventory, then refuse a device that another one shuts out, then read the amounts, and
 * write last. That order matters, since a refusal must leave the counts as they were. Totals go
 * through `setLine` and additions through `addToLine`, both for the shelf that the request names.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { plain } from '../../api/where.ts';
import { day, time } from '../../data/dates.ts';
import type { Inventario, LineaInventario, Recuento } from '../../data/inventories.ts';
import { addToLine, setLine } from '../../goods/inventory-counts.ts';
import { hold } from './inventories.ts';
import {
  askingDevice,
  COUNTS,
  findInventory,
  findLine,
  INVENTORY_KEY,
  isOn,
  readShelf,
  refuseHeld,
  type Code,
} from './lookup.ts';
import { articleCards, barcodeMap, header, lineRecord, templateRecord } from './records.ts';
import { readSeal } from './seals.ts';

/**
 * Devices send numbers as well as typed text, so amounts stay raw until `read` makes finite
 * numbers of them.
 */
type Amount = number | string | null | undefined;

/** What a device has counted of a line, all in all. */
interface CountedLine {
  cantidad_real: Amount;
  peso_real?: Amount;
  cajas?: Amount;
  unidades_sueltas?: Amount;
  /** In the order in which the line has them; `unidades` come on top of what was counted before. */
  desglose_maesur?: { unidades_reales: Amount; unidades: Amount }[];
  codigo_estanteria?: Code;
}

/** What a device has counted of a line just now. */
interface CountedMore {
  unidades?: Amount;
  cajas?: Amount;
  peso?: Amount;
  lote?: string;
  controlar_lotes?: boolean | string;
  codigo_estanteria?: Code;
}

interface Upload {
  lineas?: (CountedLine & { articulo: Code })[];
  /**
   * Decides whether the amounts of the lines are added to what is there or replace it.
   */
  multiple_agents_enabled?: boolean;
}

interface TemplateSave {
  /** By article; without any it may come as an empty list. */
  lines: Record<string, { cajas: Amount; unid: Amount; codigo_estanteria?: Code }>;
}

/** What has been counted, line by line. Whoever may count changes it. */
export const inventoryCounts: Family = (api, data) => {
  api.get(`/ElementoGestion/Articulo/articulos_inventario${INVENTORY_KEY}`, (c) => {
    const inventory = findInventory(data, c.req.param());
    const query = c.get('query');
    const shelf = readShelf(inventory, query.codigo_estanteria);
    // Agents who count side by side start from 0, because what they send is added later and a
    // count they had started from would be added twice. A request with a description, even an
    // empty one, is a search and gets the counts as they are.
    if (query.descripcion === undefined && isOn(query.multiple_agents_enabled)) {
      const marks = { client_id: query.client_id ?? '', timestamp: `${day()} ${time()}` };
      const records = inventory.lineas.map(lineRecord(data, inventory, { fromZero: true }));
      return c.json(records.map((record) => ({ ...record, ...marks })));
    }
    // An empty text is part of any name, so it filters nothing out.
    const wanted = plain(query.descripcion ?? '').trim();
    return c.json(
      inventory.lineas
        .map(lineRecord(data, inventory, { shelf }))
        .filter(({ articulo, nombre_articulo }) => plain(`${articulo} ${nombre_articulo}`).includes(wanted)),
    );
  });

  api.get(`${COUNTS}/template${INVENTORY_KEY}`, (c) => {
    const inventory = findInventory(data, c.req.param());
    const shelf = readShelf(inventory, c.get('query').codigo_estanteria);
    return c.json({
      inventario: header(data, inventory),
      lineas: inventory.lineas.map(templateRecord(data, shelf)),
    });
  });

  api.get(`${COUNTS}/busca-precinto${INVENTORY_KEY}/:articulo/:precinto`, (c) => {
    const { articulo, precinto, ...key } = c.req.param();
    const inventory = findInventory(data, key);
    // Reading a seal counts its piece, so this GET is subject to holds like the requests that
    // write.
    refuseHeld(inventory, askingDevice(c));
    const shelf = readShelf(inventory, c.get('query').codigo_estanteria);
    return c.json(readSeal(data, inventory, findLine(inventory, articulo), shelf, precinto));
  });

  api.get(`${COUNTS}${INVENTORY_KEY}`, (c) => {
    const inventory = findInventory(data, c.req.param());
    const shelf = readShelf(inventory, c.get('query').codigo_estanteria);
    return c.json({
      inventario: header(data, inventory),
      lineas: inventory.lineas.map(lineRecord(data, inventory, { shelf })),
      codigos_ean: barcodeMap(data, inventory),
    });
  });

  api.get(`${COUNTS}${INVENTORY_KEY}/:articulo`, (c) => {
    const { articulo, ...key } = c.req.param();
    const inventory = findInventory(data, key);
    const shelf = readShelf(inventory, c.get('query').codigo_estanteria);
    return c.json({ linea: lineRecord(data, inventory, { shelf })(findLine(inventory, articulo)) });
  });

  api.put(`${COUNTS}${INVENTORY_KEY}/:articulo/:unidades_caja`, (c) => {
    const { articulo, ...key } = c.req.param();
    const inventory = findInventory(data, key);
    refuseHeld(inventory, askingDevice(c));
    // The line is read in full before it is written, so an invalid weight also keeps the total
    // from being stored.
    const { line, shelf, total } = readLine(inventory, articulo, c.get('body') as CountedLine);
    setLine(line, shelf, total);
    return c.json({ ok: true });
  });

  api.post(`${COUNTS}/actualiza-linea-inventario${INVENTORY_KEY}/:articulo`, (c) => {
    const { articulo, ...key } = c.req.param();
    const inventory = findInventory(data, key);
    refuseHeld(inventory, askingDevice(c));
    const more = c.get('body') as CountedMore;
    const shelf = readShelf(inventory, more.codigo_estanteria);
    const line = findLine(inventory, articulo);
    const lote = more.lote?.trim() ?? '';
    if (isOn(more.controlar_lotes) && !lote) refuse(400, `Falta el lote del artículo ${articulo}`);

    const perBox = Number(articleCards(data)(line).unidades_caja);
    const cajas = read(more.cajas, articulo);
    // Boxes count as units too: 5 units and 2 boxes of 24 raise the line by 53, while `cajas`
    // still records the 2 boxes.
    const unidades = read(more.unidades, articulo) + cajas * perBox;
    const kgs = read(more.peso, articulo);
    addToLine(line, shelf, {
      ...{ unidades, cajas, kgs, lotes: lote ? [{ lote, unidades, kgs }] : [] },
      unidades_sueltas: loose(line, unidades),
    });
    return c.json({ ok: true });
  });

  api.put(`${COUNTS}${INVENTORY_KEY}`, (c) => {
    const inventory = findInventory(data, c.req.param());
    const device = askingDevice(c);
    refuseHeld(inventory, device);
    const { lineas = [], multiple_agents_enabled } = c.get('body') as Upload;
    // All lines are read before anything changes, so one unknown article or invalid amount refuses
    // the upload as a whole.
    const counted = lineas.map((one) => readLine(inventory, one.articulo, one));

    // After its upload the device goes on online, so an offline hold of its own gives way to an
    // 'O'.
    hold(data, inventory, device, 'O');
    // Nothing is refused from here on.
    const record = isOn(multiple_agents_enabled) ? addToLine : setLine;
    // Where a line has 54 and two agents send 10 each, adding gives 74; a device that counts alone
    // sends 10 as the total, and 10 it is.
    for (const { line, shelf, total } of counted) record(line, shelf, total);
    // One purchase unit count other than 0 is enough to set the mark; zeros alone leave it as it
    // was.
    if (counted.some(({ total }) => total.surtidos?.some(Boolean))) inventory.es_inventario_surtido = 'S';
    return c.json({ ok: true });
  });

  api.post(`${COUNTS}/save-inventory-template${INVENTORY_KEY}`, (c) => {
    const inventory = findInventory(data, c.req.param());
    // Saving ends the holds of other devices as well, so it names the kinds that stand in its way,
    // down to 'O' for those who count online.
    refuseHeld(inventory, askingDevice(c), ['S', 'M', 'O']);
    const { lines } = c.get('body') as TemplateSave;
    const card = articleCards(data);
    // Lines may have left the inventory while it was counted.
    const counted = inventory.lineas
      .filter(({ articulo }) => lines[articulo])
      .map((line) => {
        // Boxes and units become one figure: 3 boxes of 24 and 0 units are 72.
        const { cajas, unid, codigo_estanteria } = lines[line.articulo]!;
        const boxes = read(cajas, line.articulo) * Number(card(line).unidades_caja);
        const unidades = boxes + read(unid, line.articulo);
        return { line, unidades, shelf: readShelf(inventory, codigo_estanteria) };
      });

    for (const { line, shelf, unidades } of counted) {
      // A template knows no purchase units, so their counts go back to 0 and what was counted is
      // loose.
      const surtidos = line.surtidos.map(() => 0);
      setLine(line, shelf, { unidades, RestoVta: 0, unidades_sueltas: loose(line, unidades), surtidos });
    }
    // Frees the inventory once the lines are written, and also when the template brought none.
    inventory.bloqueos = [];
    return c.json({ ok: true });
  });
};

/** Where purchase units are counted too, all others are loose ones. */
const loose = ({ surtidos }: LineaInventario, unidades: number) => (surtidos.length ? unidades : 0);

/**
 * Reads a sent count without touching the line, so callers can still refuse. The total must be
 * there: null or nothing becomes NaN and is refused, since `read` alone would take it for 0. Other
 * amounts that were not sent stay `undefined`, which keeps them apart from a counted 0.
 */
function readLine(inventory: Inventario, articulo: Code, sent: CountedLine) {
  const line = findLine(inventory, articulo);
  const given = (amount: Amount) => (amount === undefined ? undefined : read(amount, articulo));
  const total: Partial<Recuento> = {
    unidades: read(sent.cantidad_real ?? NaN, articulo),
    RestoVta: 0,
    kgs: given(sent.peso_real),
    cajas: given(sent.cajas),
    unidades_sueltas: given(sent.unidades_sueltas),
    surtidos: readPurchaseUnits(line, sent, articulo),
  };
  return { line, shelf: readShelf(inventory, sent.codigo_estanteria), total };
}

/**
 * Adds what was typed now to what was counted before: 2 and 3 give 5. Without entries, or for a
 * line that has no purchase units, the result is `undefined` and not a list of zeros.
 */
const readPurchaseUnits = (
  { surtidos }: LineaInventario,
  { desglose_maesur: sent }: CountedLine,
  articulo: Code,
) =>
  sent?.length && surtidos.length
    ? sent.map(({ unidades_reales, unidades }) => read(unidades_reales, articulo) + read(unidades, articulo))
    : undefined;

/** An emptied field counts as 0. */
function read(amount: Amount, articulo: Code): number {
  // Nothing, null and an empty text all give 0, while 'dos' gives NaN and is refused. Negative
  // amounts pass, so an addition can take back what was counted too much.
  const number = Number(amount ?? 0);
  return Number.isFinite(number) ? number : refuse(400, `La cantidad del artículo ${articulo} no es válida`);
}
