import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountEntry } from '../../../components/fields/amount-entry';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { formatDayAndTime, formatQuantity, formatWeight } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { TextKey } from '../../../models/texts';
import { newest } from '../../../services/newest';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { boxSize, isCounted, unitsOf, withAdded } from '../counts/amounts';
import { CountedInventory } from '../counts/counted-inventory';
import { LineCounts } from '../counts/line-counts';
import { LINE_DONE } from '../counts/online-counts';
import { Inventario, nameOf, ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { LineWords } from '../lines/line-words';
import { EntryWords } from './entry-words';
import { addedOf, askedOf, Entries, entriesOf, EntryName, packageSize } from './line-entries';

/** Counts a line of an inventory: what is typed is added to what was counted before. Closes with the line as it is then. */
@Component({
  selector: 'app-inventory-info-modal',
  imports: [AmountEntry, IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe],
  templateUrl: './inventory-info.modal.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './inventory-info.modal.scss'],
})
export class InventoryInfoModal extends Dialog<ValidacionInventario> implements HoldsWork, OnInit {
  static readonly frame: DialogFrame = { label: 'EXTRA_INFO', cssClass: 'modal-fullscreen95' };

  private readonly counted = inject(CountedInventory);
  private readonly dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly entryWords = inject(EntryWords);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly lineCounts = inject(LineCounts);
  private readonly overlays = inject(Overlays);
  private readonly words = inject(LineWords);

  readonly line = input.required<ValidacionInventario>();
  readonly inventory = input.required<Inventario>();
  /** Counts without the server. */
  readonly offline = input.required<boolean>();
  /** The shelf that is counted; 0 for the whole inventory. */
  readonly codigo_estanteria = input<Numeric>();
  /** Units that one piece of the code that was read stands for; above 1 packages are counted. */
  readonly unidsInPackage = input<number | undefined>(1);
  /** What the code that was read says: quantity, kilograms, lot. */
  readonly cantidad_leida = input<number | undefined>(0);
  readonly peso = input<number | undefined>(0);
  readonly lote_barcode = input<string>();
  /** The lot goes with the count. */
  readonly controlar_lotes = input<boolean | undefined>(false);

  private readonly code = computed(() => ({
    cantidad_leida: this.cantidad_leida(),
    peso: this.peso(),
    unidsInPackage: this.unidsInPackage(),
  }));
  /** The line as it stands by now: somebody else may be counting it too. */
  protected readonly now = linkedSignal(() => this.line());
  protected readonly entries = linkedSignal<Entries>(() => entriesOf(this.line(), this.code()));
  private readonly added = computed(() => addedOf(this.now(), this.entries(), this.code()));
  private readonly total = computed(() => withAdded(this.now(), this.added()));

  protected readonly name = computed(() => `${nameOf(this.line())} (${this.line().articulo})`);
  protected readonly boxSize = computed(() => formatQuantity(boxSize(this.now())));
  protected readonly downloaded = computed(() => formatDayAndTime(this.now().timestamp));
  protected readonly fields = computed(() =>
    askedOf(this.now(), this.inventory(), this.entries()).map((name) =>
      this.entryWords.fieldOf(name, this.now(), this.code()),
    ),
  );
  /** A weight that was read, where none is typed. */
  protected readonly readWeight = computed(() => {
    const isShown = this.now().val_inv_peso !== 'P' && this.inventory().usarUnidadesMedida !== 'S';
    const { peso } = this.entries();
    return isShown && peso ? formatWeight(peso) : '';
  });
  protected readonly totals = computed(() => this.words.total(this.total()));

  /** Tells this time from an earlier one. */
  private readonly opening = Date.now();
  private readonly begin = newest();
  /** What somebody has said yes to. */
  private meant?: TextKey;

  constructor() {
    super();
    afterNextRender(() => this.chooseField());
  }

  ngOnInit(): void {
    void this.read();
  }

  ionViewDidEnter(): void {
    if (!this.isFieldChosen()) this.chooseField();
  }

  protected enter(name: EntryName, amount: number | null): void {
    this.entries.update((entries) => ({ ...entries, [name]: amount }));
  }

  /** For an overcount: the keys for numbers have no minus on some devices. */
  protected changeSign(): void {
    const changed = Object.entries(this.entries()).map(([name, amount]) => [name, amount && -amount]);
    this.entries.set(Object.fromEntries(changed) as Entries);
  }

  protected readonly validate = oneAtATime(async () => {
    if (!(await this.isMeant()) || !(await this.save())) return;
    const line = this.counted.lineOf(this.line().articulo) ?? this.total();
    const words = `${LINE_DONE}\n${nameOf(line)}: ${this.words.total(line).join(', ')}`;
    this.helper.displayToast(words, { ...DONE, topic: LINE_DONE });
    await this.close(line);
  });

  hasWork(): boolean {
    return Object.values(this.entries()).some(Boolean);
  }

  /** Whoever has read a package has it in their hands: they type how many of it there are. */
  private chooseField(): void {
    const isPackage = packageSize(this.line(), this.code()) > 1;
    const at = isPackage ? this.fields().findIndex(({ name }) => name === 'unidades') : 0;
    const field = this.dialog.querySelectorAll<HTMLInputElement>('ion-content input')[at];
    field?.focus();
    field?.select();
  }

  /** People can type meanwhile; a failure changes nothing for them, as the line is read again before it is counted. */
  private async read(): Promise<void> {
    if (this.offline()) return;
    const isNewest = this.begin();
    try {
      const line = await this.inventarios.linea(this.line(), this.codigo_estanteria());
      if (!isNewest()) return;
      this.now.set(line);
      this.counted.renew([line], this.codigo_estanteria());
    } catch (failure) {
      if (isNewest()) this.helper.displayToast(failure as Error);
    }
  }

  private async save(): Promise<boolean> {
    // From now on an answer may have this count in it: who tries again would see it twice.
    this.begin();
    const lote = this.lote_barcode();
    const count = {
      line: this.now(),
      added: this.added(),
      shelf: this.codigo_estanteria(),
      label: this.controlar_lotes() && lote ? { lote, controlar_lotes: 'S' as const } : undefined,
    };
    const save = () => this.lineCounts.save(count, this.opening, this.offline());
    if (this.offline()) return save();
    return this.untilSent(() => this.overlays.loading('A:SAVING_ORDER_LINE', save));
  }

  /** An overcount was taken back twice, or the minus was meant for another line. */
  private doubt(): TextKey | undefined {
    const total = this.total();
    if (!isCounted(total)) return 'A:QUANTITY_ZERO';
    return unitsOf(total) < 0 || numberOrZero(total.kgs) < 0 ? 'A:TOTAL_BELOW_ZERO' : undefined;
  }

  /** Who has said yes to it isn't asked again. */
  private async isMeant(): Promise<boolean> {
    const doubt = this.doubt();
    if (!doubt || doubt === this.meant) return true;
    const question = { header: 'A:DIFFERENT_QUANTITIES_TITLE', message: doubt, no: 'NO' } as const;
    if (await this.overlays.confirm(question)) this.meant = doubt;
    else this.chooseField();
    return doubt === this.meant;
  }
}
