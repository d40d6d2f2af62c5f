/*
 * Shapes inventories and their lines into the records that replies carry. `articleCards` indexes
 * articles and barcodes once and returns a function from a line to its article details; the other
 * line builders make one such function and reuse it, so that no line searches the full lists
 * again. The counts come from the goods helpers, and here they are turned into texts, boxes and
 * loose units.
 */
import type { RestaurantGroup } from '../../data/group.ts';
import { nothingCounted, type Inventario, type LineaInventario } from '../../data/inventories.ts';
import { kilos } from '../../goods/amounts.ts';
import { counted, NO_SHELF, plus } from '../../goods/inventory-counts.ts';
import { baseUnit } from '../articles.ts';

/** An inventory without its lines, with who holds it. */
export function header({ warehouses }: RestaurantGroup, inventory: Inventario) {
  const { almacen, bloqueos } = inventory;
  // The order of this list ranks the ways. With locks O, M, O the state is 'M' and the holder is
  // the 'M' device, though an 'O' came later; among locks of the same way the last one counts. No
  // locks give 'N' and empty holder fields.
  const state = (['S', 'M', 'O'] as const).find((way) => bloqueos.some(({ tipo }) => tipo === way));
  const holder = bloqueos.findLast(({ tipo }) => tipo === state);
  const online = bloqueos.filter(({ tipo }) => tipo === 'O');
  // `undefined` hides the lists that the spread brings in, as JSON leaves such keys out; `tipo`
  // goes from the online locks in the same way. Those locks travel as one JSON text, '[]' when
  // there are none.
  return {
    ...inventory,
    ...{ bloqueos: undefined, lineas: undefined, precintos: undefined },
    nombreAlmacen: warehouses.find((one) => one.almacen === almacen)?.nombre ?? '',
    cargado_en_mip: state ?? 'N',
    client_id_bloqueo: holder?.client_id_bloqueo ?? '',
    app_device_token_bloqueo: holder?.token_dispositivo_bloqueo ?? '',
    app_device_nombre_bloqueo: holder?.nombre ?? '',
    fecha_carga_mip: holder?.fecha ?? '',
    client_id_bloqueo_online: JSON.stringify(online.map((device) => ({ ...device, tipo: undefined }))),
  };
}

/** Writes lines with what has been counted of them on a shelf, or with nothing for an agent who counts from 0. */
export function lineRecord(
  data: RestaurantGroup,
  { empresa, restaurante, almacen, codigo }: Inventario,
  { shelf = NO_SHELF, fromZero = false } = {},
) {
  const card = articleCards(data);
  return (line: LineaInventario) => {
    const { articulo, controlar_lotes, inventariar_unitariamente, surtidos } = line;
    const { nombre, ...article } = card(line);
    const count = fromZero ? nothingCounted() : counted(line, shelf);
    // `surtidos` of the line and of the count pair up by position, and a missing count reads 0.
    // `desglose_lotes` is there when the line controls lots or when some were counted anyway;
    // otherwise the key is absent, not an empty list.
    return {
      ...{ empresa, restaurante, almacen, inventario: codigo, articulo },
      nombre_articulo: nombre,
      descripciones: { '1': { desc_corta: nombre } },
      ...article,
      ...{ controlar_lotes, inventariar_unitariamente },
      unidades: kilos(count.unidades),
      RestoVta: kilos(count.RestoVta),
      cajas: String(count.cajas),
      unidades_sueltas: kilos(count.unidades_sueltas),
      kgs: kilos(count.kgs),
      cantidades_maesur: surtidos.map((unit, at) => ({
        ...unit,
        ...{ unidades: '0', unidades_equivalentes_a_umb: '0' },
        unidades_reales: String(count.surtidos[at] ?? 0),
      })),
      ...((controlar_lotes === 'S' || count.lotes.length) && {
        desglose_lotes: count.lotes.map(({ lote, unidades, kgs }) => ({
          ...{ lote, unidades_reales: kilos(unidades), kgs_reales: kilos(kgs) },
          unidades_caja: article.unidades_caja,
        })),
      }),
    };
  };
}

