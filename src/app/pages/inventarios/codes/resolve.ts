import { BarcodeData, getCodigosBarraPosibles } from '../../../domain/barcodes/barcode';
import { listOf } from '../../../domain/list';
import { whole } from '../counts/amounts';
import { ArticuloDeCodigo, CodigosEan, ValidacionInventario } from '../inventario';

/** What a code that was read means in an inventory. */
interface CodeMeaning {
  /** The line that it means, several to choose from, or none. */
  lines: readonly ValidacionInventario[];
  /** Why there is none, or what has to be known of the one; nothing where that goes without saying. */
  notice?: string;
}

/**
 * Lines are found by their own barcodes, or by the label that a production gave a piece. `codes` knows the articles that
 * the inventory lacks as well; there may be none without a connection.
 */
export function meaningOf(
  data: BarcodeData,
  lines: readonly ValidacionInventario[],
  codes?: CodigosEan,
): CodeMeaning {
  const code = getCodigosBarraPosibles(data.codEan).find((one) => codes && Object.hasOwn(codes, one));
  const articles = (code && codes?.[code]) || [];
  const withdrawn = articles.filter(({ situacion }) => situacion !== 'A');
  // Something may be left of a withdrawn article; where others share its code, those are meant.
  const passedOver = articles.length > 1 ? withdrawn.map(({ cod_art }) => cod_art) : [];

  const produced = productionLabel(data)?.articulo;
  const found = lines.filter(
    (line) =>
      (line.articulo === produced || barcodeOf(line, data.codEan, data.codEan13)) &&
      !passedOver.includes(line.articulo),
  );
  if (!found.length) return { lines: [], notice: codes && whyNone(data.codEan, codes, code) };
  const [article] = articles.length === 1 ? withdrawn : [];
  return { lines: found, notice: article && `${assigned(code, article)} está desactivado` };
}

/** The code as the barcodes have it says more than that there is no such line. */
function whyNone(read: string, codes: CodigosEan, code?: string): string | undefined {
  if (!Object.keys(codes).length) return NO_BARCODES;
  if (!code) return read && `El código de barras "${read}" no está asignado a ningún artículo`;
  const [article, ...others] = codes[code] ?? [];
  if (!article) return undefined;
  if (!others.length) return `${assigned(code, article)} no está en este inventario`;
  return [article, ...others].some(({ situacion }) => situacion === 'A')
    ? `El código de barras "${code}" está asignado a varios artículos, pero ninguno está en este inventario`
    : `Todos los artículos encontrados que estan asociados al código de barras ${code} están desactivados`;
}

const NO_BARCODES = 'NO SE HA RECUPERADO NINGUN CÓDIGO DE BARRAS';
const assigned = (code = '', { cod_art, nombre }: ArticuloDeCodigo) =>
  `El código de barras "${code}" está asignado al artículo "${nombre}" (${cod_art}) pero este artículo`;

/** What a reading says of the goods, beside their article. */
interface ReadAmounts {
  /** Kilograms; 0 where it names none. */
  peso: number;
  lote: string;
  /** Units that it stands for; 0 where it doesn't say. */
  cantidad: number;
}

export function amountsOf(data: BarcodeData, line: ValidacionInventario): ReadAmounts {
  const { gs1128, codEan } = data;
  const own = barcodeOf(line, codEan);
  return {
    peso: gs1128 ? gs1128.peso : (productionLabel(data)?.peso ?? 0),
    lote: gs1128?.lote ?? '',
    cantidad: whole(gs1128?.cantidad) || whole(own?.unidades),
  };
}

/** A piece that was produced here has its article and its grams in its code. */
function productionLabel({ codEan13 }: BarcodeData): { articulo: string; peso: number } | undefined {
  const [, articulo, grams] = /^26(\d{5})(\d{5})\d$/.exec(codEan13) ?? [];
  if (!articulo) return undefined;
  // A single gram stands for no weight.
  return { articulo: String(Number(articulo)), peso: Number(grams) === 1 ? 0 : Number(grams) / 1000 };
}

/** The one of its barcodes that was read. They are kept with their check digit or without. */
function barcodeOf({ cods_ean }: ValidacionInventario, ...read: string[]) {
  const wanted = read.filter(Boolean).map(withoutCheckDigit);
  return listOf<Barcode>(cods_ean).find(
    ({ cod_ean }) => wanted.includes(cod_ean) || wanted.includes(withoutCheckDigit(cod_ean)),
  );
}
type Barcode = NonNullable<ValidacionInventario['cods_ean']>[number];

/** One with letters has none, nor has a code that is longer than that of a box. */
function withoutCheckDigit(code: string): string {
  if (!/^\d{7,14}$/.test(code)) return code;
  return code.slice(0, code.length > 13 ? 13 : code.length > 8 ? 12 : 7);
}
