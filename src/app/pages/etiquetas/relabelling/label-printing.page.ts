/*
 * Gathers the lot, the number of copies, the weight, the expiry and the label design for one
 * article, and sends them as a single request. Values that start from the inputs are linked
 * signals: they can be overwritten, and start afresh when their input changes. pickLot fills in
 * the lot from finished productions; print checks lot and count, builds the request with
 * reprintOf, sends it and closes the dialog. Both read the lot from the same signal, so a typed
 * lot and a picked one are treated alike.
 */
import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { DateField } from '../../../components/date-field/date-field';
import { AskedFields } from '../../../components/fields/asked-fields';
import { FormField } from '../../../components/fields/form-field';
import { LotField } from '../../../components/fields/lot-field';
import { OptionList } from '../../../components/fields/option-list';
import { SelectField } from '../../../components/fields/select-field';
import { AcceptFooter } from '../../../components/frame/accept-footer';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode, articleNameWithCode } from '../../../domain/articles/article-name';
import { KG } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { isCount, numberOrZero } from '../../../domain/rounding';
import { quoted } from '../../../domain/server/path';
import { PickerPopover } from '../../../modal/picker/picker.popover';
import { ArticuloEtiquetado, Etiqueta } from '../../../models/articulo';
import { Produccion } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { isOfLot, isRecent, LatestProductions } from '../../../services/articles/latest-productions';
import { Duty } from '../../../services/centre/duty';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { EtiquetasService } from '../etiquetas.service';
import { reprintOf } from './reprint';

const HINT = '(Si no se indica el peso, se tomará el primer peso válido en la producción)';

/**
 * Asks of which lot labels are printed anew, how many and what they say, and prints them. Closes with true after that;
 * until then all that was chosen stays.
 */
@Component({
  selector: 'app-label-printing',
  imports: [
    AcceptFooter,
    DateField,
    FormField,
    IonContent,
    KeyboardComponent,
    LotField,
    OptionList,
    PageHeader,
    SelectField,
    TextPipe,
  ],
  templateUrl: './label-printing.page.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './label-printing.page.scss'],
  host: { '(keydown.enter)': 'asked.goOn($event, print)' },
})
export class LabelPrintingPage extends Dialog<true> {
  static readonly frame: DialogFrame = { label: 'LABEL_PRINTING', cssClass: 'modal-fullscreen95' };

  private readonly destroyed = inject(DestroyRef);
  private readonly etiquetas = inject(EtiquetasService);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly productions = inject(LatestProductions);
  private readonly settings = inject(SettingsService);
  private readonly duty = inject(Duty);
  private readonly texts = inject(Texts);
  private readonly warehouses = inject(WarehousesService);

  readonly article = input.required<ArticuloEtiquetado>();
  /** At least one; the first is printed unless somebody chooses another. */
  readonly labels = input.required<readonly Etiqueta[]>();

  protected readonly HINT = HINT;
  protected readonly KG = KG;
  /**
   * Piece and box are told apart by identity, in choose() and in print(), so a selection has to
   * hand back these very objects and not copies.
   */
  private readonly piece = { codigo: 'U', nombre: this.texts.get('LABEL') };
  private readonly box = { codigo: 'C', nombre: this.texts.get('BOX') };
  protected readonly KINDS = [this.piece, this.box];
  /** "1" asks for days, "2" for a date, anything else for neither. */
  protected readonly expiryMode =
    this.settings.value(SETTING.SHOW_EXPIRATION_DAYS_RELABELLING) &&
    this.settings.value(SETTING.RELABELLING_EXPIRATION_DATE_MODE);

  /**
   * Follows the isSubproduct signal and not the article's own flag, so the suffix comes and goes
   * with that choice.
   */
  protected readonly name = computed(() => {
    const choice = this.settings.value(SETTING.DESCRIPCION_ARTICULOS);
    const name = articleNameWithCode(this.article(), articleCode(this.article()), choice);
    return name.toUpperCase() + (this.isSubproduct() ? ' (SUBPRODUCTO)' : '');
  });
  /**
   * One piece to a box, or no figure at all, doesn't count as boxes.
   */
  protected readonly isInBoxes = computed(() => numberOrZero(this.article().unid_caja) > 1);
  /**
   * Empty when the article itself came out besides, or when nothing does. Otherwise a blank choice
   * comes first; its "" ends up as null in the request, which leaves the labels to the article.
   */
  protected readonly subproducts = computed(() => {
    const { subproductos = [], is_subproducto } = this.article();
    if (is_subproducto || !subproductos.length) return [];
    const options = subproductos.map(({ codigo, nombre }) => ({
      value: codigo,
      text: `${codigo} - ${nombre}`,
    }));
    return [{ value: '', text: '—' }, ...options];
  });

