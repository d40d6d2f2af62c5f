/*
 * Holds the menu's features as plain data, with a check that a feature's page is routed. Short
 * rows pass through `inArea`, which makes each a `Feature` of its area. `MenuPage` then keeps
 * those whose code the user holds and whose address passes `hasPage`, and puts the shortcuts
 * between the two lists. The order of the rows is the order on the screen, and an area's place
 * among the area buttons follows from its first visible tile.
 */
import { Routes } from '@angular/router';

import { TextKey } from '../../../models/texts';

/** Areas of work by their colour, which groups their tiles on the menu. */
export const AREAS = {
  red: 'AREA_PURCHASES',
  orange: 'AREA_SALES',
  cyan: 'ARTICLES',
  blue: 'AREA_KITCHEN',
  green: 'LABELS',
  yellow: 'WAREHOUSE',
  tertiary: 'AREA_SHORTCUTS',
  fuchsia: 'TASKS',
} as const satisfies Record<string, TextKey>;
/**
 * A key is also a CSS class: `AreaWays` puts it on its buttons and looks for the first tile with
 * `.red` and the like, so it must stay valid in a selector.
 */
export type Area = keyof typeof AREAS;

/** A feature on the menu: shown to who holds the code, it opens the page at the address. */
export interface Feature {
  /**
   * Not unique: pulling and pushing tasks share one code, so it can't serve as a key for a tile.
   */
  code: string;
  /**
   * The tile for today's tasks shows another icon while tasks are held on the device.
   */
  icon: string;
  /**
   * Written without a leading slash, which `MenuPage.go` adds. A tile with `work` doesn't navigate
   * by it, yet it still needs a matching route, or the tile is left out.
   */
  address: string;
  /**
   * The key of a text; `MenuPage` replaces it with the text itself.
   */
  label: TextKey;
  area: Area;
  /** Of an audit task: see `TaskTiles`. */
  work?: TaskWork;
}
/**
 * These are the names of methods on `TaskTiles`, which `MenuPage` calls as `tiles[work]()`. A
 * rename has to be made in both places.
 */
export type TaskWork = 'pull' | 'today' | 'push';

/** A code that is a text's key names the label too. */
type Row =
  | [code: TextKey, icon: string, address: string]
  | [code: string, icon: string, address: string, label: TextKey, work?: TaskWork];

/**
 * A row of three gets its code as label: 'RECIPES' has a fourth item and shows 'RECETAS', while
 * 'PEDIDO_CENTRAL' has none and names its own text. The cast holds because `Row` lets the label be
 * left out only where the code is a `TextKey`. Work comes fifth, so a row with work must spell out
 * its label.
 */
const inArea = (area: Area, ...rows: Row[]): Feature[] =>
  rows.map(([code, icon, address, label = code as TextKey, work]) => ({
    ...{ code, icon, address, label, area, work },
  }));

