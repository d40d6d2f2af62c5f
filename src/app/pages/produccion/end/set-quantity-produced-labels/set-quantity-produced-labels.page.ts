/*
 * Takes the production from the address once, when the page is built, and lets people state what
 * it made. Entering loads the states of the article and then its labels. What is typed flows
 * through `cantidades` into the figures shown and into `missing`, which names the field still to
 * be filled. Accepting writes the extra answers, then, for labelled pieces, their record and the
 * production, and leads to the validation. `recorded` keeps what has its labels already, so that
 * it is not recorded a second time.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { FormField } from '../../../../components/fields/form-field';
import { PageHeader } from '../../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { TextPipe } from '../../../../components/text.pipe';
import { articleCode } from '../../../../domain/articles/article-name';
import { listOf, preselected } from '../../../../domain/list';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { numberOrZero } from '../../../../domain/rounding';
import { EstadoArticulo, Etiqueta } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { TextKey } from '../../../../models/texts';
import { ArticleService } from '../../../../services/articles/article.service';
import { ProductionLabelService } from '../../../../services/articles/production-label.service';
import { goBack } from '../../../../services/screen/go-back';
import { HelperService } from '../../../../services/screen/helper.service';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProduccionService } from '../../produccion.service';
import { ProductionDetails } from '../../production-details';
import { Answers, givenAnswers, LABEL_FIELDS } from '../../production-form/production-fields';
import { ProductionForm } from '../../production-form/production-form';
import { asksQuantityAndLabels } from '../../production-form/quantity-and-labels';
import {
  Cantidades,
  cantidadesOf,
  etiquetaCubeta,
  figuresOf,
  isStated,
  Modes,
  producedOf,
} from './stated-quantity';

/** Asks how much a production made that was not weighed, before it is validated. */
@Component({
  selector: 'app-set-quantity-produced-labels',
  imports: [FormField, IonButton, IonContent, IonFooter, LoadAgain, PageHeader, ProductionForm, TextPipe],
  templateUrl: './set-quantity-produced-labels.page.html',
})
export default class SetQtyProducedLabelsPage {
  private readonly articles = inject(ArticleService);
  private readonly details = inject(ProductionDetails);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly helper = inject(HelperService);
  private readonly labels = inject(ProductionLabelService);
  private readonly nav = inject(NavController);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  protected readonly given = producedOf(inject(ActivatedRoute).snapshot.paramMap.get('production_data'));
  /**
   * The empty code only lets the fields below be set up when no production could be read; the page
   * leaves again once it has entered.
   */
  protected readonly article = this.given?.production.articulo ?? { codigo: '' };
  /**
   * Has to stand above `quantityName` and `quantity`, whose first values are read from it.
   */
  protected readonly modes: Modes = {
    pedir_cantidad_y_etiquetas: asksQuantityAndLabels(this.settings),
    etiquetar_piezas: !!this.given?.etiquetar_piezas,
  };
  protected readonly fields = LABEL_FIELDS;
  protected readonly quantityName = this.modes.pedir_cantidad_y_etiquetas ? 'UNITS' : 'QUANT_PRODUCED';

  protected readonly pageLoad = new PageLoad();
  /** The states that the article can be in; none until they have been loaded. */
  protected readonly estados = signal<readonly EstadoArticulo[] | undefined>(undefined);
  protected readonly etiquetas = signal<readonly Etiqueta[]>([]);
  /** Why there is no label. */
  protected readonly labelProblem = signal('');

  /**
   * Starts at 1 only where one quantity is asked for a tub. In the other modes it starts at 0, so
   * that people must type it unless pieces are recorded already.
   */
  protected readonly quantity = signal<number | null>(
    this.modes.pedir_cantidad_y_etiquetas || this.modes.etiquetar_piezas ? 0 : 1,
  );
  protected readonly numLabelsPrint = signal<number | null>(1);
  protected readonly estado = signal<EstadoArticulo | undefined>(undefined);
  protected readonly etiqueta = signal<Etiqueta | undefined>(undefined);
  protected readonly answers = signal<Answers>({});

  /**
   * An emptied field is null and counts as 0, which never passes as stated.
   */
  protected readonly cantidades = computed(() =>
    cantidadesOf(this.article, this.modes, this.quantity() ?? 0, this.numLabelsPrint() ?? 0),
  );
  /** What has its labels already, from here or from an earlier visit: it is not to be stated again. */
  protected readonly recorded = signal({
    peso: numberOrZero(this.given?.production.peso),
    unidades: numberOrZero(this.given?.production.unidades),
  });

  protected readonly figures = computed(() => {
    const production = this.given?.production;
    return production
      ? figuresOf(production, this.modes, this.quantity() ?? 0, this.cantidades(), this.recorded())
      : [];
  });

  /**
   * The inner `isStated` is the imported function; this field adds that a label must be chosen.
   */
  private readonly isStated = computed(() => !!this.etiqueta() && isStated(this.cantidades(), this.modes));
  /** The field that keeps people from going on. */
  protected readonly missing = computed((): TextKey | undefined => {
    const { peso, unidades } = this.recorded();
    // Labelled pieces need no new quantity once some are recorded: with 12 units and 3 kg recorded
    // and 0 typed, people can go on. As soon as they type a quantity again, it has to be complete.
    const isDone = this.modes.etiquetar_piezas && !this.quantity() && peso + unidades > 0;
    if (this.isStated() || isDone) return undefined;
    // The quantity is named before the label, and the number of labels last. For a tub, 12 units
    // with a label chosen but 0 labels to print give NUM_LABELS_PRINT.
    if (!this.quantity()) return this.quantityName;
    return this.etiqueta() ? 'NUM_LABELS_PRINT' : 'LABEL';
  });

