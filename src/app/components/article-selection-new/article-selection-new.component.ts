import { Component, computed, DestroyRef, inject, input, OnInit, output, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

import { errorMessage } from '../../domain/error-message';
import { formatNumber, searchable } from '../../domain/formats';
import { listOf } from '../../domain/list';
import { serverImage } from '../../domain/server-image';
import { Articulo } from '../../models/articulo';
import { Familia, Subfamilia } from '../../models/familia';
import { SETTING } from '../../models/settings';
import { QueryParams } from '../../services/api.service';
import { HelperService } from '../../services/helper.service';
import { Overlays } from '../../services/overlays';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { ArticleTiles } from '../article-selection/article-tiles';
import { articleOfLot } from '../article-selection/lot-productions';
import { LotRow } from '../article-selection/lot-row';
import { Tile } from '../article-selection/tile';
import { TileGrid } from '../article-selection/tile-grid';
import { countOr } from '../article-selection/tile-rules';
import { ClearButton } from '../clear-button';
import { Icon } from '../icon';
import { LoadAgain, PageLoad } from '../load-again';
import { TextPipe } from '../text.pipe';
import { Typing } from '../typing';
import { named, ofSubfamily, textQuery } from './queries';
import { Catalogue } from './catalogue';

const ATRIBUTOS = ' desc_corta, codigo, foto_grande, desc_unidad_medida_base';
/** Shorter texts would find half the catalogue. */
const LEAST_TO_SEARCH = 3;

/** An article is chosen from the back office's catalogue: by family and subfamily, by text, or by a lot. */
@Component({
  selector: 'app-article-selection-new',
  imports: [ArticleTiles, ClearButton, Icon, IonSpinner, LoadAgain, LotRow, TextPipe, Tile, TileGrid, Typing],
  templateUrl: './article-selection-new.component.html',
  styleUrl: './article-selection-new.component.scss',
})
export class ArticleSelectionNewComponent implements OnInit {
  private readonly catalogue = inject(Catalogue);
  private readonly destroyed = inject(DestroyRef);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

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

  private readonly allFamilies = signal<readonly Familia[]>([]);
  protected readonly selectedFamily = signal<Familia | undefined>(undefined);
  protected readonly selectedSubfamily = signal<Subfamilia | undefined>(undefined);
  /** The articles of the open subfamily, or those that the server found. */
  private readonly loaded = signal<readonly Articulo[]>([]);
  /** The server searches the whole catalogue. */
  protected readonly isOnlyArticles = signal(false);
  protected readonly isLoading = signal(false);
  protected readonly hasSearchFailed = signal(false);
  protected readonly text = signal('');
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
    this.loaded().map((article) => ({
      article,
      name: searchable(article.desc_corta ?? ''),
      text: article.desc_corta ?? '',
      image: article.foto_grande && this.image(`imgs/articulos_grande/${article.foto_grande}`),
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
  protected readonly familyGround = this.image('images/skins_frontoffice/default/fondos/COLOR4.bmp');
  protected readonly subfamilyGround = this.image('images/skins_frontoffice/default/fondos/COLOR2.bmp');

  /** Goes up with everything that changes what is in sight: an older reply then comes too late. */
  private turn = 0;

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.allFamilies.set(
      await this.pageLoad.run('DOWNLOADING_DATA', () => this.catalogue.families(this.origin())),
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
      const message = this.texts.get('NO_ARTICLES_FOUND');
      return this.helper.displayToast(message, { duration: 2000, color: 'secondary' });
    }
    const turn = ++this.turn;
    const articles = await this.overlays.loading(this.texts.get('DOWNLOADING_DATA'), () =>
      this.catalogue.articles({
        ...this.query(),
        where: ofSubfamily(family.codigo, subfamily.codigo, this.filter_articles()),
        origin: this.origin(),
      }),
    );
    if (turn === this.turn) this.show(family, subfamily, articles);
  }

  /** In an open subfamily the text narrows its articles; anywhere else the server searches for it. */
  protected async search(text: string): Promise<void> {
    if (!this.selectedSubfamily()) this.show();
    this.text.set(text);
    if (this.selectedSubfamily() || text.length < LEAST_TO_SEARCH) return;
    this.isOnlyArticles.set(true);
    await this.searchAPI(text);
  }

  protected readonly articleOfLot = articleOfLot;

  private async searchAPI(text: string): Promise<void> {
    const { turn } = this;
    this.isLoading.set(true);
    try {
      const query = { ...this.query(), ...textQuery(text, this.filter_articles()), limit: 100 };
      const articles = await this.catalogue.articles(query);
      if (turn === this.turn) this.loaded.set(articles);
    } catch (error) {
      if (turn !== this.turn || this.destroyed.destroyed) return;
      this.hasSearchFailed.set(true);
      void this.helper.displayToast(this.texts.get('E:ARTICLE_ADD') + errorMessage(error));
    } finally {
      if (turn === this.turn) this.isLoading.set(false);
    }
  }

  private show(family?: Familia, subfamily?: Subfamilia, articles: readonly Articulo[] = []): void {
    this.turn++;
    this.selectedFamily.set(family);
    this.selectedSubfamily.set(subfamily);
    this.loaded.set(articles);
    this.text.set('');
    this.isOnlyArticles.set(false);
    this.isLoading.set(false);
    this.hasSearchFailed.set(false);
  }

  /** What every request for articles carries. */
  private query(): QueryParams {
    const attributes = [ATRIBUTOS, this.atributos_adicionales()].filter(Boolean).join(', ');
    return Object.assign({ atributos_devolver: attributes }, ...this.additionalParams()) as QueryParams;
  }

  private image(path: string): string | undefined {
    return serverImage(this.settings.value(SETTING.API_SERVER_URL), path);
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
