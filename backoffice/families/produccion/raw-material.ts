/*
 * These routes read and change what a production takes, from whole ingredients down to single
 * lots. Most changes go through the raw material helpers, while the PUT for one ingredient writes
 * two totals straight onto its line. In the paths materia_prima names the ingredient and articulo
 * the product; the latter stays in the key, so findProduction also checks that it fits the
 * production.
 */
import type { Family } from '../../api/family.ts';
import { refuseMissing } from '../../api/refusal.ts';
import type { LoteRestado } from '../../data/production-records.ts';
import { ingredient, type RawMaterialLine } from '../../data/taken-lots.ts';
import { kilos } from '../../goods/amounts.ts';
import { changeRawMaterial, shortages, stateRawMaterial, takeRawMaterial } from '../../goods/raw-material.ts';
import { asChanged, findProduction, PRODUCTION, PRODUCTION_KEY, type Code } from './lookup.ts';
import { isCounted } from './recipe.ts';

/**
 * The fields that a stated quantity stores along with it, each turned into kilograms; a missing
 * one becomes zero.
 */
const SAVED = ['cantidad_teorica', 'cantidad_merma_teorica', 'cantidad_merma_real'] as const;

/** What a production takes. */
export const productionRawMaterial: Family = (api, data) => {
  api.get(`${PRODUCTION}/MateriaPrima/lotes${PRODUCTION_KEY}/:materia_prima/:articulo`, (c) => {
    const { materia_prima: wanted, ...key } = c.req.param();
    const taken = findProduction(data, key).materia_prima.filter(({ articulo }) => articulo === wanted);
    // Sealed pieces stand in the recipe line itself.
    return c.json(taken.flatMap(({ lotes }) => lotes.filter(({ precinto }) => !precinto)));
  });

  api.post(`${PRODUCTION}/update-materia-prima${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const { materia_prima } = c.get('body') as { materia_prima: RawMaterialLine[] };
    takeRawMaterial(data, production, materia_prima);
    // Shortages are worked out after the raw material has been taken, and they are reported with
    // the changed production instead of refusing it.
    return c.json({ ...asChanged(data, production), errores_mat_prima: shortages(data, production) });
  });

  api.put(`${PRODUCTION}/MateriaPrima${PRODUCTION_KEY}/:materia_prima/:articulo`, (c) => {
    const { materia_prima: wanted, ...key } = c.req.param();
    const taken =
      findProduction(data, key).materia_prima.find(({ articulo }) => articulo === wanted) ??
      refuseMissing('ProduccionMateriaPrima');
    const totals = c.get('body') as { cantidad_restada: number; unidades_en_articulos_peso: number };
    // Replaces the two totals as they were sent; the lots of the line are not adjusted to them.
    taken.cantidad_restada = kilos(totals.cantidad_restada);
    taken.unidades_en_articulos_peso = String(totals.unidades_en_articulos_peso);
    return c.json(taken);
  });

  /** What an ingredient came to, in kilograms, or in pieces where the recipe counts it. */
  api.post(`${PRODUCTION}/MateriaPrima${PRODUCTION_KEY}/:materia_prima/:articulo`, (c) => {
    const { materia_prima: wanted, ...key } = c.req.param();
    const production = findProduction(data, key);
    // The recipe line decides whether the stated quantity is read as pieces or as kilograms, so an
    // ingredient outside the recipe is refused.
    const line =
      data.recipes.find(
        ({ articulo, art_asociado }) => articulo === key.articulo && art_asociado === wanted,
      ) ?? refuseMissing('Escandallo');
    const body = c.get('body') as Record<(typeof SAVED)[number] | 'cantidad_restada', Code>;
    stateRawMaterial(data, production, wanted, Number(body.cantidad_restada) || 0, {
      isCounted: isCounted(line),
      saved: Object.fromEntries(SAVED.map((name) => [name, kilos(Number(body[name]) || 0)])),
    });
    return c.json({ ok: true });
  });

  api.put(`${PRODUCTION}/MateriaPrima/Lote/multiple${PRODUCTION_KEY}/:materia_prima/:articulo`, (c) => {
    const { materia_prima: wanted, ...key } = c.req.param();
    // The list of lots sits in a field that is itself called body, inside the request body.
    const { body } = c.get('body') as { body: LoteRestado[] };
    // The callback gets the present lines and returns the new ones; it must not alter the old ones
    // itself.
    changeRawMaterial(data, findProduction(data, key), (before) => {
      const line =
        before.find(({ articulo }) => articulo === wanted) ?? refuseMissing('ProduccionMateriaPrima');
      // Works on a copy, so an unknown lot halfway through the list refuses the call with the
      // stored lots still unchanged.
      const lots = structuredClone(line.lotes);
      for (const { num_lote, pesoVolRestado, unidRestadas } of body) {
        const lot =
          lots.find((one) => one.num_lote === String(num_lote)) ??
          refuseMissing('ProduccionMateriaPrimaLote');
        // Brought into the stored form first, so a mere difference in notation does not count as a
        // new weight and the single weights survive.
        const peso = kilos(Number(pesoVolRestado) || 0);
        // The single weights no longer say what was taken.
        if (peso !== lot.pesoVolRestado) Object.assign(lot, { cantidad_pesos: '0', pesos_desglose_json: '' });
        Object.assign(lot, { pesoVolRestado: peso, unidRestadas: String(Number(unidRestadas) || 0) });
      }
      // The fields from ingredient, made from the changed lots, override those of the old line,
      // which is then marked as entered by hand.
      const changed = { ...line, ...ingredient(wanted, lots), cantidad_materia_prima_manual: '1' };
      // Swaps the line by identity and keeps the order of the others.
      return before.map((one) => (one === line ? changed : one));
    });
    return c.json({ ok: true });
  });
};
