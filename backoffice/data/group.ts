import { assortments } from './assortments.ts';
import * as auditLists from './audit-lists.ts';
import { auditHistory } from './audit-history.ts';
import { recordPhotos } from './audit-photos.ts';
import { auditChapters } from './audit.ts';
import * as catalogue from './catalogue.ts';
import { restaurants, warehouses } from './centres.ts';
import { consignedGoods } from './consigned-goods.ts';
import { customers, deliveryRoutes } from './customers.ts';
import { deliveryNotes, type Documento, type DocumentoEscaneado } from './delivery-notes.ts';
import { devices } from './devices.ts';
import { labels, printers, scales, serverScales } from './equipment.ts';
import { inventories } from './inventories.ts';
import { parameters } from './parameters.ts';
import { accounts, employees, permissions, type Account } from './people.ts';
import { producedSubproducts, productions } from './productions.ts';
import { purchaseOrders } from './purchase-orders.ts';
import * as purchases from './purchases.ts';
import { recipeHeaders } from './recipe-headers.ts';
import { recipes, recipeTypes, subproducts } from './recipes.ts';
import type { AlbaranVenta } from './sale-order-records.ts';
import { saleOrders } from './sale-orders.ts';
import { replenishmentTypes, type CambioEstado, type Merma, type Trasvase } from './stock-moves.ts';
import { lots, supplierSeals } from './stock.ts';

/** Casa Marina: a central kitchen and two restaurants, as they stand when the back office starts. */
export function createRestaurantGroup() {
  const stores = warehouses();
  const articles = catalogue.articles();
  const allScales = scales();
  const offers = assortments();
  const auditTasks = auditChapters();
  const auditPast = auditHistory(auditTasks);
  return {
    restaurants: restaurants(),
    warehouses: stores,
    devices: devices(stores),
    parameters: parameters(),

    employees: employees(),
    accounts: accounts(),
    permissions: permissions(),
    /** Who is logged in, by token. */
    sessions: new Map<string, Account>(),

    macrogroups: catalogue.macrogroups(),
    groups: catalogue.groups(),
    families: catalogue.families(),
    articles,
    barcodes: catalogue.barcodes(articles),
    units: catalogue.units(),
    articleStates: catalogue.articleStates(),
    productionAreas: catalogue.productionAreas(),
    wasteTypes: catalogue.wasteTypes(),
    recipes: recipes(),
    recipeHeaders: recipeHeaders(),
    recipeTypes: recipeTypes(),
    subproducts: subproducts(),
    /** Pictures of articles that were uploaded, by file name. */
    uploadedPictures: new Map<string, Documento>(),
    lots: lots(),
    supplierSeals: supplierSeals(),
    replenishmentTypes: replenishmentTypes(),
    /** What went over to another state, was sent to another restaurant or was thrown away since the start. */
    stateChanges: [] as CambioEstado[],
    transfers: [] as Trasvase[],
    waste: [] as Merma[],

    printers: printers(),
    scales: allScales,
    serverScales: serverScales(allScales),
    labels: labels(),

    productions: productions(),
    /** The highest number that a production started here was given: none is used twice. */
    lastProduction: 0,
    producedSubproducts: producedSubproducts(),

    controlPlans: auditLists.controlPlans(),
    correctiveActions: auditLists.correctiveActions(),
    zones: auditLists.zones(),
    chapterClasses: auditLists.chapterClasses(),
    /** The audit tasks of the day, each with its records as they have been filled in. */
    auditChapters: auditTasks,
    /** The same on the days before. */
    auditHistory: auditPast,
    recordPhotos: recordPhotos([...auditTasks, ...auditPast]),
    /** What the thermometers read; one that isn't here doesn't answer. */
    thermometers: { 'SONDA-1': '3.40' } as Record<string, string>,

    inventories: inventories(),

    providers: purchases.providers(),
    assortments: offers,
    consignedGoods: consignedGoods(),
    purchaseOrders: purchaseOrders(offers),
    deliveryNotes: deliveryNotes(),
    /** What was photographed to be read by the server. */
    scannedDocuments: [] as DocumentoEscaneado[],
    purchaseTemplates: purchases.purchaseTemplates(),
    purchaseIncidents: purchases.purchaseIncidents(),

    customers: customers(),
    deliveryRoutes: deliveryRoutes(),
    saleOrders: saleOrders(articles),
    saleDeliveryNotes: [] as AlbaranVenta[],
  };
}

export type RestaurantGroup = ReturnType<typeof createRestaurantGroup>;