/** Every feature, in the order of the menu. */
export const FEATURES: readonly Feature[] = [
  ...inArea(
    'red',
    ['CREATE_PURCHASE_ORDER_PROVIDER', 'tablilla_plus', 'providers-list/'],
    ['CREATE_PURCHASE_ORDER_PROVIDER_WITH_TEMPLATE', 'template', 'purchase-order-templates-list/'],
    ['CREATE_PURCHASE_ORDERS_WITHOUT_TEMPLATE', 'orders', 'choose-restaurante-warehouse/'],
    ['ORDER_INCIDENT_ENTRY', 'entrada_incidencias', 'providers-orders/true'],
    ['VAL_PEDIDO_COMPRA', 'albaran', 'providers-orders/', 'VALIDATE_PURCHASE_ORDERS'],
    ['SCAN_DOC_PURCHASE_DELIVERY_NOTE', 'camera', 'scan-doc-purchase/delivery-note'],
    ['SCAN_DOC_PURCHASE_INVOICE', 'line-scan', 'scan-doc-purchase/invoice'],
  ),
  ...inArea(
    'orange',
    ['VAL_PEDIDO_VENTA', 'camion-2', 'sell-orders', 'VALIDATE_SELL_ORDERS'],
    ['PEDIDO_CENTRAL', 'pedido-central', 'pedido-a-central'],
  ),
  ...inArea(
    'cyan',
    ['ESCANDALLOS', 'cash-check', 'escandallos', 'ESCANDALLO'],
    ['RECIPES', 'silverware', 'recipes', 'RECETAS'],
    ['FICHA_TECNICA', 'notepad', 'fichas-tecnicas', 'ARTICLE_DATA_SHEET'],
    ['MERMAS', 'mermas', 'mermas', 'WASTE_INPUT'],
    ['CODIGOS_EAN', 'barcode', 'barcode-assignment', 'BARCODE_ASSIGNMENT'],
  ),
  ...inArea(
    'blue',
    ['INICIAR_ORDEN_PRODUCCION', 'start-race-athelatics', 'start-order-production', 'START_ORDER_PRODUCTION'],
    ['INICIAR_PRODUCCION', 'cocinando', 'employee-selection/production', 'PRODUCTION'],
    ['FINALIZAR_PRODUCCION', 'endProduction', 'employee-selection/endProduction', 'END_PRODUCTION'],
    ['PAUSAR_PRODUCCION', 'pause', 'employee-selection/pauseProduction', 'PAUSE_PRODUCTION'],
    ['REANUDAR_PRODUCCION', 'end', 'employee-selection/resumeProduction', 'RESUME_PRODUCTION'],
    ['ANULAR_PRODUCCION', 'cancel-button', 'employee-selection/cancelProduction', 'CANCEL_PRODUCTION'],
    [
      'MOD_MATERIA_PRIMA',
      'add_materia_prima',
      'employee-selection/modifyMateriaPrima',
      'MODIFY_MATERIA_PRIMA',
    ],
    ['CAMBIO_ESTADO', 'status_change', 'status-change', 'CHANGE_OF_STATUS'],
  ),
  ...inArea(
    'green',
    ['ETIQUETAR_PRODUCTO_FINAL', 'etiqueta_2', 'label-final-product', 'LABEL_FINAL_PRODUCT'],
    [
      'ETIQUETAR_ARTICULOS_COMPRA',
      'etiquetar-articulos-compra',
      'employee-selection/productionPurchaseProducts',
    ],
    [
      'ETIQUETAR_ARTICULOS_VENTA',
      'etiquetar-articulos-venta',
      'employee-selection/productionSellOnlyProducts',
      'ETIQUETAR_ARTICULOS_SOLO_VENTA',
    ],
    ['ETIQUETAR_ARTICULOS_PRODUCCION', 'plate-of-fruits', 'employee-selection/productionOnlyProducts'],
    ['REETIQUETAR_PRODUCTO', 'reticketing', 'relabelling', 'RELABELLING'],
    ['PRINT_GENERIC_LABEL', 'printer-3', 'free-label-printing'],
    ['PRINT_ARTICLE_LABEL', 'printer-4', 'free-labelling'],
  ),
  ...inArea(
    'yellow',
    ['INVENTARIO', 'clipboard-outline', 'inventories/', 'INVENTORIES'],
    ['INVENTARIO_POR_PLANTILLA', 'tablilla_lapiz', 'inventories/templates'],
    ['TRASV_CENTROS', 'exchange', 'trasvase-genero-entre-centros', 'TRASVASE_GENERO_ENTRE_CENTROS'],
    ['REPOSICION_AUTOMATICA', 'replenish', 'replenish', 'AUTO_REPLENISH'],
  ),
];

/** What stands after the user's own shortcuts. */
export const LAST_FEATURES: readonly Feature[] = [
  ...inArea('yellow', ['SERIAL', 'escala', 'scale', 'SCALE']),
  ...inArea(
    'fuchsia',
    ['TOV_AUDIT_OFFLINE_LOAD_SEND_TASKS', 'download', 'tasks-today', 'PULL', 'pull'],
    ['TOV_AUDIT_TAREAS_HOY', 'planner', 'tasks-today', 'TASKS_TODAY', 'today'],
    ['TOV_AUDIT_OFFLINE_LOAD_SEND_TASKS', 'upload', 'tasks-today', 'PUSH', 'push'],
    [
      'TOV_AUDIT_HISTORICO_DE_TAREAS',
      'planner_historical',
      'tasks-today-historical/true',
      'TASKS_HISTORICAL',
    ],
  ),
];

/** Whether the route table has a page at the address. An address may end in an empty segment. */
export function hasPage(address: string, routes: Routes): boolean {
  // A slash at the end leaves an empty last segment: 'inventories/' becomes 'inventories' and ''.
  const segments = address.split('/');
  // Only the top level of the table is searched, not the children of a route. A route without a
  // path counts as one empty part. Wildcards are compared as plain text, so a catch-all route
  // doesn't make a page exist.
  return routes.some(({ path = '' }) => {
    const parts = path.split('/');
    // The lengths must agree first, or the path 'providers-orders' would pass for
    // 'providers-orders/true'. After that each part must be equal or a parameter, which takes any
    // segment, even an empty one: 'employee-selection/:page' fits 'employee-selection/production',
    // and 'inventories/:path' fits 'inventories/'.
    return (
      parts.length === segments.length &&
      parts.every((part, index) => part === segments[index] || part.startsWith(':'))
    );
  });
}
