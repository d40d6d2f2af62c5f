import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { formatQuantity } from '../../../domain/formats';
import { inTurn } from '../../../domain/in-turn';
import { SETTING } from '../../../models/settings';
import { CodesToReadAgain } from '../../../services/articles/codes-to-read-again';
import { fetched } from '../../../services/fetched';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { untilFree } from '../../../services/screen/until-free';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { isComplete, lacksWeight, titleOf } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { PickedOrder } from '../order/picked-order';
import { PedidoCentralLinea } from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { Individuals } from '../picking/individuals';
import { Picking } from '../picking/picking';
import { LineOpener } from './line-opener';
import { CodigoArticulo, readInto, Refusal } from './reading';
import { labelOf, notNoted, pickedOf } from './words';

/** The topic of what the latest code has become. */
const SCANNED = 'scanned';

/** Each code that is read becomes a piece, box or weight of its line. */
@Injectable()
export class CodeReadings {
  private readonly helper = inject(HelperService);
  private readonly individuals = inject(Individuals);
  private readonly opener = inject(LineOpener);
  private readonly pedidos = inject(PedidosVentaService);
  private readonly picked = inject(PickedOrder);
  private readonly picking = inject(Picking);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  private readonly untilFree = untilFree();
  private readonly inTurn = inTurn();
  private readonly missed = new CodesToReadAgain();
  private readonly known = new Map<string, CodigoArticulo>();

  private readonly waiting = signal(0);
  /** Codes that were read and haven't become anything yet. */
  readonly onTheirWay = this.waiting.asReadonly();
  private latestLine?: PedidoCentralLinea;

  constructor() {
    // Who reads without looking has nothing but the beep, also where the network has gone.
    fetched(() => this.helper.keepBeep())
      .pipe(takeUntilDestroyed())
      .subscribe();
  }

  /** Each is asked for at once and taken in the order of reading: nobody waits for the one before. */
  async checkBarCode(code: string): Promise<void> {
    this.missed.read(code, this.waiting() > 0);
    const lines = this.individuals.linesInHand();
    const answer = this.ask(code);
    answer.catch(() => undefined); // it is told in its turn
    this.opener.makeWayFor(code);
    const line = await this.whileWaiting(() =>
      this.inTurn(async () => {
        await this.untilFree(); // what the server says of a line isn't to replace what is read meanwhile
        return this.take(code, answer, lines);
      }),
    );
    if (line) await this.show(line);
  }

  /** Those that were read have become what they are. */
  async settled(): Promise<void> {
    await this.whileWaiting(() => this.inTurn(() => Promise.resolve()));
  }

  /** Sends what they have become. Those that are read meanwhile don't go with it: each is taken or told of after that. */
  sendTaken<T>(send: () => Promise<T>): Promise<T> {
    return this.inTurn(send);
  }

  private async whileWaiting<T>(work: () => Promise<T>): Promise<T> {
    this.waiting.update((codes) => codes + 1);
    try {
      return await work();
    } finally {
      this.waiting.update((codes) => codes - 1);
    }
  }

  /** Where nobody answers, a code means what it meant before. */
  private async ask(code: string): Promise<CodigoArticulo> {
    try {
      const known = await this.pedidos.leerCodigo(this.picking.address.empresa, code);
      if (known) this.known.set(code, known);
      return known ?? {};
    } catch (failure) {
      const before = isOutage(failure) && this.known.get(code);
      if (before) return before;
      throw failure;
    }
  }

  /** Gives the line as it is then, unless nothing became of the code. */
  private async take(
    code: string,
    answer: Promise<CodigoArticulo>,
    linesInHand: () => readonly PedidoCentralLinea[] | undefined,
  ): Promise<PedidoCentralLinea | undefined> {
    const known = await answer.catch((why: Error): Refusal => ({ why }));
    if ('why' in known) return this.refuse(code, known);
    const lines = linesInHand();
    if (!lines) return this.refuse(code, { why: notNoted(code) });
    const outcome = readInto(lines, known, this.settings.value(SETTING.ALLOW_NEGATIVE_STOCK) === 'NT');
    if ('why' in outcome) return this.refuse(code, outcome);

    this.picked.change(lineKey(outcome), () => outcome);
    void this.picked.noteReading();
    this.missed.take(code, isComplete(outcome));
    this.latestLine = outcome;
    return outcome;
  }

  private refuse(code: string, { why, added, line }: Refusal): undefined {
    const amount = added ? ` (${formatQuantity(added.amount)} ${this.texts.get(added.unit)})` : '';
    this.missed.refuse(code, this.texts.say(why).trim() + amount, line ? titleOf(line) : labelOf(code));
  }

  private async show(line: PedidoCentralLinea): Promise<void> {
    const isLatest = () => line === this.latestLine && !this.waiting() && !this.picking.isLeft;
    if (await this.opener.openScanned(line, isLatest)) this.helper.closeMessages(SCANNED);
    else if (line === this.latestLine)
      this.helper.displayToast(pickedOf(line, this.texts), {
        ...DONE,
        ...(lacksWeight(line) && { color: 'warning' }),
        topic: SCANNED,
      });
    this.missed.tell();
  }
}
