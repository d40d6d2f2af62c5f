import type { Articulo } from '../models/articulo';
import type { ClaveProduccion, Produccion, ProduccionDetalle } from '../models/produccion';
import { sum } from './rounding';

/** A production's lot as people read it. */
export const shownLot = ({
  lote,
  lote_formateado,
}: Partial<Pick<Produccion, 'lote' | 'lote_formateado'>>): string => lote_formateado || lote || '';

/** What a typed lot may be in its record, the likelier first: labels print it in groups, which the record lacks. */
export const lotSpellings = (lot: string): string[] => [
  ...new Set([lot, lot.replace(/[\s./-]/g, '') || lot]),
];

/** What a question about a production calls it. */
export const nameOf = (production: Pick<Produccion, 'articulo' | 'lote' | 'lote_formateado'>): string =>
  [production.articulo.desc_corta, shownLot(production)].filter(Boolean).join(' · ');

/** A production's name in lists and stores. */
export const keyOf = ({ empresa, restaurante, num_prod, num_lin }: ClaveProduccion): string =>
  [empresa, restaurante, num_prod, num_lin].join('/');

/** Its order and line, as lists show them. */
export const orderNumber = ({ num_prod, num_lin }: ClaveProduccion): string =>
  `(Prod. ${num_prod}_${num_lin})`;

/** Pieces that have been taken back stay in the list. */
export const isLive = ({ anulada }: ProduccionDetalle): boolean => anulada !== 'S';

/** What the pieces come to. */
export const totalsOf = (pieces: readonly ProduccionDetalle[]): { peso: number; unidades: number } => ({
  peso: sum(pieces.map(({ peso }) => peso)),
  unidades: sum(pieces.map(({ unidades }) => unidades)),
});

/**
 * A production as an address carries it. The next page reads its pieces again: with hundreds of them the address would
 * be longer than a server takes when the page is loaded anew.
 */
export const forAddress = ({ detalles, ...production }: Produccion): Produccion => ({
  ...production,
  ...(detalles && totalsOf(detalles.filter(isLive))),
  materia_prima: undefined,
});

/** Made by choosing among sealed pieces. */
export const isSelection = ({ produccion_es_producto_seleccion }: Partial<Articulo>): boolean =>
  produccion_es_producto_seleccion === 'S';

/** The tub gets one label once the production has been closed. */
export const isLabelledAfterClosing = ({ etiquetar_despues_cerrar_prod: after }: Partial<Articulo>) =>
  after === 'S' || after === 'X';

/** Somebody states how many pieces there are, and each gets a label. */
export const isLabelledByPiece = (article: Partial<Articulo>): boolean =>
  !isLabelledAfterClosing(article) && article.lleva_etiqueta_peso === 'Z';

/** An order of manufacture ends with stated quantities in place of weighed pieces. */
export const isOrdenFabricacion = ({
  pendiente_iniciar,
  articulo,
}: Pick<Produccion, 'pendiente_iniciar' | 'articulo'>): boolean =>
  pendiente_iniciar === 'N' && (isLabelledAfterClosing(articulo) || articulo.lleva_etiqueta_peso === 'Z');

/** What is weighed of it gets its final labels later. */
export const isLabelledLater = (production: Pick<Produccion, 'pendiente_iniciar' | 'articulo'>): boolean =>
  isOrdenFabricacion(production) ||
  (production.pendiente_iniciar === 'N' && production.articulo.lleva_etiqueta_peso === 'F');

/** A scale holds it: "0", 0 and nothing all mean none. */
export const isOnScale = ({ idBalanza }: Pick<Produccion, 'idBalanza'>): boolean =>
  !!idBalanza && String(idBalanza) !== '0';

/** Somebody is weighing it, here or on another device. */
export const isBeingWeighed = (production: Pick<Produccion, 'idBalanza' | 'pausada'>): boolean =>
  isOnScale(production) && production.pausada === 'N';

/** A scale as messages name it. */
export const scaleText = ({ nombre, codigo }: { nombre?: string; codigo?: unknown }): string =>
  `${nombre ? `"${nombre}"` : ''} (Cód. TOV: ${String(codigo)})`;

/** The same for the scale that holds a production; "" for none. */
export const heldScaleText = (production: Pick<Produccion, 'idBalanza' | 'nombre_balanza'>): string =>
  isOnScale(production) ? scaleText({ nombre: production.nombre_balanza, codigo: production.idBalanza }) : '';
