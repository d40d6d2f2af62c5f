import type { Articulo } from '../../data/catalogue.ts';
import type { Escandallo } from '../../data/recipes.ts';
import type { StockLotes } from '../../data/stock.ts';
import { isCounted } from '../produccion/recipe.ts';

/** Small pieces, an egg for one, are counted; what is large, or has no pieces, is weighed. */
const usualMeasure = ({ unidad_medida_base, peso_medio_unid }: Articulo) =>
  unidad_medida_base === '1' && Number(peso_medio_unid) < 0.5 ? 'U' : 'P';

/** An article as an ingredient: its names, its price, and how much of it that price buys (`cxu`). */
export function asIngredient(article: Articulo, tipo_cant = usualMeasure(article)) {
  const isTakenByPiece = isCounted({ tipo_cant });
  const isPricedByPiece = article.unidad_medida_base === '1';
  const pieceWeight = Number(article.peso_medio_unid);
  const bought = isTakenByPiece === isPricedByPiece ? 1 : isTakenByPiece ? 1 / pieceWeight : pieceWeight;
  return {
    art: article.codigo,
    desc_corta: article.desc_corta,
    descripcion_unidad: isPricedByPiece ? 'Unidades' : 'Kilos',
    val_inv_peso: article.art_peso_venta,
    ptje_merma: '0.00',
    peso_medio_unid: article.peso_medio_unid,
    vol_unid: article.vol_unid,
    tipo: tipo_cant,
    situacion: article.situacion,
    cxu: bought.toFixed(3),
    cantidad_por_unidad: tipo_cant === 'UP' ? article.peso_medio_unid : '',
    desc_tipo: isTakenByPiece ? 'Ud.' : 'Kg',
    coste_unid: article.ultimo_coste,
    ultimo_coste: article.ultimo_coste,
    tipo_precio_coste: isPricedByPiece ? '€/Ud.' : '€/Kg',
    tipo_articulo: article.tipo_articulo,
    foto: article.foto_grande,
    foto_grande: article.foto_grande,
  };
}

/** A line as the recipe's editor reads it, with what it costs now. */
export function readLine(line: Escandallo, article: Articulo) {
  const ingredient = asIngredient(article, line.tipo_cant);
  const [cant, cant_neta, merma] = [line.cant, line.cant_neta, line.merma].map(Number);
  const [bought, price] = [ingredient.cxu, ingredient.ultimo_coste].map(Number);
  const coste = bought && price ? ((cant! / bought) * price).toFixed(4) : (line.coste ?? '0.0000');
  return { ...UNUSED, ...line, ...ingredient, cant, cant_neta, merma, coste };
}

/** What the server's records say besides; nobody here makes anything of it. */
const UNUSED = {
  ...{ interv_chupitos: '', factor: 0, precio_base: 0, coste_medio: 0, coste_medio_total: 0 },
  ...{ tipo_escandallo: 0, desc_unidad_medida: '' },
};

/** What a device sends of a line: a new one says nothing of what productions ask. */
export interface SentLine extends Partial<Omit<Escandallo, 'cant' | 'cant_neta' | 'merma'>> {
  art: string;
  cant: number;
  cant_neta: number;
  merma: number;
}

/**
 * A line as it is kept: without what its article says, with whatever else was sent. Productions ask for the lots of a new
 * ingredient if it comes in lots.
 */
export function writeLine(
  sent: SentLine,
  recipe: Articulo,
  article: Articulo,
  lots: readonly StockLotes[],
): Escandallo {
  const known = asIngredient(article);
  const asked = lots.some(({ articulo }) => articulo === article.codigo) ? '1' : '0';
  return {
    ...{ tipo_cant: known.tipo, peso_medio: article.peso_medio_unid, lleva_precinto: article.lleva_precinto },
    ...{ mostrar_articulo: '1', mostrar_lote: asked, mostrar_peso: asked },
    ...{ tipo_escandallo_desc: '', permitir_definir_lote_un_ingrediente: 'N', extra_info: '' },
    ...Object.fromEntries(Object.entries(sent).filter(([name]) => !(name in known))),
    ...{ empresa: recipe.empresa, articulo: recipe.codigo, art_asociado: article.codigo },
    ...{ cant: decimal(sent.cant), cant_neta: decimal(sent.cant_neta), merma: decimal(sent.merma) },
  };
}

/** At least the three decimals of a kilogram, and more where they were given. */
const decimal = (amount: number) => {
  const grams = Number(amount).toFixed(3);
  return Number(grams) === Number(amount) ? grams : String(amount);
};
