import { Component, computed, DestroyRef, inject, input, OnInit, output, signal } from '@angular/core';

import { Articulo, Grupo } from '../../models/articulo';
import { SETTING } from '../../models/settings';
import { ArticleGroups } from '../../services/articles/article-groups';
import { WorkCentre } from '../../services/centre/work-centre';
import { DeviceStore, ENTRY } from '../../services/kept/device-store';
import { HelperService } from '../../services/screen/helper.service';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { WorkPlace } from '../frame/work-place';
import { LoadAgain, PageLoad } from '../lists/load-again';
import { GroupTiles } from './group-tiles';
import { articleOfLot, ProductionsOfLot } from './lot-productions';
import { LotRow } from './lot-row';
import { ArticleFilter, filterProducts } from './tile-rules';

const SEVERAL_ARTICLES =
  'Se ha encontrado producciones con este lote asociado a más de un artículo. ' +
  'Debe seleccionar primero el artículo y luego filtrar por lote';
const SEVERAL_PRODUCTIONS =
  'El lote seleccionado tiene más de una producción, asegúrese de seleccionar la producción correcta ' +
  'para el cambio de estado';

/** An article is chosen by tapping its group and its tile, or by the lot of one of its productions. */
@Component({
  selector: 'app-article-selection',
  imports: [GroupTiles, LoadAgain, LotRow, WorkPlace],
  templateUrl: './article-selection.component.html',
  styleUrl: './article-selection.component.scss',
})
export class ArticleSelectionComponent implements OnInit {
  private readonly articleGroups = inject(ArticleGroups);
  private readonly destroyed = inject(DestroyRef);
  private readonly helper = inject(HelperService);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  readonly showLot = input(true);
  // Which articles are offered is settled when the picker starts.
  readonly only_purchase_products = input(false);
  readonly only_production_products = input(false);
  readonly only_sell_products = input(false);
  /** For costs: the groups of the centre in which one works come fresh from the back office. */
  readonly escandallos = input(false);
  /** For technical sheets: the same. */
  readonly fichas_tecnicas = input(false);

  /** The chosen article, with its `lote` when it was found by that; false when there is none to choose from. */
  readonly articleSelect = output<Articulo | false>();
  /** The group in sight: the first one, then each that is tapped. */
  readonly groupSelect = output<Grupo | undefined>();

  /** None until they have been read. */
  protected readonly groups = signal<readonly Grupo[] | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();
  protected readonly showNumericKeyboard = computed(
    () => !!this.settings.value(SETTING.SHOW_NUMERIC_KEYBOARD),
  );

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const groups = await (this.escandallos() || this.fichas_tecnicas() ? this.allGroups() : this.ownGroups());
    if (this.destroyed.destroyed) return;
    this.groups.set(groups);
    this.groupSelect.emit(groups[0]);
    if (!groups.length) this.articleSelect.emit(false);
  }

  protected chooseFound([first, ...others]: ProductionsOfLot): void {
    if (others.some(({ articulo }) => articulo.codigo !== first.articulo.codigo)) {
      this.helper.displayToast(SEVERAL_ARTICLES);
      return;
    }
    if (others.length) {
      this.helper.displayToast(SEVERAL_PRODUCTIONS, { duration: 4000, color: 'primary' });
    }
    this.articleSelect.emit(articleOfLot(first));
  }

  /** The groups kept on the device, with the articles that the host asks for. */
  private async ownGroups(): Promise<Grupo[]> {
    if (this.articleGroups.areLacking) {
      await this.pageLoad.run('LOADING_DATA', () => this.articleGroups.fetchLacking());
    }
    const stored = (await this.store.get(ENTRY.GROUPS_WITH_ARTICLES)) ?? [];
    const withPurchased = this.settings.value(
      SETTING.MOSTRAR_ARTICULOS_COMPRA_Y_COMPRAVENTA_GRUPOS_PRODUCCION,
    );
    const wanted: [boolean, ArticleFilter][] = [
      [this.only_purchase_products(), 'C'],
      [this.only_production_products(), 'P'],
      [this.only_sell_products(), 'V'],
    ];
    return wanted
      .filter(([isWanted]) => isWanted)
      .reduce((groups, [, filter]) => filterProducts(groups, filter, withPurchased), stored);
  }

  /** Every group of the back office, with the articles that have a cost. */
  private async allGroups(): Promise<Grupo[]> {
    const { empresa = '', restaurante = '' } = this.workCentre.inForce;
    const groups = await this.pageLoad
      .run('LOADING_DATA', () => this.articleGroups.getGroupsAndArticles({ empresa, restaurante }, ''))
      .catch((error: Error) => {
        throw new Error(`Error al recuperar los macrogrupos/grupos de artículos: ${this.texts.say(error)}`);
      });
    return filterProducts(groups, 'E');
  }
}
