/*
 * Takes quantity, reason and waste type for one article in a dialog and records them as waste.
 * Accepting checks the fields first, then looks up the warehouse code and hands the request to
 * UnprovenChanges along with words that describe it. Those words come back once it is recorded,
 * and the dialog closes with them. If nothing comes back, it stays open with what was typed.
 */
import { Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { firstProblem } from '../../../components/fields/first-problem';
import { FormField } from '../../../components/fields/form-field';
import { OptionList } from '../../../components/fields/option-list';
import { AcceptFooter } from '../../../components/frame/accept-footer';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/articles/article-name';
import { formatQuantity } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { ArticuloEtiquetado } from '../../../models/articulo';
import { TipoMerma } from '../../../models/centro';
import { Duty } from '../../../services/centre/duty';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { UnprovenChanges } from '../../../services/kept/unproven-changes';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { MermasService } from './mermas.service';

/** How much of an article was thrown away, and why. Closes with what has been recorded, as people know it. */
@Component({
  selector: 'app-mermas-input',
  imports: [AcceptFooter, FormField, IonContent, KeyboardComponent, OptionList, PageHeader, TextPipe],
  templateUrl: './mermas-input.page.html',
  styleUrl: '../../../components/fields/line-sheet.scss',
})
export class MermasInputPage extends Dialog<string> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'WASTE_INPUT', cssClass: 'modal-fullscreen80' };

  private readonly changes = inject(UnprovenChanges);
  private readonly helper = inject(HelperService);
  private readonly mermas = inject(MermasService);
  private readonly overlays = inject(Overlays);
  private readonly duty = inject(Duty);
  private readonly warehouses = inject(WarehousesService);

  readonly article = input.required<ArticuloEtiquetado>();
  readonly wasteTypes = input.required<readonly TipoMerma[]>();

  protected readonly code = computed(() => articleCode(this.article()));
  /** The name of the article's base unit. */
  protected readonly umb = computed(() =>
    this.helper.getUnidadMedidaBase(this.article().unidad_medida_base ?? ''),
  );
  protected readonly quantity = signal<number | null>(null);
  protected readonly reason = signal('');
  /**
   * A sole type is chosen by itself: [a] gives a, while [a, b] leaves the choice to the person. An
   * empty list gives undefined too, and then save can't get past its check. A new list of types
   * discards the choice made before.
   */
  protected readonly wasteType = linkedSignal<TipoMerma | undefined>(() => {
    const [first, ...others] = this.wasteTypes();
    return others.length ? undefined : first;
  });

  /** Nobody is told what is missing before they have accepted. */
  protected readonly isChecked = signal(false);
  /**
   * Null counts as 0, so an empty field lacks a quantity just as 0 or a negative one does. The
   * negated comparison also catches NaN, which "<= 0" would let through.
   */
  protected readonly lacksQuantity = computed(() => !(Number(this.quantity()) > 0));

  private readonly quantityField = viewChild.required(FormField);
  private readonly showProblem = firstProblem();

  /**
   * A required view query throws when it is read before the view exists, so the field is focused
   * here and not in the constructor. A field that has been chosen already keeps its focus.
   */
  ionViewDidEnter(): void {
    if (!this.isFieldChosen()) this.quantityField().focus();
  }

  protected readonly save = oneAtATime(async () => {
    this.isChecked.set(true);
    // Read once, so that the type that is checked is also the one that is sent.
    const type = this.wasteType();
    if (this.lacksQuantity() || !type) return this.showProblem();
    await this.untilSent(async () => {
      const recorded = await this.record(Number(this.quantity()), type);
      // Without a result the dialog stays open, and quantity, type and reason are still there for
      // another try.
      if (recorded) await this.close(recorded);
    });
  });

  /**
   * A chosen waste type alone doesn't count, since a sole type is chosen without anybody doing
   * anything. A reason of nothing but blanks doesn't count either.
   */
  hasWork(): boolean {
    return !this.lacksQuantity() || !!this.reason().trim();
  }

  /** Nothing without a warehouse, of which the person has been told, or when they decided against it. */
  private async record(cantidad: number, type: TipoMerma): Promise<string | undefined> {
    // The default makes an undefined lot "", which is how a Merma says that nobody knows it.
    const { desc_corta, lote = '' } = this.article();
    const almacen = await this.overlays.loading('SENDING_TO_API', () =>
      this.warehouses.getCodigoAlmacen(this.duty.restaurante_default),
    );
    // Leaves before anything is sent, so nothing has been taken from the stock at this point.
    if (!almacen) return undefined;
    // Empty parts are dropped before joining: an article without a lot reads as name · quantity,
    // with no second dot where the lot would be.
    const goods = [desc_corta, lote, `${formatQuantity(cantidad)} ${this.umb()}`];
    const what = goods.filter(Boolean).join(' · ');
    return this.changes.send({
      kind: 'waste',
      name: this.code(),
      what,
      perhaps: 'E:WASTE_PERHAPS_RECORDED',
      // The words are returned only after registrar has resolved; its failure goes to whoever
      // called this function. A second call would take the goods from the stock once more, so it
      // must not be repeated lightly.
      send: async () => {
        await this.mermas.registrar({
          almacen,
          articulo: this.code(),
          lote,
          cantidad,
          tipo_merma: type.codigo,
          motivo: this.reason().trim(),
        });
        return what;
      },
    });
  }
}
