import { articleCode } from '../../../domain/articles/article-name';
import { asksMeasurement } from '../../../domain/articles/article-state';
import { fromJson } from '../../../domain/json';
import { numberOrZero, roundTo } from '../../../domain/rounding';
import { Articulo, EstadoArticulo, Etiqueta } from '../../../models/articulo';
import { EscandalloProduccion } from '../../../models/escandallo';
import { TextKey } from '../../../models/texts';
import { ArticuloProducido } from '../ingredients/summary-escandallo/summary';
import { InicioPesoFijo, NuevoDetalle } from '../produccion-actions';
import {
  Answers,
  askedOf,
  COOKING_FIELDS,
  givenAnswers,
  Problems,
} from '../production-form/production-fields';
import { sizeOf } from '../production-form/unit-size';
import { Producer } from '../start/producer';
import { QualityNumbers } from '../start/set-quality-number/set-quality-number.page';

/** The article that an address carries as JSON; nothing when it holds none. */
export function articleOf(json: string | null): Articulo | undefined {
  const article = fromJson(json) as Articulo | undefined;
  return articleCode({ ...article }) ? article : undefined;
}

/** What somebody states of a production whose units all hold the same. */
export interface PesoFijo {
  quantProduced: number;
  numLabelsPrint: number;
  estado?: EstadoArticulo;
  /** What the state asks to be measured. */
  valor_medicion_1: number | null;
  etiqueta?: Etiqueta;
  lote: string;
  /** What the article asks for besides. */
  answers: Answers;
  /** Given last, where the article asks for it. */
  quality?: QualityNumbers;
}

/** The quantity as its field shows it once it has been left: whole, or with three or four decimals. */
export function parseQuantity(typed: string): string {
  const [, decimals] = typed.split('.');
  if (!decimals) return String(Number(typed));
  return decimals.length < 3 ? Number(typed).toFixed(3) : roundTo(Number(typed), 4).toFixed(4);
}

/** There is no part of a label. */
export const parseLabels = (typed: string): string => String(Math.max(0, Math.trunc(Number(typed))));

const COOKING_LIMITS: Record<string, { missing: TextKey; highest: number; tooHigh: TextKey }> = {
  temperatura_coccion: {
    missing: 'E:MANDATORY_COOKING_TEMPERATURE',
    highest: 500,
    tooHigh: 'E:COOKING_TEMPERATURE_TOO_HIGH',
  },
  tiempo_abatimiento: {
    missing: 'E:MANDATORY_ABATIMIENTO_TIME',
    highest: 5000,
    tooHigh: 'E:ABATIMIENTO_TIME_TOO_LONG',
  },
};

/** What keeps the production from being recorded. */
export function problemsOf(
  article: Articulo,
  estados: readonly EstadoArticulo[],
  { quantProduced, estado, valor_medicion_1, answers }: PesoFijo,
): Problems {
  const problems: Problems = {};
  if (!(quantProduced > 0)) problems.quantProduced = 'E:MANDATORY_QUANTITY';
  if (estados.length && !estado) problems.estado = 'E:MANDATORY_ARTICLE_STATE';
  if (asksMeasurement(estado) && valor_medicion_1 === null) {
    problems.valor_medicion_1 = 'E:MANDATORY_MEASUREMENT';
  }

  if (article.articulo_varios_produccion === 'S') {
    const isDescribed = !!String(answers.descripcion_articulo ?? '').trim();
    const keeps = numberOrZero(answers.caducidad_dias) > 0;
    // A state brings its own shelf life.
    if (estado && !isDescribed) problems.descripcion_articulo = 'E:MANDATORY_ARTICLE_DESC';
    if (!estado && !(isDescribed && keeps)) {
      const missing = isDescribed ? 'caducidad_dias' : 'descripcion_articulo';
      problems[missing] = 'E:MANDATORY_ARTICLE_DESC_AND_EXPIRE_DATE';
    }
  }

  for (const { name } of askedOf(article, COOKING_FIELDS)) {
    const { missing, highest, tooHigh } = COOKING_LIMITS[name]!;
    const value = numberOrZero(answers[name]);
    if (value <= 0) problems[name] = missing;
    else if (value > highest) problems[name] = tooHigh;
  }
  return problems;
}

/** What the production begins with; what was not asked or not typed is left out. */
export const inicioOf = (
  { initialQualityNumber }: Articulo,
  { estado, valor_medicion_1, lote, answers, quality }: PesoFijo,
  producer: Producer,
): InicioPesoFijo => ({
  idBalanza: 0,
  ...producer,
  ...(asksMeasurement(estado) && {
    valor_medicion_1,
    descripcion_medicion_1: estado?.descripcion_medicion,
  }),
  ...givenAnswers(answers),
  num_calidad_inicial: initialQualityNumber,
  estado_articulo: estado?.codigo,
  num_calidad_final: quality?.qualityNumber,
  num_calidad_defectuosos: quality?.defectiveQualityNumbers,
  lote: lote.trim() || undefined,
  origin: 'save-production-etiquetas-peso-articulo',
});

/** The article as its summary shows it. */
export const producedOf = (
  article: Articulo,
  { quantProduced, numLabelsPrint, estado, answers }: PesoFijo,
): ArticuloProducido => ({
  ...article,
  quantProduced,
  numLabelsPrint,
  estado,
  oven: answers.ostrabel_horno,
  descongelacion: answers.ostrabel_orden_descongelacion,
});

/** All that was produced, as one detail with its labels. */
export const detalleOf = (
  article: Articulo,
  { quantProduced, numLabelsPrint, estado, etiqueta }: PesoFijo,
  idImpresora: string | undefined,
): NuevoDetalle => ({
  cajas: 0,
  cantidad_etiquetas_imprimir: numLabelsPrint,
  unidades: quantProduced,
  peso: sizeOf(article, quantProduced),
  estado_articulo: estado?.codigo ?? null,
  idImpresora,
  idEtiqueta: etiqueta?.codigo,
  origin: 'save-production-detail-etiquetas-peso-articulo',
});

/** An ingredient with what the production has taken of it: just what the recipe says. */
export const lineaOf = (line: EscandalloProduccion): EscandalloProduccion => ({
  ...line,
  cantidad_teorica: line.cantidad_total_restar,
  cantidad_restada: line.cantidad_total_restar,
  cantidad_merma_teorica: line.merma_restar,
  cantidad_merma_real: line.merma_restar,
});
