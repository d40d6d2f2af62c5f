/*
 * Lets a person fill in the lots of one ingredient and take weights for them from a scale. The
 * handlers pass a change to edit, which applies it to the object the opener gave, recalculates the
 * total weight and publishes a copy in `line`; the computed values follow from that copy. As the
 * opener's object itself is changed, closing without a result undoes nothing. Leaving through
 * validate either closes empty, points at the first missing field, or marks the line as validated
 * and returns it.
 */
import { Component, computed, ElementRef, inject, input, linkedSignal, OnInit, Signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountField } from '../../../../components/fields/amount-field';
import { ClearButton } from '../../../../components/fields/clear-button';
import { Typing } from '../../../../components/fields/typing';
import { PageHeader } from '../../../../components/frame/page-header';
import { Icon } from '../../../../components/icon';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { articleName } from '../../../../domain/articles/article-name';
import { oneAtATime, secondTapOver } from '../../../../domain/one-at-a-time';
import { chooseProductionScale } from '../../../../modal/select-balanza/choose-scale';
import { PesajeAutonomoPage } from '../../../../modal/weighing/pesaje-autonomo.page';
import { Balanza } from '../../../../models/centro';
import { Escandallo } from '../../../../models/escandallo';
import { SETTING } from '../../../../models/settings';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import {
  asksLot,
  asksWeight,
  deleteLot,
  isShown,
  isTipoPeso,
  isTipoPesoYOUnidades,
  livePositions,
  recalcularPesoTotal,
} from '../recipe-line';
import { StockLotSearch } from '../search-lote/stock-lot-search';
import {
  addWeighing,
  asignarLoteLinea,
  createNewEmptyLot,
  isUntouched,
  missingField,
  missingNote,
  newestFirst,
  originOf,
  prepareLots,
  setEntry,
  setLote,
  setPeso,
  setUnidad,
} from './lots';

/**
 * The lots of an ingredient, with what is taken of each. Every change is written into the given line at once.
 * Closes with {`escandallo`, `isValidated`, `tieneLotes`} when all is filled in.
 */
