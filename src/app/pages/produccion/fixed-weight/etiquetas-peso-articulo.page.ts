/*
 * Lets somebody state how much of one article was made, and hands that to FixedWeightProduction.
 * The article comes out of the route once, when the page is built, and its unit and labels derive
 * from it. Entering loads the warehouse and the states; a page without article or labels shows a
 * toast and goes back. The signals feed stated, from which the figures and the problems are
 * computed. Accepting goes through a fixed order: check, ask the quality number, produce, leave.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { firstProblem } from '../../../components/fields/first-problem';
import { FormField } from '../../../components/fields/form-field';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { articleCode } from '../../../domain/articles/article-name';
import { asksMeasurement } from '../../../domain/articles/article-state';
import { preselected } from '../../../domain/list';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { Articulo, EstadoArticulo } from '../../../models/articulo';
import { SETTING } from '../../../models/settings';
import { ArticleService } from '../../../services/articles/article.service';
import { LabelDefinitionsService } from '../../../services/articles/label-definitions.service';
import { Duty } from '../../../services/centre/duty';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { goBack } from '../../../services/screen/go-back';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Answers, COOKING_FIELDS, LABEL_FIELDS, Problems } from '../production-form/production-fields';
import { ProductionForm } from '../production-form/production-form';
import { asksQuantityAndLabels } from '../production-form/quantity-and-labels';
import { unitFigures } from '../production-form/unit-size';
import { askFinalQuality } from '../start/set-quality-number/ask-final-quality';
import { QualityNumbers } from '../start/set-quality-number/set-quality-number.page';
import { articleOf, parseLabels, parseQuantity, PesoFijo, problemsOf } from './fixed-weight';
import { FixedWeightProduction } from './fixed-weight-production';

/** Produces an article whose units all hold the same: somebody says how many there are. */
@Component({
  selector: 'app-etiquetas-peso-articulo',
  imports: [FormField, IonButton, IonContent, IonFooter, LoadAgain, ProductionForm, TextPipe],
  templateUrl: './etiquetas-peso-articulo.page.html',
})
export default class EtiquetasPesoArticuloPage {
  private readonly articles = inject(ArticleService);
  private readonly helper = inject(HelperService);
  private readonly labelDefinitions = inject(LabelDefinitionsService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly production = inject(FixedWeightProduction);
  private readonly router = inject(Router);
  private readonly settings = inject(SettingsService);
  private readonly duty = inject(Duty);
  private readonly warehouses = inject(WarehousesService);
  private readonly showProblem = firstProblem();

  /**
   * The initializers run from top to bottom, so this has to stay above the unit, the labels and
   * the preselected label, which are read from it.
   */
  protected readonly article = articleOf(inject(ActivatedRoute).snapshot.paramMap.get('article'));
  protected readonly unidad_medida = this.helper.getUnidadMedidaBase(this.article?.unidad_medida_base ?? '');
  protected readonly etiquetas = this.article
    ? this.labelDefinitions.getEtiquetasFromArticle(this.article)
    : [];
  protected readonly pedir_cantidad_y_etiquetas = asksQuantityAndLabels(this.settings);
  protected readonly asksLot = this.settings.value(SETTING.ALLOW_SET_LOT_IN_RELABELLING) === true;
  protected readonly fields = [...LABEL_FIELDS, ...COOKING_FIELDS];
  protected readonly parseQuantity = parseQuantity;
  protected readonly parseLabels = parseLabels;

  protected readonly pageLoad = new PageLoad();
  /** The states that the article can be in; none until they have been loaded. */
  protected readonly estados = signal<readonly EstadoArticulo[] | undefined>(undefined);
  /**
   * Set by ionViewWillEnter along with the states, and passed on by accept.
   */
  private almacen = '';

  protected readonly quantProduced = signal<number | null>(0);
  protected readonly numLabelsPrint = signal<number | null>(1);
  protected readonly estado = signal<EstadoArticulo | undefined>(undefined);
  protected readonly etiqueta = signal(preselected(this.etiquetas, 'default'));
  protected readonly lote = signal('');
  protected readonly answers = signal<Answers>({});
  /** What is measured of one state says nothing of another. */
  protected readonly valor_medicion_1 = linkedSignal<EstadoArticulo | undefined, number | null>({
    source: this.estado,
    // Null means not measured yet. It must not become 0, which problemsOf accepts as a real
    // measurement.
    computation: () => null,
  });
  /**
   * Undefined when the state asks for no measurement; an empty text when it asks for one but has
   * no description of it.
   */
  protected readonly medicion = computed(() => {
    const estado = this.estado();
    return asksMeasurement(estado) ? (estado?.descripcion_medicion ?? '') : undefined;
  });

  /**
   * Parses the raw signals once more, so that the figures, the checks and the production share the
   * same rounded numbers: 2.7 labels count as 2, a quantity of 1.23456 as 1.2346, and an emptied
   * field as 0.
   */
  private readonly stated = computed((): PesoFijo => {
    const numLabelsPrint = Number(parseLabels(String(this.numLabelsPrint() ?? '')));
    const quantProduced = Number(parseQuantity(String(this.quantProduced() ?? '')));
    // Where the quantity is not asked separately, each label stands for one unit: 3 labels give a
    // quantProduced of 3, and 0 labels are then held back as a missing quantity.
    return {
      quantProduced: this.pedir_cantidad_y_etiquetas ? quantProduced : numLabelsPrint,
      numLabelsPrint,
      estado: this.estado(),
      valor_medicion_1: this.valor_medicion_1(),
      etiqueta: this.etiqueta(),
      lote: this.lote(),
      answers: this.answers(),
    };
  });
  protected readonly figures = computed(() =>
    this.pedir_cantidad_y_etiquetas ? [] : unitFigures(this.article ?? {}, this.stated().quantProduced),
  );

  /**
   * Once accept has set this it stays true, so the problems are computed anew with every
   * correction.
   */
  private readonly isChecked = signal(false);
  /** Shown from the first try on. */
  protected readonly problems = computed((): Problems =>
    this.article && this.isChecked() ? problemsOf(this.article, this.estados() ?? [], this.stated()) : {},
  );

  async ionViewWillEnter(): Promise<void> {
    const { article } = this;
    // An empty list of states counts as loaded too, since only undefined lets the loading go on.
    // Coming back to the page therefore keeps the chosen state and its measurement instead of
    // preselecting again.
    if (!article || !this.etiquetas.length || this.estados()) return;
    // Nothing is stored until both answers are in, so the states never stand there without the
    // warehouse that belongs to them.
    const [almacen, estados] = await this.pageLoad.run('LOADING_DATA', () =>
      Promise.all([
        this.warehouses.getCodigoAlmacen(this.duty.restaurante_default),
        this.articles.getEstados(articleCode(article), 'etiquetas-peso-articulo'),
      ]),
    );
    this.almacen = almacen;
    this.estado.set(preselected(estados, 'estado_por_defecto'));
    this.estados.set(estados);
  }

  async ionViewDidEnter(): Promise<void> {
    // Without an article the labels are empty as well, so this one test covers both cases; the
    // message tells them apart.
    if (this.etiquetas.length) return;
    const problem = this.article
      ? `El artículo ${articleCode(this.article)} no tiene ningúna etiqueta de producción`
      : 'E:ARTICLE_NOT_UNDERSTOOD';
    this.helper.displayToast(problem);
    await goBack(this.nav);
  }

  protected readonly accept = oneAtATime(async () => {
    const { article } = this;
    if (!article) return;
    // Has to come before problems is read: until then it is always empty, and an incomplete form
    // would pass.
    this.isChecked.set(true);
    if (Object.keys(this.problems()).length) return this.showProblem();

    const quality = await this.getQualityNumber(article);
    // An article that asks for no number gives an empty object, which is truthy and goes on; only
    // undefined stops here, before anything has been sent.
    if (!quality) return;
    // Remembered because producing takes a while and the person may move on meanwhile; going back
    // without comparing would then close some other page.
    const address = this.router.url;
    const { unidad_medida } = this;
    // A copy taken now: what is typed while the production runs does not change it.
    const stated = { ...this.stated(), quality };
    const isProduced = await this.production.produce({ ...article, unidad_medida }, this.almacen, stated);
    if (isProduced && this.router.url === address) await goBack(this.nav);
  });

  /** Nothing when the article asks for a number and got none. */
  private async getQualityNumber(article: Articulo): Promise<QualityNumbers | undefined> {
    if (article.produccion_pedir_num_calidad !== 'S') return {};
    return askFinalQuality(this.overlays, this.helper, article.desc_corta);
  }
}
