import { Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Icon } from '../../../../../components/icon';
import { QuantityFormatPipe } from '../../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../../components/text.pipe';
import { numberOrZero } from '../../../../../domain/rounding';
import { SubproductoProducido } from '../../../../../models/produccion';

/** What a production gives besides, with the ways to record more of it. */
@Component({
  selector: 'app-subproduct-row',
  imports: [Icon, IonButton, QuantityFormatPipe, TextPipe, WeightPipe],
  templateUrl: './subproduct-row.html',
  styleUrls: ['./row.scss', './subproduct-row.scss'],
  host: { role: 'listitem', '[class.some]': 'isSome()' },
})
export class SubproductRow {
  readonly subproduct = input.required<SubproductoProducido>();
  /** It is weighed piece by piece; otherwise its labels are printed by number. */
  readonly weighable = input(false);
  /** There is a scale to weigh it on. */
  readonly hasScale = input(false);

  readonly weigh = output();
  readonly print = output();
  readonly editUnits = output();
  readonly editDetails = output();

  protected readonly isSome = computed(() => numberOrZero(this.subproduct().cantidad) !== 0);
  /** A label for all of it together. */
  protected readonly hasTotalsLabel = computed(
    () => !['', '0'].includes(String(this.subproduct().articulo.tipo_etiqueta_totales ?? '')),
  );
}