@Component({
  selector: 'app-set-lote-peso-modal',
  imports: [
    AmountField,
    ArticleNamePipe,
    ClearButton,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    PageHeader,
    QuantityFormatPipe,
    TextPipe,
    Typing,
    WeightPipe,
  ],
  templateUrl: './set-lote-peso.modal.html',
  styleUrl: './set-lote-peso.modal.scss',
})
export class SetLotePesoModal
  extends Dialog<{ escandallo: Escandallo; isValidated: true; tieneLotes: boolean }>
  implements OnInit
{
  static readonly frame: DialogFrame = { label: 'SET_PESO_LOTE', cssClass: 'modal-fullscreen95' };

  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly stock = inject(StockLotSearch);
  private readonly texts = inject(Texts);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly escandallo = input.required<Escandallo>();
  readonly permite_pesar_solo_peso = input(false);
  readonly balanzas_solo_peso = input<Balanza[]>([]);
  readonly isProduccionSoloUnLotePorIngrediente = input(false);
  /** Changes when a code that the page below has read adds a lot to the line. */
  readonly readings = input<Signal<unknown>>();

  /** The line as it stands after the last change. */
  protected readonly line = linkedSignal(() => {
    // Reading the inner signal makes it a dependency, so a new reading rebuilds the copy. The copy
    // is needed because the line is changed in place: signals compare by identity and would take
    // the same object for unchanged.
    this.readings()?.();
    return { ...this.escandallo() };
  });
  protected readonly hasLots = computed(() => isShown(this.line()) && asksLot(this.line()));
  protected readonly hasWeight = computed(() => asksWeight(this.line()) && isTipoPeso(this.line().tipo_cant));
  protected readonly hasUnits = computed(
    () => asksWeight(this.line()) && isTipoPesoYOUnidades(this.line().tipo_cant),
  );
  protected readonly mostrar_balanza_peso = computed(() => this.hasUnits() && this.permite_pesar_solo_peso());
  /**
   * The same order in which missingField searches, so the first gap reported is the one nearest
   * the top.
   */
  protected readonly positions = computed(() => newestFirst(this.line()));
  protected readonly originOf = originOf;

  /**
   * Only a setting that is null or undefined falls back to true; a stored false is kept.
   */
  protected readonly showNumericKeyboard = this.settings.value(SETTING.SHOW_NUMERIC_KEYBOARD) ?? true;
  private selectedBalanza?: Balanza;

  /**
   * Required inputs cannot be read before this point. The row and the total are written into the
   * given object first, and `line` is set last because it would not notice those changes.
   */
  ngOnInit(): void {
    prepareLots(this.escandallo());
    if (asksWeight(this.escandallo())) recalcularPesoTotal(this.escandallo());
    this.line.set({ ...this.escandallo() });
  }

  /**
   * If the change throws, as createNewEmptyLot does when a second lot is not allowed, neither the
   * total nor the screen is updated.
   */
  private edit(change: (line: Escandallo) => void): void {
    const line = this.escandallo();
    change(line);
    recalcularPesoTotal(line);
    this.line.set({ ...line });
  }

  /**
   * After the edit, positions()[0] is the row just added. When the limit of one lot throws, the
   * focus stays where it was.
   */
  protected readonly createNewEmptyLot = oneAtATime(async () => {
    this.edit((line) => createNewEmptyLot(line, this.isProduccionSoloUnLotePorIngrediente()));
    this.focus(`lote_input_${this.positions()[0]}`);
    await secondTapOver();
  });

  /**
   * The position is an index into the line's lists, not a place on the screen. Deleting only marks
   * the row, so the positions of the other lots stay valid.
   */
  protected readonly deleteLote = oneAtATime(async (position: number) => {
    this.edit((line) => deleteLot(line, position));
    await secondTapOver();
  });

  /**
   * The units go along with the lot because no one is asked for them where mostrar_peso is '0': a
   * blank becomes 1, or 0 where only one lot is allowed.
   */
  protected setLote(position: number, lote: string): void {
    this.edit((line) => {
      setLote(line, position, lote);
      setUnidad(line, position, this.isProduccionSoloUnLotePorIngrediente());
    });
  }

  protected setPeso(position: number, peso: number | null): void {
    this.edit((line) => setPeso(line, position, peso));
  }

  /**
   * Typed units leave the breakdown alone, and the next weighing writes its own count over them: 3
   * weighed, 5 typed and 1 more weighed give 4.
   */
  protected setUnits(position: number, units: number | null): void {
    this.edit((line) => setEntry(line, position, { units }));
  }

  /**
   * No position is passed, since asignarLoteLinea chooses the row itself.
   */
  protected readonly searchArticleLots = oneAtATime(async () => {
    const lot = await this.stock.choose(this.escandallo());
    if (lot) this.edit((line) => asignarLoteLinea(line, lot));
  });

  protected readonly pesarArticulo = oneAtATime(async (position: number) => {
    const balanza = await this.selectBalanza();
    if (!balanza) return;
    const line = this.escandallo();
    const name = articleName(line, line.art_asociado, this.settings.value(SETTING.DESCRIPCION_ARTICULOS));
    // The earlier breakdown goes along, with a null from padding turned into undefined. What comes
    // back is appended to it by addWeighing, so it must hold the new pieces only.
    const weighing = await this.overlays.open(PesajeAutonomoPage, {
      about: `${name} · ${line.lotes?.[position]}`,
      balanza,
      desglose_peso: line.desglose_peso?.[position] ?? undefined,
    });
    // Whoever weighed nothing keeps what the row says.
    if (weighing?.cant_etiquetas) this.edit((line) => addWeighing(line, position, weighing));
  });

  /** Asks each time; closed without a choice, it is the one chosen before. */
  private async selectBalanza(): Promise<Balanza | undefined> {
    const scales = this.balanzas_solo_peso();
    const balanza = await chooseProductionScale(this.overlays, this.settings, scales);
    // Closed at the first request, this stays undefined and pesarArticulo stops without weighing.
    if (balanza) this.selectedBalanza = balanza;
    return this.selectedBalanza;
  }

  protected readonly validate = oneAtATime(async () => {
    const line = this.escandallo();
    // Where only one lot is allowed, the setting is ignored and a weight of 0 passes.
    const requiredWeight =
      !this.isProduccionSoloUnLotePorIngrediente() && !!this.settings.value(SETTING.REQUIRED_WEIGHT_IN_LOTS);
    // With every lot deleted nothing is missing, so the line is validated with tieneLotes false.
    const missing = missingField(line, requiredWeight);
    if (missing && isUntouched(line)) return this.close(); // opened by mistake
    line.tieneLotes = asksLot(line) && livePositions(line).length > 0;
    if (missing) {
      const note = missingNote(missing.field, line, requiredWeight);
      // Waiting for the message to be dismissed lets the focus land in the field afterwards.
      await this.overlays.tell(this.texts.get('E:FILL_FIELDS') + note, 'OK', 'REQUIRED_INFO');
      // The template's ids must follow this pattern, such as peso_input_0, or no field is found.
      return this.focus(`${missing.field}_input_${missing.position}`);
    }
    line.isValidated = true;
    const { tieneLotes } = line;
    await this.close({ escandallo: line, isValidated: true, tieneLotes });
  });

  private focus(id: string): void {
    // The timeout lets a row that was just added be rendered before it is looked up; an id that is
    // not there is ignored.
    setTimeout(() => this.host.querySelector<HTMLElement>(`#${id}`)?.focus());
  }
}
