import { Recalls } from './services/send-once';

/** Who tells people how a change ended that nobody has seen the end of, by its kind. */
export const APP_RECALLS: Recalls = {
  count: async () => (await import('./pages/inventarios/counts/online-counts')).OnlineCounts,
  detail: async () => (await import('./pages/produccion/production-details')).ProductionDetails,
  incidents: async () =>
    (await import('./pages/pedidos-compra/receive/purchase-incidents/delivery-incidents')).DeliveryIncidents,
  'new-order': async () => (await import('./pages/pedidos-compra/create/sending/new-orders')).NewOrders,
  'one-go': async () =>
    (await import('./pages/produccion/fixed-weight/unfinished-productions')).UnfinishedProductions,
  picking: async () => (await import('./pages/pedidos-venta/sending/picking-saves')).PickingSaves,
  reception: async () => (await import('./pages/pedidos-compra/receive/sending/receptions')).Receptions,
  seal: async () => (await import('./pages/produccion/seals/precintos/selection-readings')).SelectionReadings,
  start: async () => (await import('./pages/produccion/start/production-starts')).ProductionStarts,
  'status-change': async () =>
    (await import('./pages/movimientos/status-change/status-changes')).StatusChanges,
  template: async () => (await import('./pages/inventarios/template/template-saves')).TemplateSaves,
  waste: async () => (await import('./services/unproven-changes')).UnprovenChanges,
};
