/*
 * Follows one change from the recipe editor to the production table, with the same office behind
 * both. The recipe loses some beef, gains cheese and a new photo, and is sent; then a production
 * of the dish is started and the office's record of it is looked at. The second half reads what
 * the first has saved, so the two can't change places.
 */
import type { Page } from '@playwright/test';

import { answer, CAMERA, expect, test, told } from '../app.ts';
import {
  articleOf,
  freeScales,
  MEATBALLS,
  productionsOf,
  scanLabel,
  startButton,
} from '../produccion/production.ts';
import { enterQuantity, total } from './recipe.ts';

test.use(CAMERA);

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click();

test('what a cook changes at the stove is what the next production takes', async ({ app, office, page }) => {
  freeScales(office);
  await app.open();
  await tap(page, 'Recetas');
  await tap(page, 'Cocina');
  await tap(page, 'Carnes y guisos');
  await tap(page, 'Albóndigas en salsa');
  await expect(total(page)).toContainText('18,4515€');

  // 1.2 kg net and 0.05 kg of waste make 1.25 kg in place of 1.65; the 0.40 kg saved, at 9.75 € a
  // kilo, are the 3.90 €.
  await tap(page, /^Carne picada de ternera/);
  await enterQuantity(page, '1,2', '0,05');
  await expect(total(page)).toContainText('3,90€ más barata');
  await tap(page, 'Añadir ingrediente');
  await tap(page, 'Materias primas');
  await tap(page, 'Lácteos y huevos');
  await tap(page, 'Queso manchego entero');
  await enterQuantity(page, '0,1', '0,02');
  // The cheese costs 1.512 € for its 0.12 kg, which leaves 2.3880 € of the 3.90 € saved.
  await expect(total(page)).toContainText('2,3880€ más barata');

  await tap(page, 'Foto de la receta');
  await tap(page, 'Borrar 21.jpg');
  await answer(page, 'eliminar la imagen', 'Sí');
  await tap(page, 'Hacer foto');
  await tap(page, 'Hacer la foto');
  const picture = page.locator('app-images-modal').getByRole('img', { name: 'Albóndigas' });
  await expect(picture).toBeVisible();
  await page.locator('app-images-modal').getByRole('button', { name: 'Cerrar' }).click();

  await tap(page, 'Guardar');
  await tap(page, 'Aceptar');
  await expect(told(page, 'Receta guardada')).toBeVisible();
  expect([...office.data.uploadedPictures.keys()]).toEqual([articleOf(office, MEATBALLS).foto_grande]);
  await page.locator('app-recipes').getByRole('button', { name: 'Volver' }).click(); // the editor is on its way out

  await page.getByRole('main').getByRole('button', { name: 'Producción', exact: true }).click();
  await tap(page, 'Carmen Ruiz Ortega');
  await tap(page, 'Carnes');
  await tap(page, 'Albóndigas en salsa');
  await tap(page, 'Mesa de producción');
  await expect(page.getByText('Receta: 1,250 KGs')).toBeVisible();
  await expect(page.getByText('Receta: 0,120 KGs')).toBeVisible();
  const sauce = office.data.lots.find(({ articulo }) => articulo === '28')!.lote;
  await scanLabel(page, '55', 'TR-5510', 20);
  await scanLabel(page, '28', sauce, 9);
  await scanLabel(page, '73', 'H-2291', 1.2);
  await scanLabel(page, '85', 'QM-118', 1);
  await startButton(page).click();
  // The record reaches the office some time after the tap, so it is polled. The salt, 70, is
  // expected although no label of it was scanned, and the cheese, 85, comes last, as it was added
  // last.
  await expect
    .poll(() => productionsOf(office, MEATBALLS).at(-1)?.materia_prima)
    .toMatchObject([
      { articulo: '55' },
      { articulo: '28' },
      { articulo: '73' },
      { articulo: '70' },
      { articulo: '85', cantidad_restada: '1.000' },
    ]);
});
