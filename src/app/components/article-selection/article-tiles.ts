import { afterRenderEffect, Component, computed, ElementRef, input, output, viewChild } from '@angular/core';

import { articleCode } from '../../domain/articles/article-name';
import { Articulo } from '../../models/articulo';
import { DrawnRows } from '../lists/drawn-rows';
import { NearEnd } from '../lists/near-end';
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

/** More than any screen shows. */
const AT_ONCE = 160;

/** The articles to choose from, however many: tiles are made as the list is scrolled down to them. */
@Component({
  selector: 'app-article-tiles',
  imports: [NearEnd, TextPipe, Tile, TileGrid],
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
  protected readonly rows = new DrawnRows(this.tiles, this.codes, AT_ONCE);

  constructor() {
    // Another list is read from its top.
    afterRenderEffect(() => {
      this.codes();
      this.area().nativeElement.scrollTop = 0;
    });
  }
}
