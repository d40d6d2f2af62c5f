/*
 * Shows the two ranges that an incident can be judged by, the purchase incident's and the
 * subfamily's, and marks the one in force. It reads the pairs that `IncidenciaMedida` keeps apart,
 * because `valor_minimo` and `valor_maximo` hold just the range in force. `ranges` builds the
 * rows, and the template compares the `tipo` of a row with the incident's to find the one to mark.
 */
import { Component, input } from '@angular/core';

import { CloseFooter } from '../../../components/frame/close-footer';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { DecimalPipe } from '../../../components/pipes/decimal.pipe';
import { isGiven } from '../../../domain/rounding';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { IncidenciaMedida } from './incidents';

/** Says from where the range of an incident comes. */
@Component({
  selector: 'app-incidents-value-range',
  imports: [CloseFooter, DecimalPipe, Icon, PageHeader],
  template: `
    @let incident = incidencia();
    <app-page-header back="" [title]="incident.nombre" />
    <dl tabindex="0">
      @for (range of ranges(); track range.tipo) {
        <div [class.in-force]="range.tipo === incident.tipo">
          <dt>{{ range.name }}</dt>
          <dd>
            @if (range.tipo === incident.tipo) {
              <app-icon name="check-circle" />
            }
            min: {{ isGiven(range.min) ? (range.min | decimal) : '' }} / max:
            {{ isGiven(range.max) ? (range.max | decimal) : '' }}
          </dd>
        </div>
      }
    </dl>
    <app-close-footer (leave)="close()" />
  `,
  styles: `
    dl {
      margin: 0;
      padding: 4px 20px;
      font-size: var(--text);
    }
    div {
      padding-block: 16px;
      color: var(--muted);
    }
    div + div {
      border-block-start: 1px solid var(--line);
    }
    dt {
      font-size: var(--text-small);
    }
    dd {
      display: flex;
      align-items: center;
      gap: 8px;
      margin: 0;
      font-size: var(--text-large);
      font-variant-numeric: tabular-nums;
    }
    .in-force dd {
      color: var(--ion-text-color);
      font-weight: 650;
    }
    app-icon {
      color: var(--ion-color-success);
    }
  `,
})
export class IncidentsValueRangePopover extends Dialog {
  static readonly frame: DialogFrame = { label: 'MIN_MAX_VALUES', cssClass: 'modal-small' };

  readonly incidencia = input.required<IncidenciaMedida>();

  /**
   * A template reaches only members of its class, so the imported function is made one. It leaves
   * a bound blank that isn't given.
   */
  protected readonly isGiven = isGiven;

  protected ranges() {
    const incident = this.incidencia();
    // The letters have to be those that an incident's `tipo` can take. A line with its own range
    // from -2 to 4 has 'S', so the second row is marked; with 0 to 0 it has 'I', and the first is.
    return [
      {
        tipo: 'I',
        name: 'RANGO DEFINIDO POR INCIDENCIA COMPRA',
        min: incident.valor_minimo_incidencia,
        max: incident.valor_maximo_incidencia,
      },
      {
        tipo: 'S',
        name: 'RANGO DEFINIDO POR SUBFAMILIA',
        min: incident.valor_minimo_linea_incidencia,
        max: incident.valor_maximo_linea_incidencia,
      },
    ];
  }
}
