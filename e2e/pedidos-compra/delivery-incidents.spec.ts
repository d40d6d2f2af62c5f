/*
 * Receives an order down to its delivery note, reports damaged packaging with a free reason and
 * two photos, and looks at what the office has stored. On the way the reason is missing, back is
 * pressed, one upload fails and the login ends. The checks on the note come last because only then
 * has the repeated upload arrived.
 */
import { CAMERA, expect, test } from '../app.ts';
import { notesOf, orderOf } from './orders.ts';

test.use({
  ...CAMERA,
  viewport: { width: 390, height: 844 },
});

test('what was wrong with a delivery stands on its note, though the network goes between two photos', async ({
  page,
  app,
  office,
}) => {
  orderOf(office, '3152').lineas.splice(1); // the other lines are no matter here
  await app.open();
  await page.getByRole('button', { name: 'Validar pedido' }).click();
  await page.getByText('3152').click();
  await page.getByRole('button', { name: 'Validar Pedido' }).click();
  await page.getByLabel('Nº de albarán').fill('HS/77');
  await page.getByRole('button', { name: 'Siguiente' }).click();
  await page.getByRole('button', { name: 'Sí', exact: true }).click();
  await page.getByRole('button', { name: 'OK' }).click();

  const save = page.getByRole('button', { name: 'Grabar incidencias' });
  await expect(page.getByRole('button', { name: 'Sin incidencias' })).toBeVisible();
  await page.getByLabel('Embalaje dañado').check();
  await page.getByRole('button', { name: 'Otro', exact: true }).click();
  for (const photos of [1, 2]) {
    await page.getByRole('button', { name: 'Hacer foto' }).click();
    await page.getByRole('button', { name: 'Hacer la foto' }).click();
    await expect(page.getByRole('listitem').filter({ hasText: 'foto-' })).toHaveCount(photos);
    await page.waitForTimeout(500); // sooner the next one would be the second tap of wet hands
  }
  // Otro is chosen without its reason, so nothing may be saved yet.
  await save.click();
  await expect(page.getByText('No se ha introducido un motivo válido')).toBeVisible();
  await app.checkAccessibility();
  await page.getByPlaceholder('Obligatorio').fill('Palé volcado');
  await page.goBack();
  await page.getByRole('button', { name: 'Seguir aquí' }).click();

  let photos = 0;
  // Counts the uploads: the first passes, the second is cut, and the repeat is the third and
  // passes again.
  await page.route('**/Documento/files/**', (route) =>
    ++photos === 2 ? route.abort('connectionfailed') : route.continue(),
  );
  await save.click();
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText(/foto-.*jpg/);
  // The tokens end while the question is open, so the repeat has to get over that too.
  office.expireTokens();
  await question.getByRole('button', { name: 'Reintentar' }).click();
  await expect(question).toBeHidden();
  await expect(page.getByRole('heading', { name: 'Pedidos' })).toBeVisible();

  const [note] = notesOf(office, '3152');
  expect(note!.incidencias).toEqual([
    expect.objectContaining({ codigo: '2', desc_valor: '3', incidentDetail: 'Palé volcado' }),
  ]);
  // Two different names here and two entries below: the photo that had arrived was not stored a
  // second time.
  expect(new Set(note!.documentos.map(({ nombre }) => nombre)).size).toBe(2);
  expect(note!.documentos.map(({ tipo }) => tipo)).toEqual(['image/jpeg', 'image/jpeg']);
});
