import { refuse } from '../../api/refusal.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { detail, isSame, type Produccion } from '../../data/production-records.ts';
import { withNotes, type LabelJob } from '../../equipment/label-jobs.ts';
import { kilos } from '../../goods/amounts.ts';
import { ofLabel, pieceLabel } from '../produccion/details.ts';
import { isLive, type Code } from '../produccion/lookup.ts';

interface LotLabel {
  /** A subproduct, where it is not for what the production was about. */
  articulo?: string;
  /** Kilograms, which name the piece; 0 for the first that has been weighed. */
  peso?: number;
  copies: number;
  printer: Code;
  /** 0 for the one that the article has. */
  label?: Code;
  notes: string[];
}

const MOST_COPIES = 5000;

/** More labels for goods that have been produced. */
export function lotLabels(
  data: RestaurantGroup,
  production: Produccion,
  { articulo = production.articulo, peso, copies, printer, label, notes }: LotLabel,
): LabelJob[] {
  const subproduct = data.producedSubproducts.find(
    (one) => isSame(one, production) && one.art_asociado === articulo,
  );
  const pieces = articulo === production.articulo ? production.detalles : (subproduct?.detalles ?? []);
  const allWeighed = pieces.filter((piece) => isLive(piece) && Number(piece.peso) > 0);
  const weighed = allWeighed.find((piece) => Number(piece.peso) === peso) ?? allWeighed[0];
  const piece = weighed
    ? { ...weighed, ...ofLabel(weighed) }
    : detail('0', articulo, { peso: kilos(0), unidades: '0' });
  const jobs = pieceLabel(
    withNotes(data, notes),
    production,
    peso ? { ...piece, peso: kilos(peso) } : piece,
    printer,
    label,
  );
  return Array.from({ length: copies }, () => jobs).flat();
}

export function readCopies(copies: Code, least = 1): number {
  const count = Number(copies ?? NaN);
  return Number.isInteger(count) && count >= least && count <= MOST_COPIES
    ? count
    : refuse(400, 'El número de etiquetas no es válido');
}

/** A date as people write it, from one as records hold it. */
export const expiry = (date: string): string => `Caduca ${date.split('-').reverse().join('/')}`;
