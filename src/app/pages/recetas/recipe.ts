import { Numeric } from '../../models/numeric';

/** What an article is made of, as the back office has it. What it says besides goes back as it came. */
export interface Recipe {
  /** How much of the article comes of it, in its base unit; null while its field is empty. */
  cantidad_escandallo_base: number | null;
  desc_unidad_medida_base: string;
  preparacion: string;
  /** File name of its picture; "" for none. */
  foto_grande: string;
}

/** An article as the back office describes it for a recipe. What is unknown here goes back as it came. */
export interface IngredientArticle {
  desc_corta: string;
  descripcion_unidad: unknown;
  val_inv_peso: unknown;
  ptje_merma: unknown;
  peso_medio_unid: unknown;
  vol_unid: unknown;
  tipo: unknown;
  situacion: unknown;
  /** Quantity for each cost unit: costs are divided by it. */
  cxu: Numeric;
  cantidad_por_unidad: Numeric;
  /** The unit of its quantities. */
  desc_tipo: string;
  coste_unid: unknown;
  /** Of one cost unit, in euros. */
  ultimo_coste: Numeric;
  /** The cost unit. */
  tipo_precio_coste: string;
  /** File name of its picture; "" for none. */
  foto_grande: string;
}

/** A line of a recipe. */
export interface RecipeIngredient extends IngredientArticle {
  /** Its article: a recipe has it once. */
  art: string;
  /** What is taken of it: what goes into the dish together with what is thrown away. */
  cant: Numeric;
  cant_neta: Numeric;
  merma: Numeric;
  /** Of the whole line, in euros: a decimal number as a text. */
  coste: string;
  /** A note for who cooks. */
  extra_info: string;
  /** "V": it is itself sold. */
  tipo_articulo: string;
  foto: string;

  interv_chupitos: unknown;
  factor: unknown;
  coste_medio_total: unknown;
  coste_medio: unknown;
  precio_base: unknown;
  articulo: unknown;
  tipo_escandallo: unknown;
  desc_unidad_medida: unknown;
}

/** A recipe with its lines, as it is read and sent. */
export interface WholeRecipe {
  recipe: Recipe;
  ingredients: readonly RecipeIngredient[];
}

/** An article as a line of a recipe that takes nothing of it yet. */
export const newIngredient = (art: string, article: IngredientArticle): RecipeIngredient => ({
  extra_info: '',
  art,
  desc_corta: article.desc_corta,
  descripcion_unidad: article.descripcion_unidad,
  interv_chupitos: '',
  factor: 0,
  val_inv_peso: article.val_inv_peso,
  ptje_merma: article.ptje_merma,
  peso_medio_unid: article.peso_medio_unid,
  vol_unid: article.vol_unid,
  tipo: article.tipo,
  situacion: article.situacion,
  cxu: article.cxu,
  cantidad_por_unidad: article.cantidad_por_unidad,
  desc_tipo: article.desc_tipo,
  coste: '0',
  coste_medio_total: 0,
  coste_unid: article.coste_unid,
  ultimo_coste: article.ultimo_coste,
  coste_medio: 0,
  precio_base: 0,
  tipo_precio_coste: article.tipo_precio_coste,
  tipo_articulo: '',
  articulo: 0,
  tipo_escandallo: 0,
  desc_unidad_medida: '',
  cant: 0,
  cant_neta: 0,
  merma: 0,
  foto: article.foto_grande,
  foto_grande: article.foto_grande,
});
