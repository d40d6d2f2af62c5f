import { numberOrZero } from '../../../domain/rounding';
import { isComplete } from '../picked/line-rules';
import { PedidoCentralLinea } from '../pedido-venta';

/** Somebody in the restaurant for whom goods are put into a crate of their own. */
export interface Individuo {
  contacto: number;
  nombre: string;
  /** The server doesn't have all that is to be picked for them. */
  pendiente: boolean;
}

/** 0 for goods that are for nobody in particular. */
export const contactOf = ({ contacto }: PedidoCentralLinea): number => numberOrZero(contacto);

/** By their names. */
export function computeIndividuosFromLineas(lines: readonly PedidoCentralLinea[]): Individuo[] {
  const individuos = new Map<number, Individuo>();
  for (const line of lines) {
    const contacto = contactOf(line);
    if (!contacto) continue;
    const { nombre = line.nombre_contacto || String(contacto), pendiente = false } =
      individuos.get(contacto) ?? {};
    individuos.set(contacto, { contacto, nombre, pendiente: pendiente || isOpen(line) });
  }
  return [...individuos.values()].sort(
    (a, b) => a.nombre.localeCompare(b.nombre, 'es', { numeric: true }) || a.contacto - b.contacto,
  );
}

/** It isn't complete on the server. */
export const isOpen = (line: PedidoCentralLinea): boolean => !!line.sin_enviar || !isComplete(line);
