/*
 * Shows the summary that Validation holds and turns what people tap into work: a dialog, a step on
 * the server or the end of the production. That work goes through `act`, which runs one piece at a
 * time and lets EndedElsewhere find out whether a failure means that the production is gone. After
 * a correction everything is read again through Validation, so the page doesn't patch its own
 * copy. Closing and Validation are provided by the component, so each page has its own. Entering
 * the page opens the data first, because `act` and the reading both need it.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountEntry } from '../../../../components/fields/amount-entry';
import { PageHeader } from '../../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { QuantityFormatPipe } from '../../../../components/pipes/quantity-format.pipe';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { articleCode } from '../../../../domain/articles/article-name';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { isSelection, shownLot } from '../../../../domain/production';
import { chooseProductionScale } from '../../../../modal/select-balanza/choose-scale';
import { Produccion, SubproductoProducido } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { Duty } from '../../../../services/centre/duty';
import { BalanzasService, WEIGH_ONLY } from '../../../../services/equipment/balanzas.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { EditProductDetailsPage } from '../../correct/edit-product-details/edit-product-details.page';
import { EditProductMateriaPrimaPage } from '../../correct/edit-product-materia-prima/edit-product-materia-prima.page';
import { EditProductionDetailsPage } from '../../correct/edit-production-details/edit-production-details.page';
import { EditSubproductsDetailsPage } from '../../correct/edit-subproducts-details/edit-subproducts-details.page';
import { PrintSubproductPage } from '../../correct/print-subproduct/print-subproduct.page';
import { EndedElsewhere } from '../../ended-elsewhere';
import { hasSuppliersLots } from '../../ingredients/recipe-line';
import { ProductionRoad } from '../../production-road';
import { LeerPesoBalanzaPage } from '../../weigh/leer-peso-balanza/leer-peso-balanza.page';
import { Closing } from './closing';
import { RecipeRow } from './rows/recipe-row';
import { SubproductRow } from './rows/subproduct-row';
import { orderQuantities } from './rules/production-data';
import { isEditable, LineaEscandallo } from './rules/recipe-lines';
import { subproductTotals } from './rules/subproducts';
import { Summary, Validation } from './validation';

/** The last look at a production: what came out, what went in, what it gave besides. Then it ends. */
@Component({
  selector: 'app-validate-production',
  imports: [
    AmountEntry,
    ArticleNamePipe,
    DayPipe,
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    PageHeader,
    QuantityFormatPipe,
    RecipeRow,
    SubproductRow,
    TextPipe,
    WeightPipe,
  ],
  templateUrl: './validate-production.page.html',
  styleUrl: './validate-production.page.scss',
  providers: [Closing, Validation],
})
export default class ValidateProductionPage {
  private readonly closing = inject(Closing);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly overlays = inject(Overlays);
  private readonly road = inject(ProductionRoad);
  private readonly route = inject(ActivatedRoute);
  private readonly scales = inject(BalanzasService);
  private readonly settings = inject(SettingsService);
  private readonly duty = inject(Duty);
  protected readonly validation = inject(Validation);

  protected readonly pageLoad = new PageLoad();
  /** Kilograms, where somebody has weighed the whole once more; null while the field is empty. */
  protected readonly peso_real = signal<number | null>(null);
  /**
   * Read once, when the page is created. It has to stand below `scales`, since fields are
   * initialised from top to bottom.
   */
  protected readonly balanzas_validas = this.scales.checkIfExistsValidScales(WEIGH_ONLY).balanzas_validas;
  private readonly allowEditMateriaPrimaByParam = this.settings.value(
    SETTING.MODIFICAR_MATERIA_PRIMA_AL_FINALIZAR_PRODUCCION,
  );

  /**
   * A template reaches only members of its class, so these imported functions are handed on as
   * fields.
   */
  protected readonly articleCode = articleCode;
  protected readonly hasSuppliersLots = hasSuppliersLots;
  protected readonly isSelection = isSelection;
  protected readonly orderQuantities = orderQuantities;
  protected readonly shownLot = shownLot;
  protected readonly subproductTotals = subproductTotals;

  /**
   * Ionic calls this each time the page is entered, also on the way back to a page it has kept, so
   * the summary is read anew then. Without usable data `open` throws and the loading doesn't
   * start.
   */
  async ionViewWillEnter(): Promise<void> {
    this.validation.open(this.route.snapshot.paramMap.get('production_data'));
    await this.load();
  }

  protected readonly toMenu = () => this.road.toMenu();

  protected canEdit(
    line: LineaEscandallo,
    { peso_materia_prima_igual_producido: followsProduct }: Summary,
  ): boolean {
    // A line whose weight follows the product stays closed even where the setting allows editing,
    // because the next reading would work out its weight again. A setting without a value counts
    // as a no.
    return !!this.allowEditMateriaPrimaByParam && !followsProduct && isEditable(line);
  }