  async ionViewWillEnter(): Promise<void> {
    // Coming back from the validation enters the page again. States that are there already stop a
    // second load, which would replace the chosen state and label.
    if (!this.given || this.estados()) return;
    const estados = await this.pageLoad.run('LOADING_DATA', () =>
      this.articles.getEstados(articleCode(this.article), 'set-quantity-produced-labels'),
    );
    this.estado.set(preselected(estados, 'estado_por_defecto'));
    this.estados.set(estados);
    await this.loadLabels();
  }

  protected readonly returnToMenu = () => this.nav.navigateBack('/menu');

  /**
   * Waits until the page has entered completely, because it goes straight back from here.
   */
  async ionViewDidEnter(): Promise<void> {
    if (!this.given) await this.leave('No se ha recibido datos de la producción');
  }

  protected readonly accept = oneAtATime(async () => {
    const { given } = this;
    if (!given) return;
    const { production, etiquetar_piezas } = given;
    // Read before anything is written: recording the pieces sets the quantity to 0, and the
    // computed figures follow it.
    const cantidades = this.cantidades();
    const isSaved = await this.elsewhere.change(production, 'Guardando datos...', async () => {
      const answers = givenAnswers(this.answers());
      // Before the labels, which say them.
      if (Object.keys(answers).length) await this.saveProduction(production, answers);
      // For a tub nothing more is written here; its figures go to the next page in the address.
      if (!etiquetar_piezas) return;
      // Skipped when nothing new is typed, so accepting again after coming back does not record
      // the same pieces twice.
      if (this.isStated()) await this.saveProductionDetails(production, cantidades);
      await this.saveProduction(production);
    });
    // Without a successful save the page stays open.
    if (!isSaved) return;
    // Labelled pieces are on the server by now, so only a flag goes along; a tub takes its units,
    // labels and weight with it.
    const data = etiquetar_piezas
      ? { production, isEtiquetajePiezas: true, source_page: 'set-quantity' }
      : { production, ...cantidades };
    await this.nav.navigateForward(['/end-production/validate-production', JSON.stringify(data)]);
  });

  /**
   * Where one quantity is asked, `unidades` is 0 and there is one label: 3 bottles of 0.1 are
   * recorded as a `peso` of 0.3.
   */
  private async saveProductionDetails(
    production: Produccion,
    { unitsQtyProduced: unidades, numLabels, weightProduced: peso }: Cantidades,
  ): Promise<void> {
    const { articulo } = production;
    await this.details.record({
      production,
      articulo: articleCode(articulo),
      nombre: articulo.desc_corta,
      detail: {
        cajas: 0,
        unidades,
        cantidad_etiquetas_imprimir: numLabels,
        peso,
        estado_articulo: this.estado()?.codigo ?? null,
        idImpresora: this.settings.value(SETTING.PRINTER),
        detalle_fake: 'N',
        idEtiqueta: this.etiqueta()?.codigo,
      },
    });
    // Reached only when the record succeeded. It adds to what earlier visits recorded: 12 units
    // and 3 kg, then 4 units and 1 kg, make 16 units and 4 kg.
    this.recorded.update((before) => ({ peso: before.peso + peso, unidades: before.unidades + unidades }));
    // With 0 typed nothing is stated any more, so if the save that follows fails, a new try skips
    // the record and repeats only the rest.
    this.quantity.set(0);
  }

  /** The server hears of it also when there is nothing to change, once the labels are recorded. */
  private async saveProduction(production: Produccion, changes: Answers = {}): Promise<void> {
    await this.producciones.modificar(production, changes);
  }

  /**
   * Ends in one of three ways: a label is preselected, the page is left because the article has no
   * label, or the reason stands in `labelProblem`.
   */
  private async loadLabels(): Promise<void> {
    const { etiquetar_piezas } = this.modes;
    try {
      const etiquetas = etiquetar_piezas
        ? this.labels.filtrarEtiquetasArticulo(this.article)
        : this.getEtiquetaCubeta();
      if (!etiquetas.length) {
        const lacks = etiquetar_piezas
          ? 'No hay ninguna etiqueta definida'
          : 'No está definida ninguna etiqueta';
        // Awaited inside the `try`, so that a failure while leaving is caught as well.
        return await this.leave(`${lacks} en el artículo`);
      }
      this.etiqueta.set(preselected(etiquetas, 'default'));
      this.etiquetas.set(etiquetas);
    } catch (failure) {
      this.labelProblem.set(this.texts.say(failure as Error));
    }
  }

  /**
   * An article without a code gives an empty list, which makes `loadLabels` leave the page. A code
   * that the settings do not know throws instead, so that people stay and can read what to do.
   */
  private getEtiquetaCubeta(): Etiqueta[] {
    const code = etiquetaCubeta(this.article);
    if (!code) return [];
    const definitions = listOf<Etiqueta>(this.settings.value(SETTING.ETIQUETAS));
    // The code is turned into text because the comparison is strict and a number would match no
    // `codigo`.
    const label = definitions.find(({ codigo }) => codigo === String(code));
    if (label) return [label];
    throw new Error(
      `No se ha encontrado la etiqueta con código ${code}. Revise que esté dada de alta.\n` +
        'Si estaba dada de baja, reinicie la aplicación para que se actualicen las etiquetas disponibles',
    );
  }

  private async leave(problem: string): Promise<void> {
    this.helper.displayToast(problem);
    await goBack(this.nav);
  }
}
