import { searchable } from '../../domain/formats';
import { ArticuloConCodigos, BarcodeAssignment } from '../../models/barcode-assignment';
import { CodigoEan } from '../../models/pedido-compra';

/**
 * Whether a refusal says that this article has the barcode already. It names the article that has it: its code must
 * stand there as a number of its own, and not within the barcode.
 */
export function isItsOwnAlready(refusal: string, { article, codigoEAN }: BarcodeAssignment): boolean {
  const [, named] = /ya.*?existe.*?codigo.*?ean(.*)/s.exec(searchable(refusal)) ?? [];
  const others = named?.replaceAll(searchable(codigoEAN), ' ').split(/[^\p{L}\d]+/u);
  return !!others?.includes(searchable(article));
}

/** The barcodes that an article has in an order; else those that it came with. */
export function barcodesOf({ codigo, cod_ean }: ArticuloConCodigos, ordered: readonly CodigoEan[]): string[] {
  const own = ordered.filter(({ cod_art }) => cod_art === codigo);
  return (own.length ? own : cod_ean).map(codeOf);
}

/** Writes what the article has been given into the records of whoever asked for it. */
export function join(article: ArticuloConCodigos, ordered: CodigoEan[], barcode: CodigoEan): void {
  const { cod_art, cod_ean } = barcode;
  if (!article.cod_ean.map(codeOf).includes(cod_ean)) article.cod_ean.push(cod_ean);
  if (!ordered.some((other) => other.cod_art === cod_art && other.cod_ean === cod_ean)) ordered.push(barcode);
  article.class = 'success';
}

const codeOf = (entry: ArticuloConCodigos['cod_ean'][number]): string =>
  typeof entry === 'string' ? entry : (entry.ean ?? entry.cod_ean ?? '');
