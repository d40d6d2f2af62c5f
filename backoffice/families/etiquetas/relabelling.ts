/*
 * Finds the productions that gave a subproduct, and prints labels again for goods of a lot. Both
 * routes rest on the same test of whether a production gave an article. For a reprint the lot
 * leads to its productions, the subproduct asked for picks one of them, and the lot label code
 * turns that one, with weight, copies and notes, into printer jobs.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import { day } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { isSame, type Produccion } from '../../data/production-records.ts';
import { findArticle, PRODUCTION, productionsOfLot, type Code } from '../produccion/lookup.ts';
import { productionRecords } from '../produccion/records.ts';
import { expiry, lotLabels, readCopies } from './lot-labels.ts';

interface Relabelling {
  num_etiquetas: Code;
  peso: Code;
  idImpresora: Code;
  es_etiqueta_totales?: boolean;
  dias_caducidad?: Code;
  id_etiqueta?: Code;
  fecha_caducidad?: string | null;
  subproducto_codigo?: Code;
}

/** Labels that are printed anew for what has been produced. */
export const relabelling: Family = (api, data) => {
  api.get(`${PRODUCTION}/get-producciones-subproducto/:articulo`, (c) => {
    // The condition goes on under the name `where`, empty if none was sent, beside the rest of the
    // query.
    const { where_produccion: where = '', ...query } = c.get('query');
    const articulo = c.req.param('articulo');
    const productions = data.productions.filter((production) => gave(data, production, articulo));
    return c.json(productionRecords(data, { ...query, where }, productions));
  });

  api.post(`${PRODUCTION}/reimprimir_etiquetas/:empresa/:restaurante/:lote`, (c) => {
    const { lote, ...place } = c.req.param();
    const wanted = c.get('body') as Relabelling;
    // No code, 0 or a text that is no number means the article of the production itself:
    // `undefined` lets `lotLabels` fall back to it.
    const subproduct = Number(wanted.subproducto_codigo) ? String(wanted.subproducto_codigo) : undefined;
    const productions = productionsOfLot(data, place, lote);
    const production = subproduct
      ? (productions.find((one) => gave(data, one, subproduct)) ??
        refuse(404, `Del lote ${lote} no ha salido ${findArticle(data, subproduct).desc_corta}`))
      : productions[0]!;
    // A date that was sent wins over a number of days; with neither, or with 0 days, the label
    // gets no expiry note.
    const days = Number(wanted.dias_caducidad);
    const expires = wanted.fecha_caducidad || (days > 0 ? day(days) : '');
    return c.json({
      ok: true,
      impresiones_ip: lotLabels(data, production, {
        articulo: subproduct,
        peso: Number(wanted.peso),
        copies: readCopies(wanted.num_etiquetas),
        printer: wanted.idImpresora,
        label: wanted.id_etiqueta,
        notes: [...(wanted.es_etiqueta_totales ? ['CAJA'] : []), ...(expires ? [expiry(expires)] : [])],
      }),
    });
  });
};

/**
 * Subproducts are held apart from the productions, so the link between them is a record of the
 * same production that names the article.
 */
const gave = ({ producedSubproducts }: RestaurantGroup, production: Produccion, articulo: string) =>
  producedSubproducts.some((one) => isSame(one, production) && one.art_asociado === articulo);
