/*
 * Three GET routes finish a production: a plain end, an end that also books the remaining weight
 * and prints labels, and a final close for a production that was left waiting for its labels. The
 * first two share one check of the starting state and one helper that writes the ended state. That
 * helper leaves pendiente_cierre_definitivo at 'S' or 'N', and the final close goes ahead only on
 * 'S'.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { Produccion, ProductionKey } from '../../data/production-records.ts';
import { printFromServer } from '../../equipment/server-printing.ts';
import { kilos } from '../../goods/amounts.ts';
import { changeProducedGoods } from '../../goods/produced-goods.ts';
import { countDetails, nextDetail, pieceLabel, recordDetail } from './details.ts';
import { findArticle, findProduction, isEnded, PRODUCTION, PRODUCTION_KEY, refuseEnded } from './lookup.ts';

/** How a production ends: at once or, where its product is labelled afterwards, in two steps. */
export const productionEnd: Family = (api, data) => {
  // Refuses a production with finalizada 'S' even while it waits for its final labels, so neither
  // of the two ending routes can run twice on it.
  const startedProduction = (key: ProductionKey) => {
    const production = findProduction(data, key);
    refuseEnded(production);
    if (production.pendiente_iniciar === 'S') {
      refuse(409, `La orden de producción ${production.num_prod}_${production.num_lin} no se ha iniciado`);
    }
    return production;
  };

  // Changes the record in place, inside the callback of changeProducedGoods. A real weight that is
  // missing or not a number is stored as zero kilograms.
  const end = (production: Produccion, realWeight: string | undefined, isLabelledLater = false) =>
    changeProducedGoods(data, production, () =>
      Object.assign(production, {
        ...{ finalizada: 'S', pausada: 'N', idBalanza: '0', nombre_balanza: '' },
        pendiente_cierre_definitivo: isLabelledLater ? 'S' : 'N',
        peso_real: kilos(Number(realWeight) || 0),
      }),
    );

  api.get(`${PRODUCTION}/finalizar${PRODUCTION_KEY}/:articulo`, (c) => {
    end(startedProduction(c.req.param()), c.get('query').peso_real);
    return c.json({ ok: true });
  });

  api.get(`${PRODUCTION}/finalizar-orden-fabricacion${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = startedProduction(c.req.param());
    const { unidades, peso, numlabels, idImpresora, peso_real } = c.get('query');
    const { etiquetar_despues_cerrar_prod: after, tipo_etiqueta_orden_fabricacion: label } = findArticle(
      data,
      production.articulo,
    );
    // Both 'S' and 'X' postpone the labels; with other values the production ends in one step.
    const isLabelledLater = after === 'S' || after === 'X';

    // What is stated covers the pieces that have been weighed already.
    const unweighed = nextDetail(production, {
      peso: kilos(Math.max(Number(peso || 0) - Number(production.peso), 0)),
      unidades: String(Math.max(Number(unidades || 0) - Number(production.unidades), 0)),
      detalle_fake: isLabelledLater ? 'S' : 'N',
    });
    // The label states the whole quantity, the detail only the rest: with 10 kg stated and 7.5 kg
    // weighed, the label says 10 and the new detail holds 2.5.
    const tub = { ...unweighed, peso: kilos(Number(peso) || 0), unidades: unidades ?? '0' };
    const copies = Number(numlabels) || 0;
    // The label is built before anything is recorded, so a refusal here leaves the production
    // open.
    const jobs = copies ? pieceLabel(data, production, tub, idImpresora, label) : [];

    // Where the weighed pieces already reach what is stated, both differences are held at 0 and no
    // empty detail is added.
    if (Number(unweighed.peso) || Number(unweighed.unidades)) {
      recordDetail(data, production, unweighed, copies);
    }
    end(production, peso_real, isLabelledLater);
    // The device prints nothing that a reply to a GET holds.
    printFromServer(Array.from({ length: copies }, () => jobs).flat());
    return c.json({ ok: true });
  });

  api.get(`${PRODUCTION}/cerrar-definitivamente-produccion${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const { peso_real, unidades_reales } = c.get('query');
    // Tells a production that is closed for good from one that never ended; the next check alone
    // would report both as not finished.
    if (isEnded(production)) refuseEnded(production);
    if (production.pendiente_cierre_definitivo !== 'S') {
      refuse(409, `La producción ${production.num_prod}_${production.num_lin} todavía no ha finalizado`);
    }
    // True when just one of the two is given: 4.2 kg without units compares false with true and is
    // refused. With neither, both are stored as zero.
    if (!Number(peso_real) !== !Number(unidades_reales)) {
      refuse(400, 'Hay que indicar el peso real y las unidades reales, o ninguno de los dos');
    }
    changeProducedGoods(data, production, () => {
      Object.assign(production, {
        pendiente_cierre_definitivo: 'N',
        peso_real: kilos(Number(peso_real) || 0),
        unidades_reales: String(Number(unidades_reales) || 0),
      });
      countDetails(production);
    });
    return c.json({ ok: true });
  });
};
