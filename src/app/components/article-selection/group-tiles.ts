/*
 * Turns the groups and the settings into what two grids of tiles draw. The one state kept here is
 * the index of the chosen group: a tap sets it, and the article tiles are computed anew from the
 * group at that place. Settings are read inside the computed signals.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';

import { serverImage } from '../../domain/server/server-image';
import { Articulo, Grupo } from '../../models/articulo';
import { SETTING } from '../../models/settings';
import { SettingsService } from '../../services/settings.service';
import { TextPipe } from '../text.pipe';
import { ArticleTiles } from './article-tiles';
import { Tile } from './tile';
import { TileGrid } from './tile-grid';
import { articleText, countOr, groupText } from './tile-rules';

const GROUND = '/images/skins_frontoffice/default/fondos/COLOR1.bmp';
/** A tile with the room around it. */
const ROW_HEIGHT = 122;

/** Groups on top, and below them the articles of the chosen one. */
@Component({
  selector: 'app-group-tiles',
  imports: [ArticleTiles, TextPipe, Tile, TileGrid],
  templateUrl: './group-tiles.html',
  styleUrl: './group-tiles.scss',
})
export class GroupTiles {
  private readonly settings = inject(SettingsService);

  /** None until they have been read. */
  readonly groups = input.required<readonly Grupo[] | undefined>();
  /** Nothing of the back office shows behind the pictures of the articles. */
  readonly bareArticles = input(false);
  readonly groupSelect = output<Grupo>();
  readonly articleSelect = output<Articulo>();

  /**
   * A place in the list, not a group: it starts at the first one, and a new list of groups leaves
   * it as it is.
   */
  protected readonly selectedGroupIndex = signal(0);
  protected readonly columns = computed(() =>
    countOr(8, this.settings.value(SETTING.ARTICLES_GROUPS_COLUMNS)),
  );
  /**
   * Without a positive count in the setting there are two rows, so 2 * 122 = 244.
   */
  protected readonly height = computed(
    () => countOr(2, this.settings.value(SETTING.ARTICLES_GROUPS_ROWS)) * ROW_HEIGHT,
  );
  protected readonly ground = computed(() => this.image(GROUND));

  protected readonly groupTiles = computed(() =>
    (this.groups() ?? []).map((group) => ({
      group,
      text: groupText(group),
      image: this.image(group.path_imagen),
    })),
  );
  /**
   * The choice of text and the ground are read once for the whole list, not for each article.
   */
  protected readonly articleTiles = computed(() => {
    const choice = this.settings.value(SETTING.DESCRIPCION_ARTICULOS);
    const ground = this.bareArticles() ? undefined : this.ground();
    // While the groups are unread, or when none stands at the index, this gives no tiles instead
    // of failing.
    return (this.groups()?.[this.selectedGroupIndex()]?.desglose ?? []).map((article) => ({
      article,
      text: articleText(article, choice),
      image: this.image(article.path_imagen),
      ground,
    }));
  });

  protected selectGroup(index: number, group: Grupo): void {
    // Set before the host is told, so that the article tiles already belong to the new group when
    // it reacts.
    this.selectedGroupIndex.set(index);
    this.groupSelect.emit(group);
  }

  private image(path: string | undefined): string | undefined {
    return serverImage(this.settings.value(SETTING.API_SERVER_URL), path);
  }
}
