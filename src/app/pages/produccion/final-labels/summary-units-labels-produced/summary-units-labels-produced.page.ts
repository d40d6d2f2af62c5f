/*
 * Shows what a production gave and what was labelled of it, takes the real units and weight where
 * they differ, and closes it for good. `read` fills the `production` signal, from which the totals
 * are computed. It serves the entry of the page, the closing and the check whether a closing took
 * effect, so the screen follows each of these. Closing checks the real values, reads again, sends
 * the totals through `SendOnce` and then leaves for the menu.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { AmountEntry } from '../../../../components/fields/amount-entry';
import { PageHeader } from '../../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { articleCode } from '../../../../domain/articles/article-name';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { keyOf } from '../../../../domain/production';
import { numberOrZero } from '../../../../domain/rounding';
import { Produccion } from '../../../../models/produccion';
import { SendOnce } from '../../../../services/kept/send-once';
import { Overlays } from '../../../../services/screen/overlays';
import { Texts } from '../../../../services/texts';
import { ProductionEnd } from '../../end/production-end';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProduccionService } from '../../produccion.service';
import { finalTotals, missingRealValue, productionNamed } from './final-close';

/** What a production gave and what was labelled of it, before it is closed for good. */
@Component({
  selector: 'app-summary-units-labels-produced',
  imports: [
    AmountEntry,
    ArticleNamePipe,
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    PageHeader,
    QuantityFormatPipe,
    TextPipe,
    WeightPipe,
  ],
  templateUrl: './summary-units-labels-produced.page.html',
  styleUrl: './summary-units-labels-produced.page.scss',
})
export default class SummaryUnitsLabelsProduced {
  private readonly address = inject(ActivatedRoute).snapshot;
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly ends = inject(ProductionEnd);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  protected readonly production = signal<Produccion | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();
  protected readonly articleCode = articleCode;

  /**
   * Before the first read the empty object gives totals of 0, so they can be shown at any time.
   */
  protected readonly totals = computed(() => finalTotals(this.production() ?? {}));
  /** Kilograms of one unit; 0 when unknown. */
  protected readonly peso_medio_unid = computed(() =>
    numberOrZero(this.production()?.articulo.peso_medio_unid),
  );
  /** Null while its field is empty. */
  protected readonly unidades_reales_producidas = signal<number | null>(0);
  /**
   * As with the units, an empty or negative entry counts as 0 in `real`: -3 is sent as 0.
   */
  protected readonly peso_real_producido = signal<number | null>(0);
  /** 0 when they don't differ from what was labelled. */
  private readonly real = computed(() => ({
    unidades_reales: Math.max(this.unidades_reales_producidas() ?? 0, 0),
    peso_real: Math.max(this.peso_real_producido() ?? 0, 0),
  }));
  /**
   * Only for comparison: 12 units of 0.5 kg give 6 here, but what is sent as the real weight is
   * what was entered.
   */
  protected readonly peso_calculado_por_unidades_indicadas = computed(
    () => this.peso_medio_unid() * this.real().unidades_reales,
  );

  /** What keeps the production from being closed. */
  protected readonly missing = linkedSignal({ source: this.real, computation: () => '' });

  async ionViewWillEnter(): Promise<void> {
    await this.pageLoad.run('GETTING_PRODUCTION_DATA', () => this.read());
  }

  protected readonly finallyEndProduction = oneAtATime(async () => {
    // Both or neither: 12 units with 0 kilos leave a message and stop here, while 12 with 1.8, or
    // 0 with 0, go on.
    this.missing.set(missingRealValue(this.real()));
    const production = this.production();
    if (this.missing() || !production) return;
    await this.elsewhere.work(production, async () => {
      // If this rejects, the way to the menu is skipped and the person stays on the page with the
      // values entered.
      await this.ends.tell(this.overlays.loading('Finalizando producción...', () => this.close()));
      await this.toMenu();
    });
  });

  protected async toMenu(): Promise<void> {
    // The browser's back must not lead here again, ready to close it once more.
    await this.nav.navigateRoot('/menu', { replaceUrl: true });
  }

  /** With what the server holds by now: others may have labelled more, or closed it. */
  private async close(): Promise<void> {
    // Must come before `totals` is used below: `read` sets the signal that the totals are computed
    // from. The other way round, the labelled amounts from the entry of the page would be sent.
    const production = await this.read();
    const { peso: peso_etiquetado, unidades: unidades_etiquetadas } = this.totals().etiquetado;
    // With 12 units and 1.8 kg labelled and both fields left at 0, this holds 12 and 1.8 as
    // labelled and 0 for both real values, which stands for no difference.
    const totals = { peso_etiquetado, unidades_etiquetadas, ...this.real() };
    await this.sendOnce.send<void>({
      kind: 'close-for-good',
      isLocal: true,
      name: keyOf(production),
      send: () => this.producciones.cerrarDefinitivamente(production, totals),
      // Finds out from the server whether the closing took effect. While the mark is still 'S' the
      // production is open and the answer is 'nothing'; any other value counts as closed, with an
      // undefined reply because the request itself gives no value.
      settle: async () => {
        const { pendiente_cierre_definitivo: isOpen } = await this.read();
        return isOpen === 'S' ? 'nothing' : { reply: undefined };
      },
    });
  }

  private async read(): Promise<Produccion> {
    const { params, queryParams } = this.address;
    // The list page passes the name as a matrix parameter, which Angular puts into `params`. It is
    // accepted as a query parameter too, and that one wins when both are there.
    const named = productionNamed({ ...params, ...queryParams }['production'] as string | undefined);
    // Without a usable name the server isn't asked, and the error is the same as for a production
    // it doesn't find.
    const production = named && (await this.producciones.leer(named));
    if (!production) throw new Error(this.texts.get('E:PRODUCTION_NOT_FOUND'));
    // Reached only with a production in hand, so a failed read leaves the earlier one on the
    // screen.
    this.production.set(production);
    return production;
  }
}
