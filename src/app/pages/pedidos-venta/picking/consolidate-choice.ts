import { inject, Injectable } from '@angular/core';

import { ChoiceSheet } from '../../../services/screen/choice-sheet';
import { Texts } from '../../../services/texts';
import { ConsolidadoPreparacion, isClosed, OrderKey } from '../pedido-venta';
import { PedidosVentaService } from '../pedidos-venta.service';
import { noConsolidate } from './words';

/** The parts of an order, of which one is picked here. */
@Injectable({ providedIn: 'root' })
export class ConsolidateChoice {
  private readonly pedidos = inject(PedidosVentaService);
  private readonly sheet = inject(ChoiceSheet);
  private readonly texts = inject(Texts);

  /** Those with goods. Fails when there are none, or the order isn't open for picking. */
  async read(key: OrderKey): Promise<ConsolidadoPreparacion[]> {
    this.check(await this.pedidos.estado(key).catch(() => undefined));
    const all = await this.pedidos.consolidados(key);
    const withData = all.filter(({ datos }) => !!datos?.length && !datos.some(Array.isArray));
    if (!withData.length) throw new Error(noConsolidate(key.numped));
    return withData;
  }

  /** Fails when nobody may pick the order any more. */
  check(estado?: string): void {
    if (isClosed(estado)) {
      throw new Error(`${this.texts.get('E:ORDER_NOT_OPENABLE')} (${estado})`);
    }
  }

  /** Nothing when the person thought better of it. */
  async ask(consolidates: readonly ConsolidadoPreparacion[]): Promise<ConsolidadoPreparacion | undefined> {
    if (consolidates.length === 1) return consolidates[0];
    return this.sheet.ask('Consolidados', consolidates, ({ nombre }) => nombre);
  }
}
