/*
 * Brings what is pending to the server, reads the production with its recipe and subproducts, and
 * publishes all of it as one summary. `open` has to come first, as the loading works on its data.
 * A load then goes in a fixed order: pause, typed units, reading, lots, publishing, warnings. What
 * is done is noted in `data` and `typed` on the way, so a load after a failure doesn't repeat it.
 * Until a load succeeds, the former summary stays.
 */
import { computed, ErrorHandler, inject, Injectable, signal } from '@angular/core';

import { ATRIBUTOS_SUBPRODUCTO } from '../../../../domain/articles/article-attributes';
import { heldScaleText, isOnScale, shownLot } from '../../../../domain/production';
import { Produccion, SubproductoProducido } from '../../../../models/produccion';
import { DONE, HelperService } from '../../../../services/screen/helper.service';
import { ApiError } from '../../../../services/server/api-error';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProduccionService } from '../../produccion.service';
import {
  hasLots,
  isByWeight,
  lacksLots,
  lotWarnings,
  takesProducedWeight,
  withProducedWeight,
} from './rules/produced-weight';
import { productionData, ProductionData, updated } from './rules/production-data';
import { LineaEscandallo, recipeLines } from './rules/recipe-lines';
import { producedSubproducts } from './rules/subproducts';

/** A production as it stands, to be checked before it ends. */
export interface Summary {
  production: Produccion;
  escandallo: readonly LineaEscandallo[];
  subproductos: readonly SubproductoProducido[];
  /** The raw material weighs what came out: nobody types either. */
  peso_materia_prima_igual_producido: boolean;
}

/** The production of a page, as the server holds it. */
@Injectable()
export class Validation {
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly errors = inject(ErrorHandler);
  private readonly helper = inject(HelperService);
  private readonly producciones = inject(ProduccionService);

  /** What the page was opened with. */
  data!: ProductionData;
  readonly summary = signal<Summary | undefined>(undefined);
  /** It can't end before these of its ingredients have a lot. */
  readonly withoutLots = computed(() => {
    // Empty before the first load, and also where the raw material doesn't follow the product,
    // even if a line lacks its lot.
    const summary = this.summary();
    return summary?.peso_materia_prima_igual_producido ? summary.escandallo.filter(lacksLots) : [];
  });
  /** Subproducts whose units somebody has typed, until the server has answered. */
  private readonly typed = new Map<string, SubproductoProducido>();

  /**
   * Data that can't be used throw before anything is assigned.
   */
  open(json: string | null): void {
    const data = productionData(json);
    if (!data) throw new Error('No se ha recibido datos de la producción');
    this.data = data;
  }

  /** Settles what is still to be done on the server and reads everything again. After a failure only the rest is done. */
  async load(): Promise<void> {
    if (isOnScale(this.data.production)) await this.pausarProduccion(this.data.production);
    // Before the reading, or the server's old number would replace the typed one.
    await this.saveTypedUnits();
    const summary = await this.read();
    // After the reading, which works out the weights of the lots. If saving fails, the summary
    // isn't published and the next load saves them again.
    if (summary.peso_materia_prima_igual_producido) await this.saveLots(summary);
    this.summary.set(summary);
    this.warn(summary);
  }

  /**
   * Shows the new number at once but sends nothing: the next load does. Units typed twice for the
   * same article leave only the last entry to send.
   */
  setUnits(subproduct: SubproductoProducido): void {
    this.typed.set(subproduct.art_asociado, subproduct);
    this.summary.update(
      (summary) =>
        summary && {
          ...summary,
          subproductos: summary.subproductos.map((row) =>
            row.art_asociado === subproduct.art_asociado ? subproduct : row,
          ),
        },
    );
  }

  /** Frees the scale for others. */
  private async pausarProduccion(production: Produccion): Promise<void> {
    const lot = shownLot(await this.producciones.pausar(production));
    // Noted as soon as the server has answered, before a later step can fail. With the scale at
    // '0' the next load doesn't pause again. If the pause itself fails, this isn't reached and it
    // is tried again.
    this.data = { ...this.data, production: { ...production, idBalanza: '0', pausada: 'S' } };
    const message =
      `LA PRODUCCIÓN CON EL NÚMERO DE LOTE "${lot}" HA SIDO PAUSADA Y SE HA LIBERADO LA BALANZA ` +
      heldScaleText(production);
    this.helper.displayToast(message, DONE);
  }

  private async saveTypedUnits(): Promise<void> {
    for (const [code, subproduct] of this.typed) {
      // The request has other names for the two amounts. With 5 typed over 2 units of 1 kg, it
      // carries cantidad_restada 5 and pesoVolRestado 1.
      const { cantidad: cantidad_restada, cantidad_teorica_por_peso: pesoVolRestado } = subproduct;
      const totals = { ...subproduct, cantidad_restada, pesoVolRestado };
      try {
        await this.producciones.guardarSubproducto(this.data.production, code, totals);
      } catch (failure) {
        // Without an answer nobody knows whether the units were saved, so the entry stays for the
        // next load and this one stops.
        if (!(failure as ApiError).refused) throw failure;
        this.errors.handleError(failure); // the server's own number shows again
      }
      // Reached after a success or a refusal. A Map allows deleting the current entry during the
      // loop without skipping the next.
      this.typed.delete(code);
    }
  }

  private async read(): Promise<Summary> {
    const { production, stated } = this.data;
    // Only an explicit 'N' turns them off. An article without the field is asked for its
    // subproducts.
    const hasSubproducts = production.articulo.produccion_pedir_subproductos !== 'N';
    // These don't depend on each other and run together. One failure fails the whole reading.
    const [recipe, subproducts, recorded] = await Promise.all([
      this.producciones.escandallo(production),
      hasSubproducts ? this.producciones.subproductosArticulo(production, ATRIBUTOS_SUBPRODUCTO) : [],
      hasSubproducts ? this.producciones.subproductos(production) : [],
    ]);
    // Last, so that pieces which have only just been recorded are counted.
    const latest = await this.producciones.leerResumen(production);
    // Throws when the production has ended or was deleted, so no summary is built from it. A pause
    // alone passes, since nobody weighs here.
    this.elsewhere.compare(production, latest);
    const current = updated(this.data, latest);
    const lines = recipeLines(recipe, current.materia_prima, stated?.unitsQtyProduced);
    const isEqual = takesProducedWeight(current, lines, !!this.summary()?.peso_materia_prima_igual_producido);
    return {
      production: current,
      escandallo: isEqual ? withProducedWeight(current, lines) : lines,
      subproductos: producedSubproducts(subproducts, recorded),
      peso_materia_prima_igual_producido: isEqual,
    };
  }

  private async saveLots({ escandallo }: Summary): Promise<void> {
    // One after another. Lines without a lot are left out here and turn up in `withoutLots`
    // instead.
    for (const line of escandallo.filter(isByWeight).filter(hasLots)) {
      await this.producciones.actualizarLotes(line, line.lotes);
    }
  }

  private warn({ escandallo, peso_materia_prima_igual_producido }: Summary): void {
    // All warnings share one message, with a blank line between them.
    const warnings = peso_materia_prima_igual_producido ? lotWarnings(escandallo) : [];
    if (warnings.length) this.helper.displayToast(warnings.join('\n\n'));
  }
}