  protected isWeighed({ articulo }: SubproductoProducido): boolean {
    return this.scales.checkDebePesarse(articulo);
  }

  /**
   * Takes its turn in `act`, so it doesn't overlap with a dialog or the closing. Work that already
   * runs inside `act` calls `reload` instead, as its turn isn't over yet.
   */
  protected load(): Promise<void> {
    return this.act(() => this.reload());
  }

  protected checkEndProduction(summary: Summary): Promise<void> {
    return this.act(async () => {
      // An empty field goes on as 0, which weightError counts as no real weight. The answer has
      // three values: true leads to the menu, undefined reads everything again, and false leaves
      // the page as it is.
      const isEnded = await this.closing.end(summary, this.peso_real() ?? 0);
      if (isEnded) await this.toMenu();
      else if (isEnded === undefined) await this.reload();
    });
  }

  protected editDetails(production: Produccion): Promise<void> {
    const inputs = { ...this.keys(production), nombre: production.articulo.desc_corta };
    // The dialog is opened inside the function given to `act`, not before it. Otherwise a second
    // tap would open another one while the first is still at work.
    return this.act(() => this.correct(this.overlays.open(EditProductionDetailsPage, inputs)));
  }

  protected addLots(production: Produccion): Promise<void> {
    // Unlike the dialogs, this isn't followed by a reading here. Entering the page again brings
    // one.
    return this.act(() => this.road.correctRawMaterial(production));
  }

  protected editMateriaPrima(product: LineaEscandallo): Promise<void> {
    return this.act(() => this.correct(this.overlays.open(EditProductMateriaPrimaPage, { product })));
  }

  protected pesarArticulo(article: SubproductoProducido, production: Produccion): Promise<void> {
    return this.act(async () => {
      // Without a chosen scale nothing is opened and nothing is read again.
      const balanza = await chooseProductionScale(this.overlays, this.settings, this.balanzas_validas);
      const inputs = { article, balanza, production, pesar_subproducto: true };
      if (balanza) await this.correct(this.overlays.open(LeerPesoBalanzaPage, inputs));
    });
  }

  protected printSubproduct(subproduct: SubproductoProducido, production: Produccion): Promise<void> {
    return this.act(() => this.correct(this.overlays.open(PrintSubproductPage, { subproduct, production })));
  }

  protected editUnits(subproduct: SubproductoProducido): Promise<void> {
    return this.act(async () => {
      // The dialog writes the new number into the object it gets. The copy keeps the row on the
      // page untouched and leaves the old number to compare with: 2 against 5 goes on, 2 against 2
      // or an emptied field ends here.
      const product = { ...subproduct };
      await this.overlays.open(EditProductDetailsPage, { product });
      if (product.cantidad === null || product.cantidad === subproduct.cantidad) return;
      // Has to come before the reading, which sends the typed units. The other way round, the
      // reading would find nothing to send and show the old number.
      this.validation.setUnits(product);
      await this.reload();
    });
  }

  protected editSubproduct(subproducto: SubproductoProducido, production: Produccion): Promise<void> {
    // Here `articulo` is the code of the produced article, from `keys`. The one it gives besides
    // travels as `subproducto`.
    const inputs = { ...this.keys(production), subproducto, nombre: subproducto.articulo.desc_corta };
    return this.act(() => this.correct(this.overlays.open(EditSubproductsDetailsPage, inputs)));
  }

  /** One thing at a time, from the tap to the end of the work. */
  private readonly act = oneAtATime(async (work: () => Promise<void>) => {
    // The production is taken from `data` when the work starts, so it includes a pause noted by an
    // earlier load. A result of false needs no answer, because people have been told by then.
    // Other failures are thrown on.
    await this.elsewhere.work(this.validation.data.production, work);
  });

  /** Whatever the dialog closes with: after a lost answer it doesn't know itself what the server has done. */
  private async correct(closed: Promise<unknown>): Promise<void> {
    // When the dialog's promise fails, the reading is skipped and the failure goes up to `act`.
    await closed;
    await this.reload();
  }

  private reload(): Promise<void> {
    // Loading also settles what an earlier attempt left undone, such as a pause or typed units,
    // before it reads.
    return this.pageLoad.run('LOADING_PRODUCTION_SUMMARY', () => this.validation.load());
  }

  /**
   * Company and restaurant come from the current duty, not from the production. The article is
   * reduced to its code.
   */
  private keys({ num_prod, num_lin, articulo }: Produccion) {
    const { empresa_default: empresa, restaurante_default: restaurante } = this.duty;
    return { empresa, restaurante, num_prod, num_lin, articulo: articleCode(articulo) };
  }
}
