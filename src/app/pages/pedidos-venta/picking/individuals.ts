import { computed, inject, Injectable, signal } from '@angular/core';

import { numberOrZero } from '../../../domain/rounding';
import { isComplete } from '../order/line-rules';
import { PickedOrder } from '../order/picked-order';
import { PedidoCentralLinea } from '../pedido-venta';

/** Somebody in the restaurant for whom goods are put into a crate of their own. */
export interface Individuo {
  contacto: number;
  nombre: string;
  /** The server doesn't have all that is to be picked for them. */
  pendiente: boolean;
}

/** The people of an order whose goods are picked for one after the other: nobody, where all of it is picked at once. */
@Injectable()
export class Individuals {
  private readonly picked = inject(PickedOrder);

  /** As the server had them when the order came. */
  private readonly all = signal<readonly Individuo[]>([]);
  readonly pending = computed(() => this.all().filter(({ pendiente }) => pendiente));
  private readonly selected = signal<Individuo | undefined>(undefined);
  readonly chosen = this.selected.asReadonly();
  /** Whose goods were saved although something is missing: there is no more of it. */
  private readonly acceptedShort = signal<ReadonlySet<number>>(new Set());

  /** Somebody is still to be picked for. */
  readonly areInUse = computed(
    () => this.all().length > 1 && this.pending().some(({ contacto }) => !this.acceptedShort().has(contacto)),
  );
  readonly isChoiceDue = computed(() => this.areInUse() && !this.chosen());
  readonly canChange = computed(() => this.pending().length > 1);

  /** Those of the person for whom goods are being picked, or all. */
  readonly lines = computed(() => this.linesOf(this.chosen()));

  /** `lines`: of the order that is picked from now on. */
  begin(lines: readonly PedidoCentralLinea[]): void {
    this.all.set(computeIndividuosFromLineas(lines));
    const [only, ...others] = this.pending();
    this.selected.set(this.areInUse() && !others.length ? only : undefined);
  }

  /** Nobody, until the next one is chosen. */
  choose(individuo?: Individuo): void {
    this.acceptedShort.update((all) => new Set([...all].filter((one) => one !== individuo?.contacto)));
    this.selected.set(individuo);
  }

  /** The server has these lines, as they are. */
  saved(sent: readonly PedidoCentralLinea[]): void {
    const short = sent.filter((line) => !isComplete(line));
    this.acceptedShort.update((all) => new Set([...all, ...short.map(contactOf)]));
  }

  /** With what is picked for the chosen one the order is done. Goods for nobody in particular are picked last. */
  willAllBeComplete(): boolean {
    if (!this.areInUse()) return true;
    return !this.picked.lines().some((line) => {
      const contacto = contactOf(line);
      return contacto !== this.chosen()?.contacto && !this.acceptedShort().has(contacto) && isOpen(line);
    });
  }

  /**
   * For goods that are in somebody's hand: the same lines, whoever is chosen by then; none when nobody was chosen yet, or
   * the order was left.
   */
  linesInHand(): () => readonly PedidoCentralLinea[] | undefined {
    const individuo = this.chosen();
    const isStillOpen = this.isChoiceDue() ? () => false : this.picked.stillOpen();
    return () => (isStillOpen() ? this.linesOf(individuo) : undefined);
  }

  private linesOf(individuo: Individuo | undefined): readonly PedidoCentralLinea[] {
    const lines = this.picked.lines();
    return individuo ? lines.filter((line) => contactOf(line) === individuo.contacto) : lines;
  }
}

/** 0 for goods that are for nobody in particular. */
const contactOf = ({ contacto }: PedidoCentralLinea): number => numberOrZero(contacto);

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
const isOpen = (line: PedidoCentralLinea): boolean => !!line.sin_enviar || !isComplete(line);
