/*
 * Looks up an article missing from an order in the provider's whole range, made 3000 entries
 * longer first. The list has to survive one failed load, show its count, narrow by name whatever
 * the case of the letters, and lead to the line editor. The last check reads the query that the
 * app sent for the chosen entry.
 */
import { expect, test } from '../app.ts';

test('an article that was not ordered is found among thousands, also after a failure', async ({
  app,
  office,
  page,
}) => {
  const [some] = office.data.assortments.filter(({ proveedor }) => proveedor === '13');
  if (!some) throw new Error('The provider supplies nothing');
  for (let at = 1; at <= 3000; at++) {
    const extra_data = { ...some.extra_data, descri: `Concha nº ${at}` };
    office.data.assortments.push({ ...some, num_linea_surtido: `9${at}`, extra_data });
  }
  await app.open();
  await app.goTo('/ware-validation;orderNumber=3047;historico=false');
  const dialog = page.locator('app-search-surtidos-proveedor');
  const answer = office.answer(/pedido\/1\/1\/$/, { error: 'Sin memoria' }, 503);
  await page.getByRole('button', { name: 'Añadir línea' }).click();
  await expect(dialog).toContainText('Sin memoria');
  answer();
  await dialog.getByRole('button', { name: 'Reintentar' }).click();
  await expect(dialog.getByRole('status')).toContainText('3003 Surtidos');
  await app.checkAccessibility();

  await dialog.getByRole('searchbox').fill('CONCHA Nº 2999');
  await expect(dialog.getByRole('status')).toHaveText(/^1 Surtidos/);
  await dialog.getByRole('button', { name: 'Concha nº 2999' }).click();
  await expect(page.locator('app-ware-info-modal')).toContainText('Concha nº 2999');
  // The copies share the article, so only the line of the range tells them apart: copy 2999 has a
  // 9 before its number, 92999.
  expect(office.requests.findLast(({ path }) => path.endsWith('/1/1/'))?.query).toMatchObject({
    idArticulo_surtido: some.articulo,
    numLineaSurtido: '92999',
  });
});
