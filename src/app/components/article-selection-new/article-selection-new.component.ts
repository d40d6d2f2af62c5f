import { Component, computed, inject, input, OnInit, output, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { formatNumber, searchable } from '../../domain/formats';
import { listOf } from '../../domain/list';
import { articleImage, serverImage } from '../../domain/server/server-image';
import { Articulo } from '../../models/articulo';
import { Familia, Subfamilia } from '../../models/familia';
import { SETTING } from '../../models/settings';
import { newest } from '../../services/newest';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { QueryParams } from '../../services/server/api.service';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { ArticleTiles } from '../article-selection/article-tiles';
import { articleOfLot } from '../article-selection/lot-productions';
import { LotRow } from '../article-selection/lot-row';
import { Tile } from '../article-selection/tile';
import { TileGrid } from '../article-selection/tile-grid';
import { countOr } from '../article-selection/tile-rules';
import { ClearButton } from '../fields/clear-button';
import { Typing } from '../fields/typing';
import { Icon } from '../icon';
import { LoadAgain, PageLoad } from '../lists/load-again';
import { ListEnd } from '../server-list/list-end';
import { ServerList } from '../server-list/server-list';
import { TextPipe } from '../text.pipe';
import { Catalogue } from './catalogue';
import { named, ofSubfamily, textQuery } from './queries';

const ATRIBUTOS = ' desc_corta, codigo, foto_grande, desc_unidad_medida_base';
/** Shorter texts would find half the catalogue. */
const LEAST_TO_SEARCH = 3;
const GROUNDS = 'images/skins_frontoffice/default/fondos';

/** An article is chosen from the back office's catalogue: by family and subfamily, by text, or by a lot. */
@Component({
  selector: 'app-article-selection-new',
  imports: [
    ArticleTiles,
    ClearButton,
    Icon,
    IonSpinner,
    ListEnd,
    LoadAgain,
    LotRow,
    TextPipe,
    Tile,
    TileGrid,
    Typing,
  ],
  templateUrl: './article-selection-new.component.html',
  styleUrl: './article-selection-new.component.scss',
})
export class ArticleSelectionNewComponent implements OnInit {
  private readonly catalogue = inject(Catalogue);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** Whose catalogue it is; the device's company unless the page works for another. */
  readonly cod_empresa = input<string>();
  /** Names the page that asks to the back office. */
  readonly origin = input('');
  /** A condition of the page that asks, as the server's filter reads it. */
  readonly filter_articles = input('');
  /** More fields for the articles, in a comma list. */
  readonly atributos_adicionales = input('');
  readonly additionalParams = input<readonly QueryParams[]>([]);
  readonly showLot = input(false);

  /** The chosen article, with its `lote` when it was found by that. */
  readonly articleSelect = output<Articulo>();

  private readonly server = this.settings.value(SETTING.API_SERVER_URL);
  /** None until they have been loaded. */
  private readonly allFamilies = signal<readonly Familia[] | undefined>(undefined);
  protected readonly selectedFamily = signal<Familia | undefined>(undefined);
  protected readonly selectedSubfamily = signal<Subfamilia | undefined>(undefined);
  protected readonly articlesOfSubfamily = signal<readonly Articulo[]>([]);
  protected readonly text = signal('');
  /** Outside a subfamily the server searches the whole catalogue. */
  protected readonly isOnlyArticles = computed(
    () => !this.selectedSubfamily() && this.text().length >= LEAST_TO_SEARCH,
  );
  protected readonly found = new ServerList(
    (query) => this.searchAPI(query),
    () =>
      this.isOnlyArticles()
        ? { ...this.query(), ...textQuery(this.text(), this.filter_articles()), limit: 100 }
        : undefined,
  );
  protected readonly pageLoad = new PageLoad();

  protected readonly families = computed(() => {
    const open = this.selectedFamily();
    return open ? [open] : this.allFamilies();
  });
  protected readonly subfamilies = computed(() => {
    const open = this.selectedSubfamily();
    return open ? [open] : listOf<Subfamilia>(this.selectedFamily()?.subfamilias);
  });
  private readonly tiles = computed(() =>
    (this.isOnlyArticles() ? (this.found.items() ?? []) : this.articlesOfSubfamily()).map((article) => ({
      article,
      name: searchable(article.desc_corta ?? ''),
      text: article.desc_corta ?? '',
      image: articleImage(this.server, article.foto_grande, 'articulos_grande'),
      cost: costText(article),
      lacksRecipe: article.tiene_escandallo === false,
    })),
  );
  protected readonly articles = computed(() =>
    this.selectedSubfamily() ? named(this.tiles(), this.text()) : this.tiles(),
  );

  protected readonly columns = columnsFor(
    window.innerWidth,
    this.settings.value(SETTING.ARTICLES_GROUPS_COLUMNS),
  );
  protected readonly familyGround = serverImage(this.server, `${GROUNDS}/COLOR4.bmp`);
  protected readonly subfamilyGround = serverImage(this.server, `${GROUNDS}/COLOR2.bmp`);

  /** Whatever changes what is in sight: an older reply then comes too late. */
  private readonly begin = newest();

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.allFamilies.set(
      await this.pageLoad.run('DOWNLOADING_DATA', () =>
        this.catalogue.families(this.origin(), this.cod_empresa()),
      ),
    );
  }

  /** Opens a family, or closes the open one. */
  protected setSubfamily(family: Familia): void {
    this.show(this.selectedFamily() ? undefined : family);
  }

  /** Opens a subfamily of the open family, or closes the open one. */
  protected async getArticles(subfamily: Subfamilia): Promise<void> {
    const family = this.selectedFamily();
    if (!family || this.selectedSubfamily()) return this.show(family);
    if (Number(subfamily.articles_count) === 0) {
      return this.helper.displayToast('NO_ARTICLES_FOUND', { duration: 2000, color: 'secondary' });
    }
    const isNewest = this.begin();
    const articles = await this.overlays.loading('DOWNLOADING_DATA', () =>
      this.articlesOf(family, subfamily),
    );
    if (isNewest()) this.show(family, subfamily, articles);
  }

  /** For whoever comes back: what they were looking at, as the back office has it now. */
  async renew(): Promise<void> {
    if (this.isOnlyArticles()) return this.found.renew();
    const [family, subfamily] = [this.selectedFamily(), this.selectedSubfamily()];
    if (!family || !subfamily) return;
    const isNewest = this.begin();
    const articles = await this.articlesOf(family, subfamily);
    if (isNewest()) this.articlesOfSubfamily.set(articles);
  }

  /** In an open subfamily the text narrows its articles; anywhere else the server searches for it. */
  protected search(text: string): void {
    if (!this.selectedSubfamily()) this.show();
    this.text.set(text);
    void this.found.load();
  }

  protected readonly articleOfLot = articleOfLot;

  private articlesOf(family: Familia, subfamily: Subfamilia): Promise<Articulo[]> {
    const where = ofSubfamily(family.codigo, subfamily.codigo, this.filter_articles());
    return this.catalogue.articles({ ...this.query(), where, origin: this.origin() }, this.cod_empresa());
  }

  private searchAPI(query: QueryParams): Promise<Articulo[]> {
    return this.catalogue.articles(query, this.cod_empresa()).catch((error: Error) => {
      throw new Error(this.texts.get('E:ARTICLE_ADD') + this.texts.say(error));
    });
  }

  private show(family?: Familia, subfamily?: Subfamilia, articles: readonly Articulo[] = []): void {
    this.begin();
    this.selectedFamily.set(family);
    this.selectedSubfamily.set(subfamily);
    this.articlesOfSubfamily.set(articles);
    this.text.set('');
    void this.found.load();
  }

  /** What every request for articles carries. */
  private query(): QueryParams {
    const attributes = [ATRIBUTOS, this.atributos_adicionales()].filter(Boolean).join(', ');
    return Object.assign({ atributos_devolver: attributes }, ...this.additionalParams()) as QueryParams;
  }
}

/** Narrow windows have few columns, whatever the restaurant chose. */
export function columnsFor(width: number, chosen: string | undefined): number {
  if (width < 800) return 4;
  return width < 1000 ? 5 : countOr(8, chosen);
}

/** What an article cost last; nothing when the page didn't ask or nobody knows. */
const costText = ({ ultimo_coste }: Articulo): string =>
  Number(ultimo_coste) ? String(formatNumber(ultimo_coste)) : '';
