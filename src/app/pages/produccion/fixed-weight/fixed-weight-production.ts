/*
 * Carries a production through its server calls: start, recipe, confirmation, detail with labels,
 * ingredients and end. SendOnce runs the sequence and hands it a note, which is rewritten as the
 * production advances; if it is left half-way, UnfinishedProductions reads from that note whether
 * to delete or to end it. A refusal before the detail is recorded deletes the production, while
 * one after it leaves it recorded but open. Steps that talk to the server can be repeated for as
 * long as the person stays on the page whose address produce has kept.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import { articleCode } from '../../../domain/articles/article-name';
import { EscandalloProduccion } from '../../../models/escandallo';
import { Produccion } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { Duty } from '../../../services/centre/duty';
import { SendOnce } from '../../../services/kept/send-once';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { ProductionEnd } from '../end/production-end';
import { ArticuloProducido } from '../ingredients/summary-escandallo/summary';
import { SummaryEscandalloPage } from '../ingredients/summary-escandallo/summary-escandallo.page';
import { ProduccionService } from '../produccion.service';
import { ProductionDetails } from '../production-details';
import { producerOf } from '../start/producer';
import { ProductionStarts } from '../start/production-starts';
import { detalleOf, inicioOf, lineaOf, PesoFijo, producedOf } from './fixed-weight';
import { Unfinished, UnfinishedProductions } from './unfinished-productions';

/** Produces an article in one go: begins it, shows its recipe, records it with its labels and ends it. */
@Injectable({ providedIn: 'root' })
export class FixedWeightProduction {
  private readonly details = inject(ProductionDetails);
  private readonly end = inject(ProductionEnd);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly router = inject(Router);
  private readonly sendOnce = inject(SendOnce);
  private readonly settings = inject(SettingsService);
  private readonly starts = inject(ProductionStarts);
  private readonly unfinished = inject(UnfinishedProductions);
  private readonly duty = inject(Duty);

  /** The address of the page where it is produced: people may leave it meanwhile. */
  private page = '';

  /** True once it is recorded; false when the person decided against it: then nothing of it stays on the server. */
  async produce(article: ArticuloProducido, almacen: string, stated: PesoFijo): Promise<boolean> {
    // Taken before the first wait, so that isHere compares with the page on which the production
    // was accepted.
    this.page = this.router.url;
    const isRecorded = await this.sendOnce.send<boolean, Unfinished>({
      kind: 'one-go',
      isLocal: true,
      name: articleCode(article),
      what: article.desc_corta,
      // Starts out empty: as long as no production is noted, recall has nothing to look up and
      // returns at once.
      mark: () => ({}),
      send: (_, note) => this.produceNow(article, almacen, stated, note),
      settle: async (left) => {
        // What recall does depends on the last note. With just a production it deletes it if it
        // has no live detail; with materia_prima as well, it ends one that does have such a
        // detail.
        await this.unfinished.recall(left);
        return 'nothing';
      },
    });
    return !!isRecorded;
  }

  private async produceNow(
    article: ArticuloProducido,
    almacen: string,
    stated: PesoFijo,
    note: Note,
  ): Promise<boolean> {
    const production = await this.saveProduction(article, almacen, stated, note);
    // No production was begun, so there is none to give up.
    if (!production) return false;
    const lines = await this.getEscandalloArticulo(production, stated);
    // The first step that yields nothing or false skips the others: giving up on the recipe,
    // refusing the summary and giving up on the recording all lead to the deletion below.
    const isRecorded =
      !!lines &&
      (await this.showSummaryEscandallo(production, lines, stated)) &&
      (await this.saveProductionDetail(production, stated, lines, note));
    // The lines become a new array here, which finish may empty without touching the recipe.
    if (isRecorded) await this.endProduction(production, lines.map(lineaOf));
    else {
      // Noted without materia_prima, because endOrDelete does not finish a production that lacks
      // it: what the person turned down is not ended later on.
      await note({ production: named(production) });
      await this.working(() => this.unfinished.giveUp(production));
    }
    return isRecorded;
  }

