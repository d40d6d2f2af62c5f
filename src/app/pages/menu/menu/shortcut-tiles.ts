import { computed, inject, signal } from '@angular/core';

import { CurrentUser } from '../../../services/centre/current-user';

/** The user's own shortcuts, as the menu shows them. */
export class ShortcutTiles {
  private readonly currentUser = inject(CurrentUser);

  /** The icons as the browser has loaded them for the tiles; nothing before that. */
  private readonly sprite = signal<string | undefined>(undefined);

  readonly tiles = computed(() =>
    this.currentUser.user().shortcuts.map(({ idOpcionMenu, nombre_opcion, icono }) => ({
      label: nombre_opcion,
      icon: icono && this.hasIcon(icono) ? icono : 'shortcut',
      address: `shortcut/${encodeURIComponent(idOpcionMenu)}`,
      area: 'tertiary' as const,
    })),
  );

  /** A shortcut may name an icon that the app lacks: from now on it gets another. */
  async checkIcons(): Promise<void> {
    if (this.sprite() || !this.tiles().length) return;
    const reply = await fetch('assets/icons.svg', { cache: 'force-cache' }).catch(() => undefined);
    if (reply?.ok) this.sprite.set(await reply.text());
  }

  private hasIcon(file: string): boolean {
    return this.sprite()?.includes(`id="${file.replace(/\.svg$/, '')}"`) ?? true;
  }
}
