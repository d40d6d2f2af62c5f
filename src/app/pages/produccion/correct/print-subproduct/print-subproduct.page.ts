/*
 * Records a typed number of units of a subproduct one by one, each as its own record with its own
 * time. The quantity drives the total weight and whether printing is allowed; printing first
 * checks the production, then runs the loop and closes. The loop gathers successes and failures
 * apart, so that the user gets one message for the failures and one for what was created.
 */
import { Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { FormField } from '../../../../components/fields/form-field';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { timeStamp } from '../../../../domain/formats';
import { listOf } from '../../../../domain/list';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { isCount, numberOrZero } from '../../../../domain/rounding';
import { Etiqueta } from '../../../../models/articulo';
import { Produccion, SubproductoProducido } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { DONE, HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProductionDetails } from '../../production-details';

/** Records units of something that a production gives besides, with a label for each. Closes with true after that. */
@Component({
  selector: 'app-print-subproduct',
  imports: [FormField, IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe, WeightPipe],
  templateUrl: './print-subproduct.page.html',
  styleUrl: './print-subproduct.page.scss',
})
export class PrintSubproductPage extends Dialog<true> {
  static readonly frame: DialogFrame = { label: 'SUBPRODUCT', cssClass: 'modal-fullscreen95' };

  private readonly details = inject(ProductionDetails);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  readonly subproduct = input.required<SubproductoProducido>();
  readonly production = input.required<Produccion>();

  /** Units to record and labels to print; null while the field is empty. */
  protected readonly cantidad = signal<number | null>(0);
  /** Kilograms. */
  protected readonly pesoTotal = computed(
    () => Number(this.cantidad()) * numberOrZero(this.subproduct().articulo.peso_medio_unid),
  );
  protected readonly allow_print = computed(() => isCount(this.cantidad()));
  /** Something was typed that is no number of labels. */
  protected readonly isRefused = computed(() => !!this.cantidad() && !this.allow_print());
  /**
   * Picks the label formats from the settings whose `codigo` is the one the article asks for. The
   * comparison is strict, so a number doesn't match the same digits in a string; without a match
   * the list is empty.
   */
  protected readonly etiquetas_filtradas = computed(() =>
    listOf<Etiqueta>(this.settings.value(SETTING.ETIQUETAS)).filter(
      ({ codigo }) => codigo === this.subproduct().articulo.tipo_etiqueta_produccion,
    ),
  );

  private readonly field = viewChild.required(FormField);

  ionViewDidEnter(): void {
    this.field().focus();
  }

  protected readonly print = oneAtATime(async () => {
    // An amount that is no count ends here: nothing is recorded and the dialog stays open.
    if (!this.allow_print()) return;
    await this.elsewhere.work(this.production(), async () => {
      // Has to come before the first record: if it throws, no unit is written.
      await this.elsewhere.check(this.production());
      await this.saveProductionSubproducto(Number(this.cantidad()));
      await this.close(true);
    });
  });

  /** One after the other; what fails holds none of the others back. */
  private async saveProductionSubproducto(cantidad: number): Promise<void> {
    const created: string[] = [];
    const failures: string[] = [];
    // What the latest successful record returned, handed on to the next one. A failure leaves it
    // as it was, so the unit after it still gets the earlier value. This is why the units can't be
    // recorded in parallel.
    let last: number | undefined;
    for (let number = 1; number <= cantidad; number++) {
      // Taken anew for each unit and kept, because the record and the closing message have to
      // state the same time.
      const time = timeStamp();
      try {
        last = await this.overlays.loading(`Imprimiendo etiquetas (${number}/${cantidad})`, () =>
          this.record(time, last),
        );
        created.push(time);
      } catch (failure) {
        failures.push(this.texts.say(failure as Error));
      }
    }
    // Equal texts are told once: five units that fail for the same reason give one line, not five.
    if (failures.length) await this.overlays.tell([...new Set(failures)].join('\n'));
    if (!created.length) return;
    // One line, however many there are: a long message would push the page away.
    const count = created.length > 1 ? `${created.length} × ` : '';
    // With three units of which the second fails, this reads "2 × " and gives the time of the
    // third. A single one goes without a count.
    const message = `${count}Subproducto creado  a las ${created.at(-1)}`;
    this.helper.displayToast(message, { ...DONE, duration: 2000 });
  }

  /**
   * Describes exactly one unit with the average weight of the article, so a quantity of 3 becomes
   * three records and not one with 3 units. `last` is undefined until a record has returned a
   * number.
   */
  private record(hora_impresion: string, last: number | undefined): Promise<number | undefined> {
    const { articulo } = this.subproduct();
    const detail = {
      cajas: 0,
      unidades: 1,
      peso: articulo.peso_medio_unid,
      idImpresora: this.settings.value(SETTING.PRINTER),
      hora_impresion,
      observaciones: `Subproducto creado desde pantalla Finalizar  a las ${hora_impresion}`,
    };
    const { codigo, desc_corta: nombre } = articulo;
    const given = { production: this.production(), articulo: codigo, nombre, isSubproduct: true, detail };
    return this.details.record(given, { last });
  }
}