  protected readonly num_etiquetas = signal<number | null>(1);
  protected readonly lote = linkedSignal(() => this.article().lote ?? '');
  /**
   * A weight of 0 or none starts as undefined, which means untouched, and reprintOf sends 0 for
   * it. A field that somebody emptied holds null, and null is sent.
   */
  protected readonly peso = linkedSignal<number | null | undefined>(
    () => numberOrZero(this.article().peso) || undefined,
  );
  protected readonly kind = signal(this.piece);
  protected readonly etiqueta = linkedSignal<Etiqueta | undefined>(() => this.labels()[0]);
  /**
   * Undefined until touched, and then sent as 0, like the weight.
   */
  protected readonly dias_caducidad = signal<number | null | undefined>(undefined);
  protected readonly fecha_caducidad = signal('');
  /** The lot is that of a production which gave the article besides. */
  protected readonly isSubproduct = linkedSignal(() => !!this.article().is_subproducto);
  protected readonly subproducto = signal<string | undefined>('');

  /**
   * An emptied field is refused too, since null is no count.
   */
  protected readonly isRefused = computed(() => !isCount(this.num_etiquetas()));

  protected readonly asked = new AskedFields();
  private readonly lotField = viewChild(LotField);
  private readonly copies = viewChild.required<FormField>('copies');

  /**
   * Called without a kind it goes back to pieces. Boxes drop the weight, so 0.35 typed before
   * isn't sent along with es_etiqueta_totales; going back to pieces doesn't restore it.
   */
  protected choose(kind = this.piece): void {
    this.kind.set(kind);
    if (kind === this.box) this.peso.set(undefined);
  }

  protected readonly pickLot = oneAtATime(async () => {
    const lote = this.lote().trim();
    const productions = await this.overlays.loading('LOOKING_FOR_LOTS', () => this.findProductions(lote));
    // The dialog may be gone by the time the productions arrive, and a picker must not open after
    // that. An empty list still opens it; only undefined, for want of a warehouse, ends here.
    if (!productions || this.destroyed.destroyed) return;
    const chosen = await this.overlays.open(PickerPopover, { productions, lote });
    // The result may be nothing, or something that has no lot; the typed lot then stays.
    if (chosen && 'lote' in chosen) this.lote.set(chosen.lote);
  });

  /** Nothing without a warehouse, of which the person has been told. */
  private async findProductions(lote: string): Promise<Produccion[] | undefined> {
    const almacen = await this.warehouses.getCodigoAlmacen(this.duty.restaurante_default);
    if (!almacen) return undefined;
    const code = articleCode(this.article());
    // A typed lot narrows the search to that lot; with the field empty, recent productions are
    // looked for instead.
    const ended = [`almacen = ${quoted(almacen)}`, 'finalizada = "S"', lote ? isOfLot(lote) : isRecent()];
    // A production that gave this article besides was made for another one, so its articulo can't
    // be asked to match. The code goes to findOfSubproduct instead.
    return this.isSubproduct()
      ? this.productions.findOfSubproduct(code, ended)
      : this.productions.find([`articulo = ${quoted(code)}`, ...ended]);
  }

  protected readonly print = oneAtATime(async () => {
    // Trimmed, so that blanks alone count as no lot, and so that the lot goes into the address
    // without them.
    const lote = this.lote().trim();
    if (!lote) {
      // Both checks return before anything is sent and leave the dialog open, with the focus on
      // the field at fault.
      this.helper.playBeep();
      this.lotField()?.focus();
      return this.helper.displayToast('E:LOT_NUMBER_MANDATORY');
    }
    if (this.isRefused()) return this.copies().focus();
    // Amounts keep their undefined or null, as reprintOf treats the two differently. Number() only
    // satisfies the type here, since a null count has been refused above.
    const choices = {
      num_etiquetas: Number(this.num_etiquetas()),
      peso: this.peso(),
      isBox: this.kind() === this.box,
      dias_caducidad: this.dias_caducidad(),
      fecha_caducidad: this.fecha_caducidad(),
      etiqueta: this.etiqueta(),
      isSubproduct: this.isSubproduct(),
      subproducto: this.subproducto() ?? '',
    };
    // For example, article 21 as a subproduct with label "4" gives subproducto_codigo "21" and
    // id_etiqueta 4, whatever stands in subproducto.
    const reprint = reprintOf(this.article(), choices, this.settings.value(SETTING.PRINTER));
    await this.untilSent(() =>
      this.overlays.loading('PRINTING_LABELS', () => this.etiquetas.reimprimir(lote, reprint)),
    );
    // The page that opened the dialog announces the printing on this true, so closing waits for
    // the sending.
    await this.close(true);
  });
}
