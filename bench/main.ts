/*
 * Builds the app and the bare page, runs the comparisons one after another and prints their texts
 * together at the end. If one of them throws, no report is printed.
 */
import { execSync } from 'node:child_process';

import { chromium } from '@playwright/test';

import { findBrowser } from '../scripts/browser.ts';
import { compress } from '../scripts/compress.ts';
import { compareArticles } from './articles.ts';
import { compareFirstScreen } from './first-screen.ts';
import { compareInventory } from './inventory.ts';
import { compareLabels } from './labels.ts';
import { compareNewOrder } from './new-order.ts';
import { compareOrder } from './order.ts';
import { comparePiece } from './piece.ts';
import { compareRecipe } from './recipe.ts';
import { compareSaleOrder } from './sale-order.ts';
import { compareTaskForm } from './task-form.ts';

// Machines differ: every figure is a ratio to the plainest code that does the same, in the same run.
execSync('npm run build && ng build bare', { stdio: 'inherit' });
// The first screen's size is counted as it comes over the network, so the bare page must be
// compressed before it is served.
compress('dist/bare/browser');

const browser = await chromium.launch({ executablePath: findBrowser() });
/**
 * Each await ends before the next comparison starts, so no two of them compete for the processor
 * and spoil each other's times.
 */
const report = [
  await compareFirstScreen(browser),
  await compareLabels(),
  await comparePiece(),
  await compareArticles(browser),
  await compareRecipe(browser),
  await compareNewOrder(browser),
  await compareOrder(browser),
  await compareInventory(browser),
  await compareSaleOrder(browser),
  await compareTaskForm(browser),
];
await browser.close();
console.log(`\n${report.join('\n\n')}\n`);
