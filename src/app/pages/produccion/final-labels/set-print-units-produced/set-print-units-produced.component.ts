/*
 * Takes a number of units from its field, works out their total weight as it changes, and closes
 * with both once the number and the lot are in order. The number is held in `numLabelsPrint`,
 * which the opener may preset. Accepting checks the number first and then the lot, and leaves the
 * dialog open when either fails.
 */
import { Component, computed, inject, input, model, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FormField } from '../../../../components/fields/form-field';
import { AcceptFooter } from '../../../../components/frame/accept-footer';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { shownLot } from '../../../../domain/production';
import { isCount, numberOrZero, roundTo } from '../../../../domain/rounding';
import { Articulo } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HelperService } from '../../../../services/screen/helper.service';

/** Units that were counted, each of which gets a label. */
export interface PrintedUnits {
  numLabelsPrint: number;
  /** Kilograms, all together. */
  peso: number;
}

/** Asks how many units of a counted article were produced. Closes with {@link PrintedUnits}. */
@Component({
  selector: 'app-set-print-units-produced',
  imports: [
    AcceptFooter,
    ArticleNamePipe,
    FormField,
    IonContent,
    KeyboardComponent,
    PageHeader,
    TextPipe,
    WeightPipe,
  ],
  templateUrl: './set-print-units-produced.component.html',
})
export class SetPrintUnitsProducedComponent extends Dialog<PrintedUnits> {
  static readonly frame: DialogFrame = { label: 'PRODUCED_QTY_IN_UNITS', cssClass: 'modal-fullscreen95' };

  private readonly helper = inject(HelperService);

  readonly article = input.required<Articulo>();
  readonly produccion = input.required<Produccion>();
  /** Null while its field is empty. */
  readonly numLabelsPrint = model<number | null>(1);

  /**
   * 0 when the article has no average weight or one that is not a number, such as "unos 5". The
   * total is then 0 as well, which doesn't keep the dialog from closing.
   */
  protected readonly peso_unitario = computed(() => numberOrZero(this.article().peso_medio_unid));
  /**
   * 12 units of 0.5 kg give 6. Rounding to four decimals removes what floating point leaves
   * behind: 3 times 0.1 gives 0.3, not 0.30000000000000004.
   */
  protected readonly peso_total = computed(() =>
    roundTo(this.peso_unitario() * (this.numLabelsPrint() ?? 0), 4),
  );
  protected readonly lot = computed(() => shownLot(this.produccion()));
  protected readonly isRefused = signal(false);

  /**
   * Can be read only once the view exists, so not from the constructor.
   */
  private readonly field = viewChild.required(FormField);

  ionViewDidEnter(): void {
    this.field().focus();
  }

  protected setUnits(units: number | null): void {
    this.numLabelsPrint.set(units);
    // The refusal goes away with the next change; the new number is checked only on accepting.
    this.isRefused.set(false);
  }

  protected acceptAndCloseModal(): void {
    // An empty field becomes 0, which is refused just like 1.5.
    const numLabelsPrint = this.numLabelsPrint() ?? 0;
    if (!isCount(numLabelsPrint)) {
      this.isRefused.set(true);
      return this.field().focus();
    }
    // The lot belongs to the production and can't be entered here, so the field is not marked as
    // wrong.
    if (!this.lot()) {
      this.helper.playBeep();
      this.helper.displayToast('E:LOT_NUMBER_MANDATORY');
      return;
    }
    void this.close({ numLabelsPrint, peso: this.peso_total() });
  }
}
