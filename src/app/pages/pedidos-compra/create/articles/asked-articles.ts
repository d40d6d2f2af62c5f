import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { Subject } from 'rxjs';

import { SCANNER } from '../../../../components/barcode-reader/stray-scans';
import { amountIn } from '../../../../components/fields/amount-field';
import { inTurn } from '../../../../domain/in-turn';
import { pause } from '../../../../domain/pause';
import { isGiven } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { LogService } from '../../../../services/log.service';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { isUnreached } from '../../../../services/server/api-error';
import { QueryParams } from '../../../../services/server/api.service';
import { Connection } from '../../../../services/server/connection';
import { Texts } from '../../../../services/texts';
import { ArticuloCompra, PedidosCompraService } from '../../pedidos-compra.service';
import { PedidoGuardado } from '../order/kept-order';
import { AskedArticle } from '../order/new-order';
import { NewOrderWork } from '../order/new-order-work';
import { quantityFields } from '../order/quantity-fields';

const asked = (name: string, query: QueryParams, { typed = '', refusal = '' } = {}): AskedArticle => ({
  name,
  query,
  typed: signal(typed),
  refusal: signal(refusal),
});

/** An article that has come. */
export interface AddedArticle {
  /** Its place in the order. */
  id: number;
  typed: string;
}

/**
 * Adds articles to an order that began empty: one after another, however fast they are asked for. Those that can't be
 * added stay listed, as people read the next box before they look at the screen.
 */
@Injectable()
export class AskedArticles {
  private readonly helper = inject(HelperService);
  private readonly log = inject(LogService);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly texts = inject(Texts);
  private readonly work = inject(NewOrderWork);

  private readonly inTurn = inTurn();
  /** The newest last: it is the one in people's hands. */
  readonly asked = computed(() => this.work.order()?.asked ?? []);
  readonly refused = computed(() => this.asked().filter(({ refusal }) => refusal()));
  readonly awaited = computed(() => this.asked().filter(({ refusal }) => !refusal()));
  /** What has come, or stood there already. */
  readonly added = new Subject<AddedArticle>();
  /** When a key was last pressed in the quantity of an awaited article. */
  lastKey = -SCANNER;

  constructor() {
    const connection = inject(Connection);
    effect(() => {
      if (!connection.isLost()) untracked(() => this.askUnreached());
    });
  }

  /** What is asked for meanwhile waits: people say first what becomes of an earlier order. */
  begin(offer: () => Promise<void>): Promise<void> {
    return this.inTurn(offer);
  }

  /**
   * By a code that was read. While something lies over the order, or it is being sent, that adds nothing, but people find
   * it there afterwards.
   */
  async checkBarCode(code: string): Promise<void> {
    const query = { codEan: code };
    // It may be closing: whoever has just tapped OK reads the next box.
    if (this.overlays.depth()) await pause(300);
    if (!this.overlays.depth() && !this.work.isBeingSent) return this.ask(asked(code, query));
    this.helper.playBeep();
    this.list(asked(code, query, { refusal: `${code}: ${this.texts.get('NOT_RECORDED')}` }));
  }

  /** One that was picked from a search, of the provider that stands there. */
  pick({ codigo, desc_corta, proveedor }: ArticuloCompra): Promise<void> {
    const idProveedor = String(proveedor ?? '');
    return this.ask(asked(desc_corta, { idArticulo: codigo, ...(idProveedor && { idProveedor }) }));
  }

  /** What hadn't come when the app was closed. */
  askAgain(kept: PedidoGuardado['asked'] = []): void {
    for (const { name, query, typed } of kept) void this.ask(asked(name, query, { typed }));
  }

  /** Also for one that was refused: what was typed of it still holds. */
  async ask(article: AskedArticle): Promise<void> {
    if (this.awaited().includes(article)) return; // wet hands tap twice
    this.list(article);
    article.refusal.set('');
    await this.inTurn(() => this.take(article));
  }

  forget(article: AskedArticle): void {
    this.work.ask((others) => others.filter((other) => other !== article));
  }

  type(article: AskedArticle, typed: string): void {
    article.typed.set(typed);
    this.work.save();
  }

  /** What the network has cut off. */
  private askUnreached(): void {
    for (const article of this.refused()) if (article.isUnreached) void this.ask(article);
  }

  /** Whoever reads a code again has seen what became of it. */
  private list(article: AskedArticle): void {
    const isOpen = (other: AskedArticle) =>
      other === article || other.name !== article.name || !other.refusal();
    this.work.ask((all) => [...new Set([...all.filter(isOpen), article])]);
  }

  private async take(article: AskedArticle): Promise<void> {
    const { name, query, typed, refusal } = article;
    if (this.work.isOver) return;
    try {
      const id = await this.add(query);
      await this.codeEnds();
      this.enter(id, typed());
      this.forget(article);
      this.added.next({ id, typed: typed() });
    } catch (failure) {
      this.log.logError(failure);
      if (this.work.isOver) return; // people are at something else by now
      this.helper.playBeep();
      await this.codeEnds();
      article.isUnreached = isUnreached(failure);
      refusal.set(`${name}: ${this.texts.say(failure as Error)}`);
    }
  }

  /** Gives its place in the order. No article stands there twice, whoever supplies it. */
  private async add(query: QueryParams): Promise<number> {
    const found = await this.pedidos.buscarSurtido(query);
    const { articulo } = found;
    if (!isGiven(articulo)) throw new Error(this.texts.get('E:NOBODY_SUPPLIES'));
    const lines = this.work.order()?.lines ?? [];
    const id = lines.findIndex((line) => String(line.articulo) === String(articulo));
    if (id >= 0) {
      this.passOver(articulo);
      return id;
    }
    const reply = await this.work.propose(found);
    if (!reply.lineas?.length) throw new Error(reply.error ?? this.texts.get('NO_ARTICLES_FOUND'));
    this.work.add(reply);
    return lines.length;
  }

  private enter(id: number, typed: string): void {
    const line = this.work.order()?.lines[id];
    const [field] = line ? quantityFields(line) : [];
    if (typed && field) this.work.change(id, { [field.name]: amountIn(typed) ?? 0 });
  }

  private passOver(articulo: Numeric): void {
    this.helper.playBeep();
    const [article, isIncluded] = [this.texts.get('ARTICLE'), this.texts.get('E:ALREADY_INCLUDED_IN_ORDER')];
    this.helper.displayToast(`${article} ${articulo}: ${isIncluded}`);
  }

  /**
   * The next code may be on its way through the field where the quantity is typed: until its end that says too much, and
   * the field has to stay.
   */
  private async codeEnds(): Promise<void> {
    while (performance.now() - this.lastKey < SCANNER) {
      await pause(SCANNER);
    }
  }
}
