/*
 * Gathers the route families of the back office into two lists, split by whether a family checks
 * for itself who is asking. A family is a function that takes the router and the shared data and
 * adds its routes when it is called, as the front office and the label families do. The lists hold
 * these functions uncalled, so whoever uses them decides when the routes come into being and with
 * which data.
 */
import type { Family } from '../api/family.ts';
import { articles } from './articles.ts';
import { centres } from './centres.ts';
import { appDevice } from './device/app-device.ts';
import { auth } from './device/auth.ts';
import { config } from './device/config.ts';
import { users } from './device/users.ts';
import { employees } from './employees.ts';
import { equipment } from './equipment.ts';
import { barcodeAssignment } from './etiquetas/barcodes.ts';
import { freeLabels } from './etiquetas/free-labels.ts';
import { relabelling } from './etiquetas/relabelling.ts';
import { frontOffice } from './front-office.ts';
import { inventoryCounts } from './inventarios/counts.ts';
import { inventories } from './inventarios/inventories.ts';
import { replenishment } from './movimientos/replenishment.ts';
import { stateChanges } from './movimientos/state-changes.ts';
import { transfers } from './movimientos/transfers.ts';
import { waste } from './movimientos/waste.ts';
import { assortments } from './pedidos-compra/assortments.ts';
import { deliveryNotes } from './pedidos-compra/delivery-notes.ts';
import { newOrder } from './pedidos-compra/new-order.ts';
import { purchaseOrders } from './pedidos-compra/purchase-orders.ts';
import { purchaseReception } from './pedidos-compra/reception.ts';
import { sentOrders } from './pedidos-compra/sent-orders.ts';
import { saleOrders } from './pedidos-venta/orders.ts';
import { salePicking } from './pedidos-venta/picking.ts';
import { productionArticles } from './produccion/articles.ts';
import { productionDetails } from './produccion/details.ts';
import { productionEnd } from './produccion/end.ts';
import { productionLabels } from './produccion/labels.ts';
import { productionLife } from './produccion/life.ts';
import { productions } from './produccion/produccion.ts';
import { productionRawMaterial } from './produccion/raw-material.ts';
import { productionRecipe } from './produccion/recipe.ts';
import { productionSeals } from './produccion/seals.ts';
import { productionSubproducts } from './produccion/subproducts.ts';
import { articlePictures } from './recetas/article-pictures.ts';
import { recipes } from './recetas/recipes.ts';
import { scales } from './scales.ts';
import { stock } from './stock.ts';
import { auditHistory } from './tov-audit/history.ts';
import { auditReadings } from './tov-audit/readings.ts';
import { auditRecordFiles } from './tov-audit/record-files.ts';
import { auditTasks } from './tov-audit/tasks.ts';

/** They check themselves who asks: here a device gets its key and a user the token. */
export const openFamilies: Family[] = [appDevice, auth];

/**
 * A new family has to be imported above and entered here or in the open list; an import alone puts
 * its routes in neither. The entries stand in order of name, capitals before small letters, which
 * is why `productionSubproducts` comes before `productions`. The name here is the exported one and
 * not that of the module: `productionEnd` comes from a module called `end`. The declared type lets
 * the compiler turn down an entry that is no family function.
 */
export const families: Family[] = [
  articlePictures,
  articles,
  assortments,
  auditHistory,
  auditReadings,
  auditRecordFiles,
  auditTasks,
  barcodeAssignment,
  centres,
  config,
  deliveryNotes,
  employees,
  equipment,
  freeLabels,
  frontOffice,
  inventories,
  inventoryCounts,
  newOrder,
  productionArticles,
  productionDetails,
  productionEnd,
  productionLabels,
  productionLife,
  productionRawMaterial,
  productionRecipe,
  productionSeals,
  productionSubproducts,
  productions,
  purchaseOrders,
  purchaseReception,
  recipes,
  relabelling,
  replenishment,
  saleOrders,
  salePicking,
  scales,
  sentOrders,
  stateChanges,
  stock,
  transfers,
  users,
  waste,
];
