import { isGiven } from '../../../domain/rounding';
import { Articulo } from '../../../models/articulo';
import { Numeric } from '../../../models/numeric';
import { TextKey } from '../../../models/texts';

type Name =
  | 'descripcion_articulo'
  | 'caducidad_dias'
  | 'ostrabel_horno'
  | 'ostrabel_orden_descongelacion'
  | 'temperatura_coccion'
  | 'tiempo_abatimiento';

/** Something that an article can ask to be told of its production. */
export interface ProductionField {
  /** As the server calls it. */
  name: Name;
  text: TextKey;
  /** The field of the article that asks for it with "S". */
  flag: keyof Articulo;
  kind: 'text' | 'amount';
}

/** What has been typed, by the names of the fields. */
export type Answers = Readonly<Partial<Record<Name, Numeric>>>;

/** What is missing or wrong, by the names of the fields. */
export type Problems = Partial<
  Record<Name | 'quantProduced' | 'estado' | 'valor_medicion_1', TextKey | undefined>
>;

const field = (
  name: Name,
  text: TextKey,
  flag: keyof Articulo,
  kind: ProductionField['kind'],
): ProductionField => ({
  name,
  text,
  flag,
  kind,
});

/** What the labels say besides. */
export const LABEL_FIELDS: readonly ProductionField[] = [
  field('descripcion_articulo', 'ARTICLE_DESCRIPTION', 'articulo_varios_produccion', 'text'),
  field('caducidad_dias', 'EXPIRATION_DAYS', 'articulo_varios_produccion', 'amount'),
  field('ostrabel_horno', 'OVEN', 'ostrabel_produccion_pedir_horno', 'text'),
  field(
    'ostrabel_orden_descongelacion',
    'DESCONGELACION',
    'ostrabel_produccion_pedir_orden_descongelacion',
    'text',
  ),
];

/** How it was cooked and chilled. */
export const COOKING_FIELDS: readonly ProductionField[] = [
  field('temperatura_coccion', 'COOKING_TEMPERATURE', 'produccion_pedir_temperatura_coccion', 'amount'),
  field('tiempo_abatimiento', 'ABATIMIENTO_TIME', 'produccion_pedir_tiempo_abatimiento', 'amount'),
];

export const askedOf = (article: Articulo, fields: readonly ProductionField[]): ProductionField[] =>
  fields.filter(({ flag }) => article[flag] === 'S');

/** The answers to send: an empty field says nothing. */
export const givenAnswers = (answers: Answers): Answers =>
  Object.fromEntries(Object.entries(answers).filter(([, answer]) => isGiven(answer)));
