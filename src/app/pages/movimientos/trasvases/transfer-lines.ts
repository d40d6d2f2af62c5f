import { DestroyRef, inject, Injectable, signal } from '@angular/core';

import { oneAtATime } from '../../../domain/one-at-a-time';
import { pause } from '../../../domain/pause';
import { CodesToReadAgain } from '../../../services/articles/codes-to-read-again';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { QuantityEditionComponent } from './quantity-edition/quantity-edition.component';
import { LineaTrasvase, lineOf } from './trasvase';
import { TrasvasesService } from './trasvases.service';

/** The time a dialog takes to go. */
const GOING = 300;

/** What is sent: an article for each code that is read, and how much of it. */
@Injectable()
export class TransferLines {
  private readonly destroyed = inject(DestroyRef);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly texts = inject(Texts);
  private readonly trasvases = inject(TrasvasesService);

  private readonly lines = signal<readonly LineaTrasvase[]>([]);
  /** In the order in which they were read first. */
  readonly articles = this.lines.asReadonly();

  private readonly missed = new CodesToReadAgain();
  /** From a code, or a tap, to the end of the quantities. */
  private readonly take = oneAtATime((work: () => Promise<void>) => work());

  /** What is read while something else is under way adds nothing, and people are told to read it again. */
  async readBarcode(code: string): Promise<void> {
    this.missed.read(code, false);
    // Whoever has just accepted a quantity reads the next box.
    if (this.overlays.depth()) await pause(GOING);
    const isBusy = this.take.isUnderWay() || this.overlays.depth() > 0 || this.overlays.underWay().length > 0;
    if (isBusy) return this.missed.refuse(code, this.texts.get('NOT_RECORDED'));
    await this.take(async () => {
      const line = await this.find(code);
      if (!line || this.destroyed.destroyed) return;
      await this.edit(line);
      this.missed.tell(); // the dialog has taken it away
    });
  }

  async editQuantities(line: LineaTrasvase): Promise<void> {
    await this.take(() => this.edit(line));
  }

  /** They have been sent. */
  clear(): void {
    this.lines.set([]);
  }

  /** The line of the code's article: a new one, unless it stands there. */
  private async find(code: string): Promise<LineaTrasvase | undefined> {
    try {
      const article = await this.overlays.loading('', () => this.trasvases.articulo(code));
      this.missed.take(code, true);
      const there = lineOf(this.lines(), article);
      if (there) {
        const { cod_art } = article;
        const words = this.texts.get('ARTICLE_ALREADY_ON_LIST', { cod_art });
        this.helper.displayToast(words, { color: 'warning', duration: 2000 });
        return there;
      }
      const line = { ...article, cajas: 0, unidades: 0 };
      this.lines.update((lines) => [...lines, line]);
      return line;
    } catch (failure) {
      this.missed.refuse(code, this.texts.say(failure as Error));
      return undefined;
    }
  }

  /** An emptied field counts as 0. */
  private async edit(line: LineaTrasvase): Promise<void> {
    const article = { ...line };
    await this.overlays.open(QuantityEditionComponent, { article });
    const edited = { ...article, cajas: article.cajas ?? 0, unidades: article.unidades ?? 0 };
    this.lines.update((lines) => lines.map((other) => (other === line ? edited : other)));
  }
}
