import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { articleCode } from '../../domain/articles/article-name';
import { pause } from '../../domain/pause';
import { keyOf, shownLot } from '../../domain/production';
import { Articulo } from '../../models/articulo';
import { Numeric } from '../../models/numeric';
import { ClaveProduccion, Produccion } from '../../models/produccion';
import { TextKey, Words } from '../../models/texts';
import { LOOK_EVERY } from '../../services/equipment/held-scales';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { ApiError, isUnreached } from '../../services/server/api-error';
import { Texts } from '../../services/texts';
import { ProduccionService } from './produccion.service';

/** A production as somebody has it open. */
export type OpenProduction = ClaveProduccion &
  Partial<
    Pick<
      Produccion,
      'lote' | 'lote_formateado' | 'pendiente_cierre_definitivo' | 'articulo_data' | 'idBalanza'
    >
  > & { articulo: Partial<Articulo> | string };

/** Nothing more can be done to a production. What became of it is the message. */
export class ProductionGone extends ApiError {
  constructor(
    message: string,
    /** Names the production, so that people read of it once. */
    readonly topic: string,
  ) {
    super(message, 409);
  }
}

/**
 * While somebody works on a production here, others may end, delete or pause it. Its record on the server tells; people
 * read it over the menu.
 */
@Injectable({ providedIn: 'root' })
export class EndedElsewhere {
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly router = inject(Router);
  private readonly texts = inject(Texts);

  /** Does something with a production. False when that failed because it is gone. */
  async work(production: OpenProduction, work: () => Promise<unknown>): Promise<boolean> {
    const page = this.router.url;
    try {
      await work();
      return true;
    } catch (failure) {
      if (await this.explains(production, failure, page)) return false;
      throw failure;
    }
  }

  /** The same for what changes it: nothing is written over what others have ended it with. */
  change(production: OpenProduction, message: Words, change: () => Promise<unknown>): Promise<boolean> {
    return this.work(production, () =>
      this.overlays.loading(message, async () => {
        await this.check(production);
        await change();
      }),
    );
  }

  /** Whether something failed because the production is gone: people know by then. */
  async explains(production: OpenProduction, failure: unknown, page = this.router.url): Promise<boolean> {
    if (isUnreached(failure)) return false;
    const reason =
      failure instanceof ProductionGone
        ? failure
        : await this.check(production).catch((found: unknown) => found);
    if (!(reason instanceof ProductionGone)) return false;
    await this.tell(reason.message, page, reason.topic);
    return true;
  }

  /**
   * Looks after a production that is weighed here until that `isOver`: others may need its scale, and their next piece must
   * not be read here. Gives what became of it. While it `isBusy`, it may be paused from here.
   */
  async watch(
    production: OpenProduction,
    isOver: () => boolean,
    isBusy: () => boolean,
  ): Promise<ProductionGone | undefined> {
    while (!isOver()) {
      await pause(LOOK_EVERY);
      if (isOver() || isBusy()) continue;
      const gone = await this.check(production, true).catch((reason: unknown) => reason);
      if (gone instanceof ProductionGone && !isOver() && !isBusy()) return gone;
    }
    return undefined;
  }

  /**
   * Reads its record. Fails with a {@link ProductionGone} when others have put an end to it. For whoever weighs it, a pause
   * is one too.
   */
  async check(production: OpenProduction, isWeighed = false): Promise<Produccion> {
    return this.compare(production, await this.producciones.estado(production), isWeighed);
  }

  /** The same for who has read its record `now`. */
  compare(production: OpenProduction, now: Produccion | undefined, isWeighed = false): Produccion {
    const sentence = fateOf(production, now, isWeighed);
    if (now && !sentence) return now;
    const names = [now?.articulo, production.articulo, production.articulo_data].map(nameOf);
    const words = {
      articulo: names.find((name) => !!name) ?? articleCode(production.articulo),
      lote: shownLot(production) || shownLot(now ?? {}),
    };
    throw new ProductionGone(this.texts.get(sentence!, words), `gone ${keyOf(production)}`);
  }

  /** Leads to the menu with the message, unless people have left the `page` by themselves. */
  async tell(message: string, page: string, topic?: string): Promise<void> {
    this.helper.displayToast(message, { topic });
    if (this.router.url !== page) return;
    await this.nav.navigateRoot('/menu', { replaceUrl: true });
    this.overlays.leavePage();
  }
}

const nameOf = (article: OpenProduction['articulo'] | null | undefined): string =>
  (typeof article === 'object' && article?.desc_corta) || '';

/** What people read of it. One that waited for its final labels had ended before: only its close for good is news. */
export function fateOf(
  before: Pick<OpenProduction, 'pendiente_cierre_definitivo' | 'idBalanza'>,
  now: Partial<Produccion> | undefined,
  isWeighed: boolean,
): TextKey | undefined {
  if (!now || now.anulada === 'S') return 'E:PRODUCTION_DELETED_MEANWHILE';
  const isLabelled = [before, now].every(({ pendiente_cierre_definitivo: waits }) => waits === 'S');
  if (now.finalizada === 'S' && !isLabelled) return 'E:PRODUCTION_ENDED_MEANWHILE';
  const isPaused = now.pausada === 'S' || isOnOtherScale(before.idBalanza, now.idBalanza);
  return isWeighed && isPaused ? 'E:PRODUCTION_PAUSED_MEANWHILE' : undefined;
}

/** Somebody has paused it and goes on elsewhere: the scale here is for others by now. */
const isOnOtherScale = (before: Numeric | undefined, now: Numeric | undefined): boolean =>
  !!Number(before) && !!Number(now) && String(before) !== String(now);
