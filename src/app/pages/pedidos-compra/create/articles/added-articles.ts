import { computed, inject, Injectable, signal, WritableSignal } from '@angular/core';

import { SCANNER } from '../../../../components/barcode-reader/stray-scans';
import { inTurn } from '../../../../domain/in-turn';
import { isGiven } from '../../../../domain/rounding';
import { Numeric } from '../../../../models/numeric';
import { SETTING } from '../../../../models/settings';
import { QueryParams } from '../../../../services/api.service';
import { HelperService } from '../../../../services/helper.service';
import { LogService } from '../../../../services/log.service';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { ArticuloCompra, PedidosCompraService } from '../../pedidos-compra.service';
import { holdsArticle } from '../order/new-order';
import { NewOrderWork } from '../order/new-order-work';

/** An article that was asked for and isn't in the order yet. */
export interface AskedArticle {
  /** The code that was read, or what the person has picked. */
  name: string;
  query: QueryParams;
  /** Its quantity, as far as it has been typed. */
  typed: WritableSignal<string>;
  /** Why it can't be added; nothing while it is on its way. */
  refusal: WritableSignal<string>;
}

const asked = (name: string, query: QueryParams, refusal = ''): AskedArticle => ({
  ...{ name, query },
  typed: signal(''),
  refusal: signal(refusal),
});

/** An article that has come. */
export interface AddedArticle {
  /** Its place in the order. */
  id: number;
  typed: string;
  /** What the house has noted on its provider, who is new to this order. */
  remarks: string;
}

/**
 * Adds articles to an order that began empty: one after another, however fast they are asked for. Those that can't be
 * added stay listed, as people read the next box before they look at the screen.
 */
@Injectable()
export class AddedArticles {
  private readonly helper = inject(HelperService);
  private readonly log = inject(LogService);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly work = inject(NewOrderWork);

  private readonly inTurn = inTurn();
  private readonly all = signal<readonly AskedArticle[]>([]);
  readonly asked = this.all.asReadonly();
  readonly refused = computed(() => this.all().filter(({ refusal }) => refusal()));
  /** The newest last: it is the one in people's hands. */
  readonly awaited = computed(() => this.all().filter(({ refusal }) => !refusal()));
  /** When a key was last pressed in the quantity of an awaited article. */
  lastKey = -SCANNER;

  /** By a code that was read. Nothing when it can't be added. */
  checkBarCode(code: string): Promise<AddedArticle | undefined> {
    return this.ask(asked(code, { codEan: code }));
  }

  /** One that was read while a question lay over the order: it adds nothing, but people find it there afterwards. */
  putOff(code: string): void {
    this.beep();
    this.list(asked(code, { codEan: code }, code));
  }

  /** One that was picked from a search, of the provider that stands there. */
  pick({ codigo, desc_corta, proveedor }: ArticuloCompra): Promise<AddedArticle | undefined> {
    const idProveedor = String(proveedor ?? '');
    return this.ask(asked(desc_corta, { idArticulo: codigo, ...(idProveedor && { idProveedor }) }));
  }

  /** Also for one that was refused: what was typed of it still holds. */
  ask(article: AskedArticle): Promise<AddedArticle | undefined> {
    this.list(article);
    article.refusal.set('');
    return this.inTurn(() => this.take(article));
  }

  forget(article: AskedArticle): void {
    this.all.update((others) => others.filter((other) => other !== article));
  }

  /** Once all that was asked for has come, or has been refused. */
  settled(): Promise<void> {
    return this.inTurn(() => Promise.resolve());
  }

  /** Whoever reads a code again has seen what became of it. */
  private list(article: AskedArticle): void {
    const isSettled = ({ name, refusal }: AskedArticle) => name === article.name && !!refusal();
    this.all.update((others) => [...others.filter((other) => !isSettled(other)), article]);
  }

  private async take(article: AskedArticle): Promise<AddedArticle | undefined> {
    const { name, query, typed, refusal } = article;
    try {
      const added = await this.add(query);
      await this.codeEnds();
      this.forget(article);
      return added && { ...added, typed: typed() };
    } catch (failure) {
      this.log.logError(failure);
      this.beep();
      await this.codeEnds();
      refusal.set(`${name}: ${this.texts.say(failure as Error)}`);
      return undefined;
    }
  }

  private async add(query: QueryParams): Promise<Omit<AddedArticle, 'typed'> | undefined> {
    const { proveedor, articulo, num_linea } = await this.pedidos.buscarSurtido(query);
    if (!isGiven(articulo)) throw new Error(this.texts.get('E:NOBODY_SUPPLIES'));
    const order = this.work.order();
    if (!order) return undefined;
    if (holdsArticle(order, articulo)) return this.passOver(articulo);
    const reply = await this.work.propose({
      proveedor: String(proveedor),
      articulo: String(articulo),
      num_linea: String(num_linea),
    });
    if (!reply.lineas?.length) throw new Error(reply.error ?? this.texts.get('NO_ARTICLES_FOUND'));
    this.work.add(reply);
    const isKnown = order.lines.some((line) => String(line.proveedor) === String(proveedor));
    return { id: order.lines.length, remarks: (!isKnown && reply.observ_internas_proveedor) || '' };
  }

  private passOver(articulo: Numeric): undefined {
    this.beep();
    const [article, isIncluded] = [this.texts.get('ARTICLE'), this.texts.get('E:ALREADY_INCLUDED_IN_ORDER')];
    this.helper.displayToast(`${article} ${articulo}: ${isIncluded}`);
  }

  private beep(): void {
    this.helper.playBeep(this.settings.value(SETTING.BEEP_TYPE));
  }

  /**
   * The next code may be on its way through the field where the quantity is typed: until its end that says too much, and
   * the field has to stay.
   */
  private async codeEnds(): Promise<void> {
    while (performance.now() - this.lastKey < SCANNER) {
      await new Promise((resolve) => setTimeout(resolve, SCANNER));
    }
  }
}
