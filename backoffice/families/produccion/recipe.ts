import type { Family } from '../../api/family.ts';
import type { Escandallo } from '../../data/recipes.ts';
import { kilos } from '../../goods/amounts.ts';
import { baseUnit } from '../articles.ts';
import { linesOf } from '../recetas/lookup.ts';
import { findArticle, findProduction, PRODUCTION, PRODUCTION_KEY } from './lookup.ts';

/** The unit in which people read an amount, and how many of them make one of the stock's. */
const SHOWN: Record<string, [unit: string, factor: number]> = {
  P: ['GR', 1000],
  UP: ['GR', 1000],
  UV: ['CL', 100],
};

export const isCounted = ({ tipo_cant }: Pick<Escandallo, 'tipo_cant'>): boolean =>
  tipo_cant === 'U' || tipo_cant === 'SU';

/**
 * The recipe of a production, worked out for a quantity in the article's base unit: the one named, else what was
 * produced, else what is planned. What is taken and given back goes in the stock's unit, the rest as people read it.
 */
export const productionRecipe: Family = (api, data) => {
  api.get(`${PRODUCTION}/escandallo${PRODUCTION_KEY}/:articulo`, (c) => {
    const production = findProduction(data, c.req.param());
    const article = findArticle(data, production.articulo);
    const byUnit = article.unidad_medida_base === '1';
    const produced = byUnit ? production.unidades : production.peso;
    const planned = byUnit ? production.unidades_previstas : production.kilos_previstos;
    const quantity = Number(c.get('query').peso) || Number(produced) || Number(planned);
    const base = Number(article.cantidad_escandallo_base) || 1;

    return c.json(
      linesOf(data, production.empresa, production.articulo).map((line) => {
        const { codigo, desc_corta, desc_front } = findArticle(data, line.art_asociado);
        const [sufijo_tipo, factor] = SHOWN[line.tipo_cant] ?? ['UDS', 1];
        const shown = (amount: number) => String(Number((amount * factor).toFixed(2)));
        const net = Number(line.cant_neta) / base;
        const waste = (Number(line.merma) / base) * quantity;
        const taken = production.materia_prima.find(({ articulo }) => articulo === codigo);
        // The app lays this over what was taken: a field too many here hides one of that.
        return {
          ...{ codigo, desc_corta, desc_front, nombre: desc_corta },
          mostrar_peso: line.mostrar_peso === '1' ? '1' : '',
          escandallo_manual_produccion: article.escandallo_manual_produccion,
          lotes_proveedor_produccion: article.lotes_proveedor_produccion,
          cantidad: line.cant,
          tipo_cantidad: line.tipo_cant,
          sufijo_tipo,
          desc_umb_articulo: baseUnit(data, article),
          cantidad_neta_teorica_por_unid: shown(net),
          cantidad_neta_teorica_por_peso: shown(net * quantity),
          cantidad_teorica_por_peso: shown(net * quantity + waste),
          cantidad_teorica: shown(net * quantity + waste),
          merma: shown(waste),
          cantidad_merma_teorica: shown(waste),
          cantidad_merma_real: shown(waste),
          cantidad_total_restar: kilos(net * quantity + waste),
          merma_restar: kilos(waste),
          cantidad_restada:
            (isCounted(line) ? taken?.unidades_en_articulos_peso : taken?.cantidad_restada) ?? '0.000',
          cantidad_materia_prima_manual: taken?.cantidad_materia_prima_manual ?? '',
        };
      }),
    );
  });
};