/** A line as it is counted on a template: whole boxes, and the units beside them. */
export function templateRecord(data: RestaurantGroup, shelf: string) {
  const card = articleCards(data);
  return (line: LineaInventario) => {
    const { nombre, unidades_caja, unidad_medida_base, val_inv_peso, cods_ean } = card(line);
    const { unidades, RestoVta } = counted(line, shelf);
    const total = plus(unidades, RestoVta);
    const perBox = Number(unidades_caja);
    // With 20 to a box, a total of 50 gives 2 boxes and 10 units beside them. With 1 to a box
    // there are no boxes, and the whole total stays in `unid`.
    const cajas = perBox > 1 ? Math.floor(total / perBox) : 0;
    return {
      ...{ cod: line.articulo, descripcion: nombre, codigos_ean: cods_ean.map(({ cod_ean }) => cod_ean) },
      ...{ cajas, unid: plus(total, -cajas * perBox), unid_caja: unidades_caja },
      desc_unidad: baseUnit(data, { unidad_medida_base }),
      tipo_cantidad: val_inv_peso === 'P' ? 'Kilos' : 'Unidades',
      // It comes back with the line: the save names no shelf.
      codigo_estanteria: shelf,
    };
  };
}

/** The articles of every barcode, also of those that the inventory lacks; an empty list when it has no barcodes. */
export function barcodeMap(data: RestaurantGroup, { lineas }: Inventario) {
  const card = articleCards(data);
  const cards = lineas.map((line) => ({ articulo: line.articulo, ficha: line.ficha, ...card(line) }));
  if (!cards.some(({ cods_ean }) => cods_ean.length)) return [];
  const articles = new Map(data.articles.map((article) => [article.codigo, article]));
  const known = data.barcodes.map(({ cod_ean, cod_art }) => {
    // A barcode whose article is unknown still gets an entry, with an empty name and 'B'.
    const { desc_corta = '', situacion = 'B' } = articles.get(cod_art) ?? {};
    return { cod_ean, article: { cod_art, nombre: desc_corta, situacion } };
  });
  // Lines with a `ficha` add their codes after the known ones, so a code found on both sides lists
  // the known article first.
  const own = cards
    .filter(({ ficha }) => ficha)
    .flatMap(({ articulo: cod_art, nombre, cods_ean }) =>
      cods_ean.map(({ cod_ean }) => ({ cod_ean, article: { cod_art, nombre, situacion: 'A' } })),
    );
  const byCode = Map.groupBy([...known, ...own], ({ cod_ean }) => cod_ean);
  return Object.fromEntries([...byCode].map(([code, found]) => [code, found.map(({ article }) => article)]));
}

/** What inventories ask of the article of a line. */
export function articleCards({ articles, barcodes }: RestaurantGroup) {
  const known = new Map(articles.map((article) => [article.codigo, article]));
  const codes = Map.groupBy(barcodes, ({ cod_art }) => cod_art);
  // `ficha` is spread last, so what it states replaces both the article's data and the defaults.
  // An article missing from the list still yields a full card, with an empty name and '1' to a
  // box.
  return ({ articulo, ficha }: LineaInventario) => {
    const article = known.get(articulo);
    return {
      nombre: article?.desc_corta ?? '',
      // Also what is bought by the kilogram is counted by the piece; its weight stands beside that.
      unidad_medida_base: '1',
      unidades_caja: article?.unid_caja ?? '1',
      val_inv_peso: article?.art_peso_venta === 'S' ? 'P' : 'U',
      lleva_precinto: article?.lleva_precinto ?? 'N',
      produccion_es_producto_seleccion: article?.produccion_es_producto_seleccion ?? 'N',
      cods_ean: (codes.get(articulo) ?? []).map(({ cod_ean, unidades }) => ({ cod_ean, unidades })),
      ...ficha,
    };
  };
}
