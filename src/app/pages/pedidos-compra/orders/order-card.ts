/*
 * Derives from one order and the device's own id what a list button shows: its colour, its remarks
 * and whether the order is mailed. The values are computed from the inputs, so a new order in the
 * same card updates them.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { withoutMarkup } from '../../../domain/plain-text';
import { PedidoCompra } from '../../../models/pedido-compra';

/** A purchase order in a list, to tap. What stands inside follows its dates. */
@Component({
  selector: 'button[appOrderCard]',
  imports: [DayPipe, Icon, TextPipe, TitleCasePipe],
  templateUrl: './order-card.html',
  styleUrl: '../../../components/lists/order-card.scss',
  host: {
    type: 'button',
    '[class.warning]': "heldBy() === 'here'",
    '[class.danger]': "heldBy() === 'elsewhere'",
  },
})
export class OrderCard {
  readonly order = input.required<PedidoCompra>();
  /** This device, as the server knows it. */
  readonly device = input<string>();

  /** Who is receiving it just now. */
  protected readonly heldBy = computed(() => {
    const { bloqueado_validando_pedido: isHeld, client_id_bloqueo: holder } = this.order();
    // Without "S" a holder's id counts for nothing: an order that only names "phone" isn't held.
    if (isHeld !== 'S') return undefined;
    // On the device "tablet", the holder "tablet" gives 'here' and "phone" gives 'elsewhere'.
    return holder === this.device() ? 'here' : 'elsewhere';
  });
  protected readonly remarks = computed(() => withoutMarkup(this.order().observ_logistica ?? ''));
  protected readonly isMailed = computed(() => {
    // Both are needed: "E" with an empty address isn't mailed.
    const { enviar, direccion_envio_mail: address } = this.order();
    return enviar === 'E' && !!address;
  });
}
