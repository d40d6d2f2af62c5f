/*
 * Takes each seal that is read to the server, lists the piece that comes back and adds up weight
 * and units from that list. A seal is held in a set from the moment it is read, and is let go when
 * nothing is found or something fails, so that it can be read again. Depending on how the
 * inventory is counted, a found piece is also added to the device's own counts or only its seal is
 * noted. Failed seals stay listed until the server answers for them.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { SealReading } from '../../../components/barcode-reader/seal-reading';
import { PageHeader } from '../../../components/frame/page-header';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { formatDayAndTime, timeStamp } from '../../../domain/formats';
import { numberOrZero, sum } from '../../../domain/rounding';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { Texts } from '../../../services/texts';
import { NOTHING_ADDED } from '../counts/amounts';
import { CountedInventory } from '../counts/counted-inventory';
import { LineCounts } from '../counts/line-counts';
import { Estanteria, Inventario, LecturaPrecinto, nameOf, ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';

/**
 * Counts the pieces of an article by their seals. The server counts a piece as it finds it, and only once: after a
 * failure the same seal can be read again.
 */
@Component({
  selector: 'app-inventory-seals-modal',
  imports: [
    DayPipe,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    QuantityFormatPipe,
    SealReading,
    TextPipe,
    WeightPipe,
  ],
  templateUrl: './inventory-seals.modal.html',
  styleUrl: './inventory-seals.modal.scss',
})
export class InventorySealsModal extends Dialog {
  static readonly frame: DialogFrame = { label: 'LEER_PRECINTO', cssClass: 'modal-fullscreen95' };

  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly counted = inject(CountedInventory);
  private readonly lineCounts = inject(LineCounts);
  private readonly overlays = inject(Overlays);
  private readonly texts = inject(Texts);

  readonly article = input.required<ValidacionInventario>();
  readonly inventory = input.required<Inventario>();
  readonly shelf = input<Estanteria>();
  /** The other articles are counted without the server. */
  readonly offline = input(false);

  protected readonly nameOf = nameOf;
  protected readonly precintos_leidos = signal<readonly LecturaPrecinto[]>([]);
  /**
   * Both totals come from the list of pieces, so they can't drift from what is shown: pieces of
   * 1.5 and 2 make 3.5.
   */
  protected readonly peso_total = computed(() => sum(this.precintos_leidos().map(({ peso }) => peso)));
  protected readonly unidades_totales = computed(() =>
    sum(this.precintos_leidos().map(({ cantidad }) => cantidad)),
  );
  /**
   * Undefined until the first piece is found.
   */
  protected readonly ultima_pesada = computed(() => this.precintos_leidos().at(-1));
  protected readonly error_lectura = signal('');
  /** The seals that failed, until they are read again: whoever reads on would miss what is told of the last one alone. */
  protected readonly failed = signal<readonly string[]>([]);
  /** When the last piece was found. */
  protected readonly now = signal('');

  /** Also those that are still being looked for. */
  private readonly seals = new Set<string>();

  protected async checkBarCode(seal: string): Promise<void> {
    if (this.seals.has(seal)) return this.helper.displayToast(REPEATED);
    // Added before anything is awaited: a scanner that reads the same seal twice in a row gets the
    // toast for the second, not a second request.
    this.seals.add(seal);
    try {
      const piece = await this.overlays.loading('Buscando código de la brida...', () => this.find(seal));
      // Reached whenever find() comes through, even with no piece: an answer of "not found" also
      // ends the failure.
      this.failed.update((seals) => seals.filter((other) => other !== seal));
      if (piece) return this.list(piece);
      this.seals.delete(seal);
      this.helper.displayToast(`No se ha encontrado ningún artículo con el precinto leído  (${seal})`);
    } catch (failure) {
      this.seals.delete(seal);
      // Without an answer, the server may or may not have counted the piece, so the line is noted
      // as unanswered. In offline mode this isn't noted.
      if (!this.offline() && isOutage(failure))
        this.lineCounts.noteUnanswered(seal, this.article(), this.shelf()?.codigo);
      // Taken out before it is added, so a seal stands there once and the latest failure comes
      // last: with a and b listed, a failing again gives b, a.
      this.failed.update((seals) => [...seals.filter((other) => other !== seal), seal]);
      this.error_lectura.set(this.texts.say(failure as Error));
    }
  }

  private async find(seal: string): Promise<LecturaPrecinto | undefined> {
    // Read before the request, so that the piece is counted on the article and shelf it was asked
    // for, whatever the inputs hold when the answer comes.
    const [line, shelf] = [this.article(), this.shelf()?.codigo];
    const piece = await this.inventarios.buscarPrecinto(line, seal, shelf);
    if (!piece) return undefined;
    // Also true when nothing was taken along, as only a set severalAgents leads to the other
    // branch.
    if (this.offline() && !this.counted.takenAlong()?.severalAgents) {
      // What is sent later are totals: without the piece they would take it back.
      const added = {
        ...NOTHING_ADDED,
        unidades: numberOrZero(piece.cantidad),
        peso: numberOrZero(piece.peso),
      };
      // Awaited, so a failure to keep the count rejects find(): the piece isn't listed and its
      // seal shows among the failed ones.
      await this.counted.count(line.articulo, added, seal);
    } else this.counted.noteSeal(seal);
    this.lineCounts.noteCounted(line);
    return piece;
  }

  private list(piece: LecturaPrecinto): void {
    // A new array each time, since the signal tells its readers of a change only when it gets
    // another value; the totals depend on that.
    this.precintos_leidos.update((pieces) => [...pieces, piece]);
    this.now.set(formatDayAndTime(timeStamp()));
    if (piece.msg) this.helper.displayToast(piece.msg, { color: 'warning', duration: 6000 });
  }
}

const REPEATED = 'Ya se ha leído el mismo precinto anteriormente';
