import type { Family } from '../family.ts';
import { appDevice } from './app-device.ts';
import { articles } from './articles.ts';
import { audit } from './audit.ts';
import { auth } from './auth.ts';
import { centres } from './centres.ts';
import { config } from './config.ts';
import { employees } from './employees.ts';
import { equipment } from './equipment.ts';
import { frontOffice } from './front-office.ts';
import { productionArticles } from './production-articles.ts';
import { productionDetails } from './productions-details.ts';
import { productionEnd } from './productions-end.ts';
import { productionLabels } from './productions-labels.ts';
import { productionLife } from './productions-life.ts';
import { productionRawMaterial } from './productions-raw-material.ts';
import { productionRecipe } from './productions-recipe.ts';
import { productionSeals } from './productions-seals.ts';
import { productionSubproducts } from './productions-subproducts.ts';
import { productions } from './productions.ts';
import { purchaseOrders } from './purchase-orders.ts';
import { scales } from './scales.ts';
import { stock } from './stock.ts';
import { users } from './users.ts';

/** They check themselves who asks: here a device gets its key and a user the token. */
export const openFamilies: Family[] = [appDevice, auth];

export const families: Family[] = [
  articles,
  audit,
  centres,
  config,
  employees,
  equipment,
  frontOffice,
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
  scales,
  stock,
  users,
];
