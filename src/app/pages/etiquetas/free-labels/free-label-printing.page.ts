/*
 * Loads the states and the label designs once, keeps what the person fills in as a single signal,
 * and sends it to the printer. A chosen state and a picked day both go through change(), which
 * works out the expiry day from the state unless a day was picked by hand. What is still missing
 * is computed from the same signal. Printing refreshes the day, builds the request, waits for the
 * server and then leaves for the menu.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { DateField } from '../../../components/date-field/date-field';
import { FormField } from '../../../components/fields/form-field';
import { OptionList } from '../../../components/fields/option-list';
import { PageHeader } from '../../../components/frame/page-header';
import { WorkPlace } from '../../../components/frame/work-place';
import { Icon } from '../../../components/icon';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { isPrintedByScale } from '../../../domain/articles/article-labels';
import { today } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { EstadoArticulo, Etiqueta } from '../../../models/articulo';
import { SETTING } from '../../../models/settings';
import { ArticleService } from '../../../services/articles/article.service';
import { LabelDefinitionsService } from '../../../services/articles/label-definitions.service';
import { Duty } from '../../../services/centre/duty';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { EtiquetasService } from '../etiquetas.service';
import { expiryIn, FreeLabel, missingOf, printRequest, stateName } from './free-label';

/** Prints labels that no production stands behind: of the article in the address, or of anything at all. */
@Component({
  selector: 'app-free-label-printing',
  imports: [
    DateField,
    FormField,
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    OptionList,
    PageHeader,
    TextPipe,
    WorkPlace,
  ],
  templateUrl: './free-label-printing.page.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './free-label-printing.page.scss'],
})
export default class FreeLabelPrintingPage implements Pick<HoldsWork, 'isBeingSent'> {
  /**
   * Read once, when the page is made. The article finder page puts idArticle and article_desc
   * there; without them the label is for anything at all.
   */
  private readonly address = inject(ActivatedRoute).snapshot.params as Record<string, string | undefined>;
  private readonly articles = inject(ArticleService);
  private readonly definitions = inject(LabelDefinitionsService);
  private readonly helper = inject(HelperService);
  private readonly labels = inject(EtiquetasService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly duty = inject(Duty);

  protected readonly pageLoad = new PageLoad();
  /** None until all has been loaded. */
  protected readonly estados = signal<readonly EstadoArticulo[] | undefined>(undefined);
  protected readonly etiquetas = signal<readonly Etiqueta[]>([]);

  /**
   * An idArticle that is absent, 0 or no number gives undefined: Number(undefined) is NaN, which
   * || turns away, while "57" becomes 57.
   */
  protected readonly label = signal<FreeLabel>({
    nombre: this.address['article_desc'] ?? '',
    fecha_caducidad: today(),
    cantidad_etiquetas: 1,
    articulo: Number(this.address['idArticle']) || undefined,
  });
  /**
   * Names just the first gap, in the order in which missingOf looks: with neither name nor state
   * it is ARTICLE_DESCRIPTION.
   */
  protected readonly missing = computed(() => missingOf(this.label()));

  private readonly nameField = viewChild.required(FormField);
  /** Else the day follows from the state. */
  private isDayPicked = false;

  /**
   * Ionic calls this at each entry, so states that are already there must stop it, or a second
   * load would overwrite what has been chosen. The states are set only after both lists have come,
   * so a load that failed before that is tried again at the next entry.
   */
  async ionViewWillEnter(): Promise<void> {
    if (this.estados()) return;
    await this.pageLoad.run('A:LOADING_STATES_LABELS', () => this.load());
    if (!this.label().nombre) this.nameField().focus();
  }

  /** The page may have stood open since yesterday. */
  protected change(change: Partial<FreeLabel>): void {
    // The change is laid over the label before the state is read, so a new state counts at once.
    // With 3 days on 2024-01-30 the expiry becomes 2024-02-02. A picked day, or a state that names
    // no days, leaves the date as it stands. The date comes last in the result so that it wins
    // over both spreads.
    this.label.update((label) => {
      const { estado, fecha_caducidad } = { ...label, ...change };
      const day = this.isDayPicked ? undefined : estado && expiryIn(estado);
      return { ...label, ...change, fecha_caducidad: day ?? fecha_caducidad };
    });
  }

  protected pickDay(fecha_caducidad: string): void {
    // Must be set before the change, which would otherwise put the state's day over the picked
    // one.
    this.isDayPicked = true;
    this.change({ fecha_caducidad });
  }

  /** With the day until which it keeps there; one that is picked afterwards holds. */
  protected choose(estado: EstadoArticulo | undefined): void {
    // Must be cleared before the change, or an earlier picked day would outlive the new state.
    this.isDayPicked = false;
    this.change({ estado });
  }

  protected readonly print = oneAtATime(async () => {
    // An empty change only works out the day anew: opened on 30 January with a state of 3 days and
    // printed on the 31st, the label says 3 February. A picked day stays.
    this.change({});
    // Throws if the state or the label design has no code, before anything is sent.
    const request = printRequest(this.label(), this.settings.value(SETTING.PRINTER));
    await this.overlays.loading('PRINTING_LABELS', () => this.labels.imprimirLibres(request));
    this.helper.displayToast('Etiqueta enviada a impresora', DONE);
    await this.returnToMenu();
  });

  /** Whoever left would be taken to the menu from whatever they had begun, or miss that nothing was printed. */
  isBeingSent(): boolean {
    return this.print.isUnderWay();
  }

  protected readonly returnToMenu = () => this.nav.navigateRoot('/menu', { replaceUrl: true });

  private async load(): Promise<void> {
    const { empresa_default, restaurante_default } = this.duty;
    // Digits only: an empty code or "12a" stops the load before the server is asked.
    if (![empresa_default, restaurante_default].every((code) => /^\d+$/.test(code))) {
      throw new Error('El código de la empresa o el restaurante no tienen un valor numérico');
    }
    const { articulo } = this.label();
    // Without an article the states are asked for with "0", whereas the label designs get
    // undefined.
    const estados = await this.articles.getEstados(String(articulo ?? 0), 'free-label-printing');
    const etiquetas = await this.definitions.getEtiquetasFromAPI(
      " impresora not in ('EPE')",
      articulo,
      'nombre',
    );
    const days = this.texts.get('DAYS');
    this.etiquetas.set(etiquetas.filter((etiqueta) => !isPrintedByScale(etiqueta)));
    // Copies each state with the name to show, such as "Congelado (90 días)", and leaves the
    // loaded objects alone.
    this.estados.set(estados.map((estado) => ({ ...estado, nombre_formateado: stateName(estado, days) })));
    // The first of each list is chosen, which needs both lists to be set already. An empty list
    // gives undefined, and missing() then names it. The state goes through choose() so that its
    // expiry day is worked out too.
    this.change({ etiqueta: this.etiquetas()[0] });
    this.choose(this.estados()?.[0]);
  }
}
