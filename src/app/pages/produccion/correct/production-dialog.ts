/*
 * Gathers the four values that identify a production into one key for the dialogs that extend it.
 * The inputs are required, so `production` can be read only once they are set, from ngOnInit on;
 * it follows them if they change.
 */
import { computed, Directive, input } from '@angular/core';

import { Numeric } from '../../../models/numeric';
import { ClaveProduccion } from '../../../models/produccion';
import { Dialog } from '../../../services/screen/dialog';

/** The production whose records a dialog corrects, as the dialog is told of it. */
@Directive()
export abstract class ProductionDialog<Result> extends Dialog<Result> {
  readonly empresa = input.required<string>();
  readonly restaurante = input.required<string>();
  readonly num_prod = input.required<Numeric>();
  readonly num_lin = input.required<Numeric>();

  protected readonly production = computed((): ClaveProduccion => ({
    empresa: this.empresa(),
    restaurante: this.restaurante(),
    num_prod: this.num_prod(),
    num_lin: this.num_lin(),
  }));
}
