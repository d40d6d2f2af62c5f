import { computed, inject, Injectable, signal } from '@angular/core';

import { DrawnRows } from '../../../../components/lists/drawn-rows';
import { searchable } from '../../../../domain/formats';
import { hasQuantity, LineaNueva } from '../order/new-line';
import { NewOrderWork } from '../order/new-order-work';
import { isSearched } from '../search-term';

/** The lines of a new order as they are listed: all, those that are looked for, or those that are ordered. */
@Injectable()
export class ListedLines {
  private readonly order = inject(NewOrderWork).order;
  private readonly lines = computed(() => this.order()?.lines ?? []);

  private readonly text = signal('');
  readonly term = this.text.asReadonly();
  private readonly isCartAsked = signal(false);
  /** What was ordered when a quantity was left last: a line stays in sight while somebody empties it to type anew. */
  private readonly inCart = signal<ReadonlySet<number>>(new Set());
  /** Without anything ordered all lines show again. */
  readonly isCartOnly = computed(() => this.isCartAsked() && this.inCart().size > 0);

  /** Each with its place in the order. */
  readonly all = computed(() => {
    const rows = this.lines().map((line, id) => ({ id, line }));
    const term = searchable(this.text().trim());
    if (isSearched(term))
      return rows.filter(({ line }) => searchedText(line).includes(term) || hasCode(line, term));
    return this.isCartOnly() ? rows.filter(({ id }) => this.inCart().has(id)) : rows;
  });
  /** Another search begins at the top; a quantity that is typed changes nothing. */
  readonly rows = new DrawnRows(this.all, this.text, 20);

  search(term: string): void {
    this.text.set(term);
    if (term.trim()) this.isCartAsked.set(false);
  }

  showHideCart(): void {
    this.isCartAsked.update((isAsked) => !isAsked);
    this.text.set('');
    this.countCart();
  }

  countCart(): void {
    this.inCart.set(new Set(this.lines().flatMap((line, id) => (hasQuantity(line) ? [id] : []))));
  }

  /** All of them up to this one are to be there. */
  showAllTo(id: number): void {
    this.search('');
    this.isCartAsked.set(false);
    this.rows.drawTo(id);
  }
}

/** Somebody has read it into the field. */
const hasCode = ({ codigoEanAsignado }: LineaNueva, term: string): boolean =>
  codigoEanAsignado?.cod_ean === term;

/** What can be looked for of a line, made once: only quantities change while somebody types. */
function searchedText({ articulo, extra_data }: LineaNueva): string {
  const { descri, cod_art_prov, proveedor_nombre } = extra_data;
  let text = SEARCHED.get(extra_data);
  if (text === undefined) {
    text = searchable([descri, articulo, cod_art_prov, proveedor_nombre].join('\n'));
    SEARCHED.set(extra_data, text);
  }
  return text;
}
const SEARCHED = new WeakMap<object, string>();
