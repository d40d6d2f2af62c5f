import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';

import { articleCode } from '../../domain/articles/article-name';
import { Articulo } from '../../models/articulo';
import { TextPipe } from '../text.pipe';
import { Tile } from './tile';
import { TileGrid } from './tile-grid';

export interface ArticleTile {
  article: Articulo;
  text: string;
  image?: string;
  ground?: string;
  /** What a unit of it cost last. */
  cost?: string;
  lacksRecipe?: boolean;
}

/** More rows than any screen shows at once. */
const FIRST_ROWS = 20;

/** The articles to choose from, however many: tiles are made as the list is scrolled down to them. */
@Component({
  selector: 'app-article-tiles',
  imports: [TextPipe, Tile, TileGrid],
  templateUrl: './article-tiles.html',
  styleUrl: './article-tiles.scss',
})
export class ArticleTiles {
  readonly tiles = input.required<readonly ArticleTile[]>();
  readonly columns = input.required<number>();
  readonly articleSelect = output<Articulo>();

  private readonly area = viewChild.required<TileGrid, ElementRef<HTMLElement>>(TileGrid, {
    read: ElementRef,
  });
  /** Read anew, the same articles are still the same list: whoever looks at it keeps their place. */
  private readonly codes = computed(() =>
    this.tiles()
      .map(({ article }) => articleCode(article))
      .join(),
  );
  protected readonly made = linkedSignal({
    source: this.codes,
    computation: () => this.columns() * FIRST_ROWS,
  });

  constructor() {
    // Another list is read from its top.
    afterRenderEffect(() => {
      this.codes();
      this.area().nativeElement.scrollTop = 0;
    });
  }

  protected makeMore(): void {
    const { scrollTop, clientHeight, scrollHeight } = this.area().nativeElement;
    const isNearEnd = scrollTop + 3 * clientHeight > scrollHeight;
    if (isNearEnd && this.made() < this.tiles().length) this.made.update((count) => count * 2);
  }
}
