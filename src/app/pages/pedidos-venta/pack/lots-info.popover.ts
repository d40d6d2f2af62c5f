/*
 * Lists the lots of one associated article, each with its identifiers and its units as unitsOf
 * works them out. It changes nothing: the article comes in as an input from the pack dialog, and
 * closing is left to the Dialog base.
 */
import { Component, inject, input } from '@angular/core';

import { CloseFooter } from '../../../components/frame/close-footer';
import { PageHeader } from '../../../components/frame/page-header';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { Texts } from '../../../services/texts';
import { ArticuloAsociado } from '../pedido-venta';
import { unitsOf } from './served';

/** Shows how much of which lots has gone into a pack. */
@Component({
  selector: 'app-lots-info-popover',
  imports: [CloseFooter, PageHeader, QuantityFormatPipe],
  template: `
    <app-page-header back="" [title]="title" />
    <ul tabindex="0">
      @for (lot of articulo_asociado().lotes; track $index) {
        <li>{{ lot.idRegistroLote }} / {{ lot.lote }} / {{ unitsOf(lot) | quantityFormat }}&nbsp;Uds.</li>
      }
    </ul>
    <app-close-footer (leave)="close()" />
  `,
  styles: `
    ul {
      display: grid;
      gap: var(--gap);
      margin: 0;
      padding: 16px 20px;
      font-size: var(--text);
      font-weight: 650;
      font-variant-numeric: tabular-nums;
      list-style: none;
      overflow-wrap: anywhere;
    }
  `,
})
export class LotsInfoPopover extends Dialog {
  static readonly frame: DialogFrame = { label: 'LOTS', cssClass: 'modal-small' };

  /**
   * The pack dialog passes it to Overlays.open under this very name, so renaming one means
   * renaming both.
   */
  readonly articulo_asociado = input.required<ArticuloAsociado>();

  /**
   * Worked out once, when the popover is created; inject works here because field initializers run
   * in the injection context.
   */
  protected readonly title = inject(Texts).get('LOTS').toUpperCase();
  /**
   * A template reaches only members of its class, so the imported function is held here too.
   */
  protected readonly unitsOf = unitsOf;
}
