import { day } from '../../data/dates.ts';
import type { Family } from '../../family.ts';
import { refuse } from '../../refusal.ts';
import { select } from '../../select.ts';

export const purchaseOrders: Family = (api, data) => {
  api.get('/ElementoGestion/PedidoCompra/pending-delivery-date-before-today', (c) => {
    const query = c.get('query');
    const late = data.purchaseOrders.filter(
      ({ fec_entrega, en_historico }) =>
        fec_entrega < day() && (en_historico !== 'S' || query.ver_pedidos_historicos === 'S'),
    );
    const found = select(late, query);
    if (found.length && query.show_error_if_exist_at_least_one === 'true') {
      refuse(
        400,
        'Hay pedidos de compra cuya fecha de entrega ya ha pasado. Revise los pedidos pendientes de recibir.',
      );
    }
    return c.json(found);
  });

  api.get('/ElementoGestion/PedidoCompra/Plantilla/Cabecera/all', (c) =>
    c.json(select(data.purchaseTemplates, c.get('query'))),
  );
};
