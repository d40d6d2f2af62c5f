import type { Locator } from '@playwright/test';

import { expect, test } from '../app.ts';

// Traces keep a picture of the page at every step: with thousands of rows that takes most of a minute.
test.use({ trace: 'off' });

/** Turns the wheel over a list, which makes its rows as it is scrolled, until the one with `text` is in sight. */
async function scrollToLast(rows: Locator, text: string): Promise<void> {
  await rows.first().hover();
  const scroll = async () => {
    await rows.page().mouse.wheel(0, 20_000);
    return rows.last().textContent();
  };
  await expect.poll(scroll).toContain(text);
  await expect(async () => {
    await scroll(); // the last rows may have come after the last turn of the wheel
    await expect(rows.last()).toBeInViewport({ timeout: 500 });
  }).toPass();
}

test('the last of 2,000 articles is a scroll away, and so is its picture', async ({ app, page, office }) => {
  const [some] = office.data.articles;
  if (!some) throw new Error('The demo has no articles');
  for (let at = 0; at < 2000; at++) {
    const name = `Artículo ${at}`;
    office.data.articles.push({
      ...some,
      codigo: `9${at}`,
      desc_corta: name,
      path_imagen: `/many/${at}.png`,
    });
  }
  const tiles = page.locator('app-article-tiles button'); // to look for a text among thousands takes long
  const pictures = new Set<string>();
  page.on('request', (request) => request.url().includes('/many/') && pictures.add(request.url()));
  await app.open();
  await app.goTo('/produccion/article-production-selection-visual');
  await expect(tiles).not.toHaveCount(0);
  expect(pictures.size).toBeLessThan(200);
  await scrollToLast(tiles, 'Artículo 1999');

  await page.locator('app-group-tiles button', { hasText: 'Pescados' }).click();
  await page.locator('app-group-tiles button', { hasText: 'Carnes' }).click();
  await expect(tiles.first()).toBeInViewport();
});

test('hundreds of labels on a phone leave the page its button', async ({ app, office, page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const names = Array.from({ length: 500 }, (_, index) => `Etiqueta ${index + 1}`);
  office.printOnNextReply(names.map((nombre) => ({ data: '^XA^XZ', ip: '10.0.0.9', nombre })));
  await app.open();
  await app.goTo('/wizard');
  const queue = page.getByRole('button', { name: 'Cola de impresión' });
  await queue.click();
  await page.getByRole('button', { name: 'Guardar' }).click({ trial: true });

  const labels = page.locator('app-zebra-print-queue li');
  await scrollToLast(labels, 'Etiqueta 500');
  await expect(queue).toHaveAccessibleName(/500/);
});
