/*
 * Reads the groups kept on the device once at the start, drops those without articles and hands
 * the rest to the tiles. What is tapped there passes straight on to the host.
 */
import { Component, DestroyRef, inject, OnInit, output, signal } from '@angular/core';

import { Articulo, Grupo } from '../../models/articulo';
import { DeviceStore, ENTRY } from '../../services/kept/device-store';
import { WorkPlace } from '../frame/work-place';
import { GroupTiles } from './group-tiles';
import { filterProducts } from './tile-rules';

/** The tiles alone: every article of the device's groups. */
@Component({
  selector: 'app-article-selection-simple',
  imports: [GroupTiles, WorkPlace],
  template: `
    <app-work-place />
    <app-group-tiles
      [bareArticles]="true"
      [groups]="groups()"
      (groupSelect)="groupSelect.emit($event)"
      (articleSelect)="articleSelect.emit($event)"
    />
  `,
  styleUrl: './article-selection.component.scss',
})
export class ArticleSelectionSimpleComponent implements OnInit {
  private readonly destroyed = inject(DestroyRef);
  private readonly store = inject(DeviceStore);

  readonly articleSelect = output<Articulo>();
  /** The group in sight: the first one, then each that is tapped. */
  readonly groupSelect = output<Grupo | undefined>();

  /** None until they have been read. */
  protected readonly groups = signal<readonly Grupo[] | undefined>(undefined);

  ngOnInit(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    // No filter is given, so articles of every type stay; nothing stored counts as an empty list.
    const groups = filterProducts((await this.store.get(ENTRY.GROUPS_WITH_ARTICLES)) ?? []);
    // The host may have gone while the store was read, and emitting from a destroyed output
    // throws.
    if (this.destroyed.destroyed) return;
    this.groups.set(groups);
    // No tap announces the group shown at the start, so it is told here; undefined when no group
    // is left.
    this.groupSelect.emit(groups[0]);
  }
}
