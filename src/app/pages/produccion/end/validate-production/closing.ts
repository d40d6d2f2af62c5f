/*
 * Takes a production from its last checks to its end on the server. `end` checks the weights, asks
 * for the final quality number where the article wants one, asks for confirmation and then sends
 * the data: the lines of raw material side by side, then the quality numbers, then the request
 * that ends it. A step that fails stops those after it. `quality` and `saved` outlive a failed
 * attempt, so another call of `end` on the same instance picks up where the last one stopped.
 */
import { inject, Injectable } from '@angular/core';

import { errorMessage } from '../../../../domain/error-message';
import { isBeingWeighed, nameOf } from '../../../../domain/production';
import { numberOrZero } from '../../../../domain/rounding';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProductionPause } from '../../pause/production-pause';
import { ProduccionService } from '../../produccion.service';
import { askFinalQuality } from '../../start/set-quality-number/ask-final-quality';
import { QualityNumbers } from '../../start/set-quality-number/set-quality-number.page';
import { ProductionEnd } from '../production-end';
import { orderQuantities } from './rules/production-data';
import { materiaPrimaBody } from './rules/recipe-lines';
import { subproductTotals } from './rules/subproducts';
import { weightError } from './rules/weight-check';
import { Summary, Validation } from './validation';

/** Somebody has resumed the production since people looked at it. */
class WeighedAgain extends Error {
  /**
   * Carries the production as it was found on the check, which `end` hands to `pause.free`. It has
   * no message, as its text is never shown.
   */
  constructor(readonly production: Produccion) {
    super();
  }
}

/** Ends the production of a page. */
@Injectable()
export class Closing {
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly pause = inject(ProductionPause);
  private readonly producciones = inject(ProduccionService);
  private readonly productionEnd = inject(ProductionEnd);
  private readonly settings = inject(SettingsService);
  private readonly validation = inject(Validation);

  /**
   * Holds the answer across attempts. It has to stay the same object, since `saved` recognises
   * records by identity.
   */
  private quality?: QualityNumbers;
  /** What the server has taken already: after a failure only the rest is sent. */
  private readonly saved = new WeakSet<object>();

  /**
   * Checks, asks, saves and ends. Whether the production has ended, or nothing when it went on meanwhile and has to be looked
   * at anew; people know why.
   */
  async end(summary: Summary, peso_real: number): Promise<boolean | undefined> {
    // The weights come first, so that nobody types a quality number for a production that is
    // turned down anyway.
    if (!this.validateWeights(summary, peso_real) || !(await this.askQualityNumber(summary))) return false;
    const question = {
      message: 'ASK_END_PRODUCTION',
      no: 'NO',
      loses: nameOf(summary.production),
    };
    if (!(await this.overlays.confirm(question))) return false;
    try {
      await this.overlays.loading('Guardando los datos', () =>
        // Any step may find that the production has ended before.
        this.productionEnd.tell(this.saveProduction(summary, peso_real)),
      );
      return true;
    } catch (failure) {
      // Has to come before the general handling, which would show an error without text. The
      // caller tells this `undefined` from the `false` of a refusal or a failure.
      if (failure instanceof WeighedAgain) {
        await this.pause.free(failure.production);
        return undefined;
      }
      if (!(await this.elsewhere.explains(summary.production, failure))) {
        await this.overlays.tell(failure as Error, 'CLOSE');
      }
      return false;
    }
  }

  private validateWeights(summary: Summary, peso_real: number): boolean {
    const { escandallo, production, subproductos, peso_materia_prima_igual_producido } = summary;
    // Raw material that follows from the weight of the product is never too little.
    const isChecked =
      this.settings.value(SETTING.CHECK_PESO_TOTAL_VS_MATERIA_PRIMA) && !peso_materia_prima_igual_producido;
    const weights = { peso: production.peso, peso_real, subproductos: subproductTotals(subproductos).peso };
    // Without the check this is `false`, which raises no toast and lets the production pass.
    const error = isChecked && weightError(escandallo, weights);
    if (error) this.helper.displayToast(error);
    return !error;
  }

  /** False without one, where the article asks for it. */
  private async askQualityNumber({ production }: Summary): Promise<boolean> {
    if (production.articulo.produccion_pedir_num_calidad !== 'S') return true;
    // Asks only while there is no answer: a question left unanswered keeps the field empty and
    // comes back on the next attempt.
    this.quality ??= await askFinalQuality(this.overlays, this.helper, nameOf(production));
    return !!this.quality;
  }

  private async saveProduction(summary: Summary, peso_real: number): Promise<void> {
    const { production, escandallo } = summary;
    // Comes before any saving, so that a production being weighed again gets neither lines nor an
    // end.
    if (!(await this.productionEnd.isOnItsWay(production))) {
      const now = await this.elsewhere.check(production);
      if (isBeingWeighed(now)) throw new WeighedAgain(now);
    }
    // Waits for all the lines, even when one fails. A failure then throws here, before the quality
    // numbers and the end; the lines that went through are not sent again.
    await allSettled(
      escandallo.map((line) =>
        this.save(line, () => this.producciones.guardarMateriaPrima(production, materiaPrimaBody(line))),
      ),
    );
    const { quality } = this;
    if (quality) {
      const { qualityNumber: num_calidad_final, defectiveQualityNumbers: num_calidad_defectuosos } = quality;
      const numbers = { num_calidad_final, num_calidad_defectuosos };
      // The key is `quality` and not `numbers`, which is a new object on each attempt and would
      // never be found in `saved`.
      await this.save(quality, () => this.producciones.modificar(production, numbers));
    }
    // Stays last: it is reached once everything above has been saved.
    await this.productionEnd.once(production, () => this.endProduction(production, peso_real));
  }

  private async save(record: object, send: () => Promise<unknown>): Promise<void> {
    if (this.saved.has(record)) return;
    await send();
    // Marked after the reply, so a request that fails leaves the record to be sent on the next
    // attempt.
    this.saved.add(record);
  }

  private endProduction(production: Produccion, peso_real: number): Promise<void> {
    // A real weight of 0 or less counts as not given, and neither field is sent. With 9.5 and a
    // `peso` of '9.600' it gives 9.5 and 9.6.
    const real = peso_real > 0 ? { peso_real, peso_etiquetado: numberOrZero(production.peso) } : undefined;
    // `Validation` has to hold the data of this same production: the kind of ending and any stated
    // quantities come from there.
    const { data } = this.validation;
    if (!data.isOrdenFab) return this.producciones.finalizar(production, real);
    return this.producciones.finalizarOrdenFabricacion(production, {
      ...orderQuantities(data, production),
      idImpresora: this.settings.value(SETTING.PRINTER) ?? '0',
      ...real,
    });
  }
}

/** Waits for every request; then fails with all that went wrong, each message once. */
async function allSettled(requests: Promise<unknown>[]): Promise<void> {
  const results = await Promise.allSettled(requests);
  const failures = results.flatMap((result) =>
    result.status === 'rejected' ? [errorMessage(result.reason)] : [],
  );
  // Three lines failing with one message and a fourth with another give a text of two lines. A
  // recipe without lines passes.
  if (failures.length) throw new Error([...new Set(failures)].join('\n'));
}
