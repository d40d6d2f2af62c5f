import { numberOrZero } from '../../../../domain/rounding';

/** Which order is made, as the page's address names it: all are texts. */
export interface NewOrderAddress {
  empresa?: string;
  restaurant_id?: string;
  restaurant_name?: string;
  warehouse?: string;
  warehouse_name?: string;
  /** "0" for a template of several providers. */
  provider_id?: string;
  provider_name?: string;
  template_id?: string;
  template_name?: string;
  /** "true": it begins empty, and takes articles of any provider. */
  es_pedido_agrupado?: string;
  /** The provider's delivery note, where there is one already. */
  deliveryNote?: string;
  deliveryNoteDate?: string;
}

/** What kind of order it is, as the device has always kept it. */
export type TipoPedido = 'Provider' | 'Template_1_provider' | 'Template_multiple_providers' | 'Grouped';

export function typeOf({ es_pedido_agrupado, provider_id, template_id }: NewOrderAddress): TipoPedido {
  if (es_pedido_agrupado === 'true') return 'Grouped';
  if (!template_id) return 'Provider';
  return numberOrZero(provider_id) ? 'Template_1_provider' : 'Template_multiple_providers';
}

export const isForOneProvider = (type: TipoPedido): boolean =>
  type === 'Provider' || type === 'Template_1_provider';

/** What there is no order without. */
export const isComplete = (address: NewOrderAddress): boolean =>
  !!address.empresa &&
  !!address.restaurant_id &&
  (typeOf(address) !== 'Provider' || numberOrZero(address.provider_id) !== 0);
