/*
 * Sends a gathered visit to the server, either as a new start or as corrected raw material, and
 * makes sure that a repeated tap or a lost answer doesn't send it twice. A start passes through
 * ProductionStarts, with a callback that hands the running production to AfterStart. Raw material
 * passes through EndedElsewhere and SendOnce, and ends in a toast and the menu. The map of starts
 * under way is the state kept here; an entry stays until its start has settled, way on included.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { delay, firstValueFrom, fromEvent } from 'rxjs';

import { articleCode } from '../../../../domain/articles/article-name';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { keyOf, shownLot } from '../../../../domain/production';
import { Produccion } from '../../../../models/produccion';
import { Duty } from '../../../../services/centre/duty';
import { SendOnce } from '../../../../services/kept/send-once';
import { DONE, HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { EndedElsewhere } from '../../ended-elsewhere';
import { InicioProduccion, MateriaPrimaGuardada, ProduccionConArticulo } from '../../produccion-actions';
import { ProduccionService } from '../../produccion.service';
import { producerOf } from '../../start/producer';
import { ProductionStarts } from '../../start/production-starts';
import { asRawMaterial, isShown } from '../recipe-line';
import { RunningLots } from '../select-ingredients-production/loading/running-lots';
import { Visit } from '../select-ingredients-production/visit';
import { AfterStart } from './after-start';
import { orderOf, startBody, startOf } from './start-body';

/** Starts a production, or saves its raw material, and leads on. */
@Injectable({ providedIn: 'root' })
export class ProductionLaunch {
  private readonly afterStart = inject(AfterStart);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly router = inject(Router);
  private readonly runningLots = inject(RunningLots);
  private readonly sendOnce = inject(SendOnce);
  private readonly settings = inject(SettingsService);
  private readonly starts = inject(ProductionStarts);
  private readonly duty = inject(Duty);

  /** The starts under way, by what they start. */
  private readonly starting = new Map<string, Promise<boolean>>();

  /**
   * True once the server has started it: it must never be sent again. Fails when nothing was started, and is false
   * when the person decided against it. Two taps share one start.
   */
  startProduction(visit: Visit, pausada = false): Promise<boolean> {
    // An order is named by its numbers, such as {"num_prod":"1206","num_lin":"1"}, and anything
    // else by its article. Two visits to the same article thus share a start even if their scales
    // or lines differ.
    const name = JSON.stringify(orderOf(visit) ?? articleCode(visit.article));
    // The entry goes on success and on failure, so a failed start can be tried again. A finally
    // callback runs later than the set below, even when start fails at once, so no settled promise
    // is left in the map.
    const start =
      this.starting.get(name) ?? this.start(visit, pausada).finally(() => this.starting.delete(name));
    this.starting.set(name, start);
    return start;
  }

  private async start(visit: Visit, pausada: boolean): Promise<boolean> {
    const page = this.router.url;
    // Built before anything is sent. If no producer is set this throws, and as the method is async
    // the caller gets a rejection with nothing started.
    const body = startBody(visit, pausada, producerOf(this.settings, this.duty));
    let wayOn: Promise<void> | undefined;
    // Settles when the way on has ended or a dialog has been visible for a moment, whichever is
    // first. wayOn is kept outside so that the rest of the way can still be awaited.
    const seen = (production: Produccion) => {
      // Whoever has left meanwhile is busy with something else by now.
      if (this.router.url !== page) return this.afterStart.tellStarted(production, visit);
      wayOn = this.afterStart.goOn(production, visit, pausada);
      return Promise.race([wayOn, dialogSeen()]); // the weighing in it may take all day
    };
    const production = await this.starts.start(startOf(visit, body), () => this.send(visit, body), seen);
    // Holds the result back until the weighing or navigation is over. It passes at once when the
    // person had left, as wayOn was never set.
    await wayOn;
    return !!production;
  }

  private send(visit: Visit, body: InicioProduccion): Promise<Produccion> {
    const order = orderOf(visit);
    const article = articleCode(visit.article);
    return this.overlays.loading('PROCESSING', () =>
      order
        ? this.producciones.iniciarOrden(order, article, body)
        : this.producciones.iniciar(visit.almacen, article, body),
    );
  }

  readonly saveMateriaPrima = oneAtATime(async (visit: Visit) => {
    const { empresa_default: empresa, restaurante_default: restaurante } = this.duty;
    const { num_prod, num_lin, article: articulo } = visit;
    // A visit without the record of its production is addressed by the centre on duty and its own
    // numbers.
    const production = visit.production ?? { empresa, restaurante, num_prod, num_lin, articulo };
    let saved: MateriaPrimaGuardada | undefined;
    const isSaved = await this.elsewhere.change(production, 'PROCESSING', async () => {
      saved = await this.save(production, visit);
    });
    // The change didn't go through, so there is neither a toast nor a way to the menu.
    if (!isSaved) return;
    // Later spreads win, so the server's reply overrides the known production. When saved is
    // undefined it adds nothing, and the lot comes from the production itself.
    await this.tellSaved({ lote: '', ...production, ...saved });
    await this.nav.navigateForward('/menu');
  });

  /** Nothing when the server had saved it already. */
  private save(
    production: ProduccionConArticulo,
    { lines }: Visit,
  ): Promise<MateriaPrimaGuardada | undefined> {
    // settle finds out whether an earlier attempt had arrived, by comparing the shown lines with
    // the lots the server holds. A reply of undefined means saved, while 'nothing' means that it
    // still has to be sent.
    return this.sendOnce.send<MateriaPrimaGuardada | undefined>({
      kind: 'raw-material',
      isLocal: true,
      name: keyOf(production),
      send: () => this.producciones.actualizarMateriaPrima(production, asRawMaterial(lines)),
      // Lots that are new to the server would be taken once more.
      settle: async () =>
        (await this.runningLots.areSaved(production, lines.filter(isShown)))
          ? { reply: undefined }
          : 'nothing',
    });
  }

  private async tellSaved(
    saved: Pick<MateriaPrimaGuardada, 'lote' | 'lote_formateado' | 'errores_mat_prima'>,
  ): Promise<void> {
    // The dialog is awaited, so the toast can't run out unseen behind it.
    if (saved.errores_mat_prima) {
      await this.overlays.tell(
        'Se ha grabado la materia prima pero se ha detectado problemas con el stock que deberá resolverse antes de ' +
          `finalizar la producción: <br/><br/>${saved.errores_mat_prima}`,
      );
    }
    const message = `LA MATERIA PRIMA DE LA PRODUCCIÓN CON EL NÚMERO DE LOTE "${shownLot(saved)}" HA SIDO MODIFICADA`;
    this.helper.displayToast(message, DONE);
  }
}

/** An app that dies while a dialog has hardly opened leaves people in doubt of what it was. */
const dialogSeen = () =>
  firstValueFrom(fromEvent(document, 'ionModalDidPresent').pipe(delay(DONE.duration!)));
