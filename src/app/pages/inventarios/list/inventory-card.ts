import { Component, computed, inject, input, output } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { Words } from '../../../models/texts';
import { Texts } from '../../../services/texts';
import { Inventario, MipCarga } from '../inventario';

/** An inventory in the list, with what this device knows of it. */
export interface ListedInventory {
  inventory: Inventario;
  /** This device holds it on the server. */
  isOwn: boolean;
  /** It can be counted here without the server. */
  isKept: boolean;
  /** So many of its articles were counted here, and the server lacks them. */
  waiting: number;
  /** The same of those that were counted by template. */
  waitingByTemplate: number;
}

interface State {
  /** How its edge is drawn. */
  edge: 'here' | 'elsewhere' | '';
  icon: string;
  text: Words;
}

const KEPT: State = { edge: 'here', icon: 'cloud-offline', text: 'OFFLINE_MODE' };
const HERE: State = { edge: 'here', icon: 'lock-open', text: 'INVENTORY_HELD_HERE' };
const ELSEWHERE: State = { edge: 'elsewhere', icon: 'lock', text: 'INVENTORY_HELD_ELSEWHERE' };
/** Others may count it too. */
const SHARED: State = { edge: '', icon: 'lock', text: 'INVENTORY_COUNTED_ELSEWHERE' };

/** It can't be counted by template any more. */
const WITH_ASSORTMENTS: State = { edge: 'elsewhere', icon: 'warning', text: 'Guardado con surtidos offline' };

/** An inventory to tap, and who is counting it. */
@Component({
  selector: 'li[appInventoryCard]',
  imports: [Icon, TextPipe],
  templateUrl: './inventory-card.html',
  styleUrl: './inventory-card.scss',
})
export class InventoryCard {
  protected readonly texts = inject(Texts);

  readonly listed = input.required<ListedInventory>();
  readonly byTemplate = input(false);
  readonly count = output();

  protected readonly state = computed(() => {
    const { inventory, isKept, isOwn, waitingByTemplate } = this.listed();
    const { cargado_en_mip: loaded = MipCarga.NO, es_inventario_surtido } = inventory;
    if (isKept) return KEPT;
    if (this.byTemplate() && es_inventario_surtido === 'S') return WITH_ASSORTMENTS;
    if (loaded === MipCarga.NO) return waitingByTemplate ? HERE : undefined;
    if (isOwn) return HERE;
    const isRefused = loaded === (this.byTemplate() ? MipCarga.ONLINE : MipCarga.NORMAL);
    return isRefused ? ELSEWHERE : SHARED;
  });
}