  private async saveProduction(
    article: ArticuloProducido,
    almacen: string,
    stated: PesoFijo,
    note: Note,
  ): Promise<Produccion | undefined> {
    const { empresa_default: empresa, restaurante_default: restaurante } = this.duty;
    const inicio = inicioOf(article, stated, producerOf(this.settings, this.duty));
    const { codigo_empleado } = inicio;
    const articulo = articleCode(article);
    // Spread first, so that the company, restaurant and full article given here win over those of
    // the answer; the later steps read production.articulo.
    const whole = (begun: Produccion) => ({ ...begun, empresa, restaurante, articulo: article });
    let isNew = false;
    const begun = await this.starts.start(
      { articulo, nombre: article.desc_corta, codigo_empleado, taken: '', isInOneGo: true },
      () => {
        // Stays false when start returns a production without calling this function. That one was
        // begun earlier, and modificar then brings it up to date.
        isNew = true;
        return this.working(() => this.producciones.iniciar(almacen, articulo, inicio));
      },
      (production) => note({ production: named(whole(production)) }),
    );
    if (!begun) return undefined;
    // What was stated may have changed since the start whose answer got lost.
    if (!isNew) await this.producciones.modificar(whole(begun), inicio);
    return whole(begun);
  }

  /** Nothing when the person gave up. */
  private getEscandalloArticulo(production: Produccion, { quantProduced, numLabelsPrint }: PesoFijo) {
    return this.insist('A:PRODUCTION_NOT_SAVED', () =>
      this.producciones.escandallo(production, { peso: quantProduced, unidades: numLabelsPrint }),
    );
  }

  private async showSummaryEscandallo(
    production: Produccion,
    escandallo: EscandalloProduccion[],
    stated: PesoFijo,
  ): Promise<boolean> {
    // The summary would otherwise open over whatever page the person has gone to. False makes
    // produceNow give the production up.
    if (!this.isHere()) return false;
    const article = producedOf(production.articulo, stated);
    const goesOn = await this.overlays.open(SummaryEscandalloPage, {
      article,
      escandallo,
      production: { ...production, escandallo },
    });
    // Closing the summary without a truthy result counts as a refusal.
    return !!goesOn;
  }

  private async saveProductionDetail(
    production: Produccion,
    stated: PesoFijo,
    lines: EscandalloProduccion[],
    note: Note,
  ): Promise<boolean> {
    // Once it is recorded it is to be ended, whatever becomes of the app.
    await note({ production: named(production), materia_prima: lines.map(lineaOf) });
    const detail = detalleOf(production.articulo, stated, this.settings.value(SETTING.PRINTER));
    const isRecorded = await this.insist('A:PRODUCTION_NOT_SAVED', async () => {
      const { articulo } = production;
      await this.details.record({
        production: named(production),
        articulo: articleCode(articulo),
        nombre: articulo.desc_corta,
        isWhole: true,
        detail,
      });
      // Needed because insist reports giving up as undefined; without a value of its own, a
      // successful recording would look the same.
      return true;
    });
    return !!isRecorded;
  }

  /** Whoever gives up here finds it among the productions to end. */
  private async endProduction(production: Produccion, lines: EscandalloProduccion[]): Promise<void> {
    const isEnded = await this.insist(
      'A:PRODUCTION_NOT_ENDED',
      async () => {
        // A repeated try passes the same array, from which finish has already removed the
        // ingredients told. If the second of three failed, the next try begins with that second
        // one.
        await this.end.tell(this.unfinished.finish(production, lines));
        return true;
      },
      'CLOSE',
    );
    // Giving up on the end undoes nothing: the detail is recorded, so produceNow still returns
    // true and the page is left as after a success.
    if (isEnded) return;
    this.helper.displayToast('PRODUCTION_STAYS_OPEN', { color: 'warning' });
  }

  /** Repeats a step that fails for as long as the person wants to; nothing when they gave up. */
  private async insist<T>(
    problem: TextKey,
    step: () => Promise<T>,
    no: TextKey = 'CANCEL',
  ): Promise<T | undefined> {
    // Left in three ways: the step succeeds, the person declines another try, or the failure is
    // thrown on because they are elsewhere.
    for (;;) {
      try {
        // The await matters: returning the bare promise would let a rejection bypass the catch
        // below, and nobody would be asked.
        return await this.working(step);
      } catch (failure) {
        // The question would come up on a page that has nothing to do with it. Thrown on, the
        // failure passes through produceNow, which then neither deletes nor ends anything itself.
        if (!this.isHere()) throw failure; // it is ended or deleted another time
        const message = [problem, { error: failure }] as const;
        if (!(await this.overlays.confirm({ message, yes: 'TRY_AGAIN', no }))) return undefined;
      }
    }
  }

  private working<T>(work: () => Promise<T>): Promise<T> {
    return this.overlays.loading('PROCESSING', work);
  }

  private isHere(): boolean {
    return this.router.url === this.page;
  }
}

type Note = (unfinished: Unfinished) => Promise<void>;

/** No more of it than what names it. */
const named = ({ empresa, restaurante, num_prod, num_lin, lote, articulo }: Produccion) => ({
  empresa,
  restaurante,
  num_prod,
  num_lin,
  lote,
  articulo: { codigo: articleCode(articulo) },
});
