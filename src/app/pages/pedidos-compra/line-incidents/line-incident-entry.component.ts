/*
 * Holds a working copy of the line's incidents in `measures`, keyed by the code of their type, and
 * shows those that are to be filled in. Typing, checking and changing the sign go through
 * `change`, which replaces one measure and leaves the given line untouched. `hasWork` compares the
 * copy with that line. `validate` sends the copy and then closes with a new line that has the
 * measured values.
 */
import { Component, computed, inject, input, linkedSignal, viewChildren } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { ArticlePhoto } from '../../../components/article-photo/article-photo';
import { AmountEntry } from '../../../components/fields/amount-entry';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { CodigoEan, IncidenciaCompra, PedidoCompra, PedidoCompraLinea } from '../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { LineBarcodeButton } from '../lines/line-barcode-button';
import { nameOf } from '../lines/order-line';
import { OrderInfoButton } from '../order-info/order-info-button';
import { PedidosCompraService } from '../pedidos-compra.service';
import { checked, IncidenciaMedida, measurable, opposite, posted, shown, withValues } from './incidents';
import { IncidentsValueRangePopover } from './incidents-value-range.popover';

/** Measures what is wrong with a line, and saves it. Closes with the line as it is then; the one given stays as it was. */
@Component({
  selector: 'app-line-incident-entry',
  imports: [
    AmountEntry,
    ArticlePhoto,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    LineBarcodeButton,
    OrderInfoButton,
    PageHeader,
    TextPipe,
  ],
  templateUrl: './line-incident-entry.component.html',
  styleUrl: './line-incident-entry.component.scss',
})
export class LineIncidentEntryComponent extends Dialog<PedidoCompraLinea> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'LINE_INCIDENT_ENTRY', cssClass: 'modal-fullscreen80' };

  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);

  readonly line = input.required<PedidoCompraLinea>();
  readonly order = input.required<PedidoCompra>();
  /** The barcodes of the order: one that is assigned here joins them. */
  readonly barcodes = input.required<CodigoEan[]>();
  readonly purchase_incidents = input.required<readonly IncidenciaCompra[]>();

  /**
   * A new line or new types start the copy afresh, and what was typed is gone.
   */
  private readonly measures = linkedSignal(() => measurable(this.line(), this.purchase_incidents()));
  protected readonly incidents = computed(() => shown(this.measures(), this.purchase_incidents()));
  protected readonly name = computed(() => nameOf(this.line()));
  protected readonly families = computed(() => {
    const { nombre_subfamilia, nombre_familia } = this.line();
    return [nombre_subfamilia, nombre_familia].filter(Boolean).join(' - ');
  });

  private readonly fields = viewChildren(AmountEntry);

  ionViewDidEnter(): void {
    if (!this.isFieldChosen()) this.fields()[0]?.focus();
  }

  /** Enter leads from field to field, and saves after the last one. */
  protected goOn(from: number): void {
    // The fields come in the order of the template; after the last one there is none, which is the
    // sign to save.
    const next = this.fields()[from + 1];
    if (next) next.focus();
    else void this.validate();
  }

  protected setValor(codigo: string, valor: number | null): void {
    // The range is not checked here, so an earlier mark stays until `checkValor` runs. `posted`
    // checks once more, so a value that was only typed still goes out judged.
    this.change(codigo, (measure) => ({ ...measure, valor, isModified: true }));
  }

  protected checkValor(codigo: string): void {
    // Marks the incident as seen to even without a new value; `posted` then leaves out its name,
    // unless the value is an empty text.
    this.change(codigo, (measure) => checked({ ...measure, isModified: true }));
  }

  protected multiplyByMinusOne(codigo: string): void {
    this.change(codigo, opposite);
  }

  /** As it stands by now: fast keys are ahead of the screen. */
  private change(codigo: string, alter: (measure: IncidenciaMedida) => IncidenciaMedida): void {
    // The cast holds for codes from `incidents`, as only measured ones are shown. A code of an
    // unknown type would have no range to check.
    this.measures.update((measures) => ({
      ...measures,
      [codigo]: alter(measures[codigo] as IncidenciaMedida),
    }));
  }

  hasWork(): boolean {
    const { incidencias = {} } = this.line();
    // Compared as text, so that 4 and '4' are the same, and so are null, undefined and ''. Going
    // back to the old value leaves no work.
    return this.incidents().some(
      ({ codigo, measure }) => String(measure.valor ?? '') !== String(incidencias[codigo]?.valor ?? ''),
    );
  }

  /** What was typed stays until the server has it. The same can be sent again after an answer that never came. */
  protected readonly validate = oneAtATime(async () => {
    const { articulo, numped } = this.line();
    const order = this.order();
    // Taken once, before the wait: the values sent are those the dialog closes with, whatever is
    // typed meanwhile.
    const measures = this.measures();
    // A line without an order number of its own takes the order's.
    const line = { articulo, numped: numped || order.numped };
    await this.untilSent(() =>
      this.overlays.loading('A:SAVING_ORDER_LINE', () =>
        this.pedidos.guardarIncidenciasLinea(order, line, posted(measures)),
      ),
    );
    // Only the values are carried over; the names, ranges and marks made for measuring stay
    // behind.
    await this.close({ ...this.line(), incidencias: withValues(this.line(), measures) });
  });

  protected readonly showValueRangesMaxMin = oneAtATime(async (incidencia: IncidenciaMedida) => {
    await this.overlays.open(IncidentsValueRangePopover, { incidencia });
  });
}
