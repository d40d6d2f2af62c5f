import { inject } from '@angular/core';

import { Recalls } from './services/kept/send-once';
import { Texts } from './services/texts';

/** Who tells people how a change ended that nobody has seen the end of, by its kind. */
const APP_RECALLS: Recalls = {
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
  transfer: async () => (await import('./services/kept/unproven-changes')).UnprovenChanges,
  waste: async () => (await import('./services/kept/unproven-changes')).UnprovenChanges,
};

/** With the texts that they need: the start brings only its own. */
export function recallsWithTexts(): Recalls {
  const texts = inject(Texts);
  return Object.fromEntries(
    Object.entries(APP_RECALLS).map(([kind, recall]) => [kind, () => texts.loadAll().then(recall)]),
  );
}
