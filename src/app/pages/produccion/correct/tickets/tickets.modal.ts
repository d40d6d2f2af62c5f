import { computed, Directive, inject, input, OnInit, signal } from '@angular/core';

import { PageLoad } from '../../../../components/lists/load-again';
import { formatWeight } from '../../../../domain/formats';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { isLive, keyOf, totalsOf } from '../../../../domain/production';
import { Numeric } from '../../../../models/numeric';
import { ProduccionSubproductoDetalle } from '../../../../models/produccion';
import { TextKey } from '../../../../models/texts';
import { SendOnce } from '../../../../services/kept/send-once';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProduccionService } from '../../produccion.service';
import { ProductionDialog } from '../production-dialog';

type Detalle = ProduccionSubproductoDetalle;

/** What the dialogs that list tickets have in common. They close with true once anything has changed on the server. */
@Directive()
export abstract class TicketsModal extends ProductionDialog<true> implements OnInit {
  private readonly elsewhere = inject(EndedElsewhere);
  protected readonly helper = inject(HelperService);
  protected readonly overlays = inject(Overlays);
  protected readonly producciones = inject(ProduccionService);
  private readonly sendOnce = inject(SendOnce);
  protected readonly texts = inject(Texts);

  /** The code of what is produced. */
  readonly articulo = input.required<string>();
  /** What the tickets are of. */
  readonly nombre = input<string>();

  /** None until it is known how they stand: till then nothing is done to them. */
  protected readonly tickets = signal<Detalle[] | undefined>(undefined);
  /** The numbers of those that somebody has ticked. They outlast a list that has to be read again. */
  protected readonly marks = signal<ReadonlySet<Numeric>>(new Set());
  protected readonly marked = computed(() =>
    (this.tickets() ?? []).filter((one) => isLive(one) && this.marks().has(one.num_det)),
  );
  /** What the button at the foot does. */
  protected readonly action = computed(() => {
    const { length } = this.marked();
    return length ? `${this.texts.get(this.annulText)} (${length})` : this.texts.get('EXIT');
  });
  protected readonly pageLoad = new PageLoad();

  protected abstract readonly loadingText: TextKey;
  protected abstract readonly annulText: TextKey;
  /** What the tickets are called when people are asked about them, and while they are annulled. */
  protected abstract readonly nouns: readonly [asked: string, annulled: string];
  protected abstract getDetails(): Promise<Detalle[]>;
  protected abstract annul(tickets: Detalle[]): Promise<unknown>;

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.tickets.set(undefined);
    this.tickets.set(await this.pageLoad.run(this.loadingText, () => this.getDetails()));
  }

  protected mark({ num_det }: Detalle, isMarked: boolean): void {
    const marks = new Set(this.marks());
    if (isMarked) marks.add(num_det);
    else marks.delete(num_det);
    this.marks.set(marks);
  }

  /** Annuls what is marked, after a question; closes when nothing is. */
  protected readonly anularDetalles = oneAtATime(async () => {
    const { length } = this.marked();
    if (!length) return this.leave();
    const [asked, annulled] = this.nouns;
    if (!(await this.ask(`Está a punto de anular ${length} ${asked}, ¿Está seguro?`, this.what()))) return;

    const marked = this.marked().map((one) => ({ ...one, isAnulado: true }));
    await this.change(`Anulando ${marked.length} ${annulled}...`, () =>
      this.sendOnce.send<unknown>({
        kind: 'annul-tickets',
        isLocal: true,
        name: `${keyOf(this.production())}/${this.annulText}`,
        send: () => this.annul(marked),
        settle: async () => {
          this.tickets.set(await this.getDetails());
          return this.marked().length ? 'nothing' : { reply: undefined };
        },
      }),
    );
  });

  /** Changes something on the server and closes. */
  protected async change(message: string, make: () => Promise<unknown>): Promise<void> {
    const production = {
      ...this.production(),
      articulo: { codigo: this.articulo(), desc_corta: this.nombre() },
    };
    if (await this.elsewhere.change(production, message, make)) await this.close(true);
  }

  /** What is marked, with its numbers as long as they are few enough to be read. */
  private what(): string {
    const marked = this.marked();
    const numbers = marked.length <= 10 && marked.map(({ num_det }) => `(${num_det})`).join(' ');
    const weight = formatWeight(totalsOf(marked).peso);
    return [this.nombre(), numbers, weight].filter(Boolean).join(' · ');
  }

  protected ask(message: string, loses?: string): Promise<boolean> {
    return this.overlays.confirm({ message, no: 'NO', loses });
  }

  protected readonly leave = (): Promise<void> => this.close();
}
