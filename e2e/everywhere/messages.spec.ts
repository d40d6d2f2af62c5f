/*
 * Brings about failures and checks what people read then, and that messages and taps don't get in
 * each other's way. In the first test each row of `TROUBLES` meets one request for employees in
 * its own way, and the page must then show the row's sentence, with details only where the row has
 * a pattern for them. The other tests cover taps around a message that closes, and the sign that
 * stays for as long as the server is away, while its message can be dismissed.
 */
import type { Locator, Page, Route } from '@playwright/test';

import { expect, fillLabelStore, test, told } from '../app.ts';

const EMPLOYEES = '**/Empleado/**';
const MINUTES = 60_000;

const reply = (status: number, body: string) => (route: Route) => route.fulfill({ status, body });
/**
 * The details must end in "502 Bad Gateway nginx": tags and style rules are gone, and the two
 * pieces of text are kept apart by a blank.
 */
const PROXY =
  '<html><head><style>h1 { color: red }</style></head><body><h1>502 Bad Gateway</h1>nginx</body></html>';
/**
 * Unlike the proxy's page, this text gets a sentence of its own about memory, and the number of
 * bytes must still be found in the details.
 */
const OUT_OF_MEMORY =
  '<b>Fatal error</b>: Allowed memory size of 134217728 bytes exhausted in /var/www/x.php';

/** What may go wrong with a request, what people read then, and what helps those who look for the cause. */
const TROUBLES: [trouble: string, meet: (route: Route) => unknown, sentence: string, details?: RegExp][] = [
  [
    'no network',
    (route) => route.abort(),
    'No puede establecerse conexión con el servidor. Compruebe que tiene conexión a Internet.',
    /WIFI.*https?:.*: 0 /s,
  ],
  ['no answer in time', () => undefined, 'El servidor no ha respondido a tiempo. Vuelva a intentarlo.'],
  ['a refusal with a text', reply(409, '{"error":"El almacén está cerrado"}'), 'El almacén está cerrado'],
  [
    'a refusal without one',
    reply(404, ''),
    'El servidor no lo ha aceptado y no dice por qué. Si se repite, avise a su responsable.',
    /: 404 /,
  ],
  [
    'a page of a server on the way',
    reply(502, PROXY),
    'El servidor no puede atender ahora mismo. Espere un momento y vuelva a intentarlo.',
    /: 502 .*\n\n502 Bad Gateway nginx$/s,
  ],
  [
    'a reply that is no record',
    reply(200, 'Notice: Undefined index'),
    'No se ha entendido la respuesta del servidor. Si se repite, avise a su responsable.',
    /Undefined index/,
  ],
  ['a server out of memory', reply(500, OUT_OF_MEMORY), 'desbordamiento de memoria', /134217728/],
];

const open = (page: Page) =>
  page.locator('app-menu').getByRole('button', { name: 'Pausar producción' }).click();

test('whatever goes wrong is told in one plain sentence', async ({ app, office, page }) => {
  await page.clock.install();
  await app.open();
  for (const [trouble, meet, sentence, details] of TROUBLES) {
    await test.step(trouble, async () => {
      // Set up before the tap, so that the request can't slip by. Waiting for it also makes sure
      // that the clock moves only once the request is under way.
      const asked = page.waitForRequest(EMPLOYEES);
      // The route serves one request, so it can't meet that of the next row. Where `meet` does
      // nothing, the request stays open without an answer.
      await page.route(EMPLOYEES, (route) => void meet(route), { times: 1 });
      await open(page);
      await asked;
      // Lets two minutes of the page's timers pass at once, enough for the app to give up on the
      // request.
      if (trouble === 'no answer in time') await page.clock.runFor(2 * MINUTES);
      const message = told(page);
      await expect(message.locator('p')).toContainText(sentence);
      await expect(message.getByText('Detalles')).toHaveCount(details ? 1 : 0);
      // The inner text leaves out what isn't rendered, so this looks at what people see while the
      // details are still folded.
      await expect(message).not.toContainText('Http failure', { useInnerText: true });
      if (details) {
        await message.getByText('Detalles').click();
        await expect(message.locator('details')).toContainText(details, { useInnerText: true });
      }
      await page.getByRole('button', { name: 'Volver' }).click();
      // The message must be gone before the next row, which could otherwise find this one and pass
      // or fail by it.
      await expect(message).toHaveCount(0);
    });
  }
  await test.step('labels for which the device has no room', async () => {
    await fillLabelStore(page);
    // The labels travel with the next reply, after the device's store has been filled, so there is
    // no room left when they arrive.
    office.printOnNextReply([{ data: '^XA^XZ', ip: '10.0.0.9' }]);
    await page.locator('app-menu').getByRole('button', { name: 'demo' }).click();
    await page.locator('ion-footer').getByRole('button', { name: 'Iniciar sesión' }).click();
    const lost = page.getByRole('alertdialog');
    await expect(lost).toContainText('sus etiquetas no caben en el dispositivo y no se imprimirán');
    await lost.getByRole('button').click(); // nobody passes it over
    await expect(page).toHaveURL(/menu/);
  });
});

test('a tap lands where it was meant, though what lies below a message moves', async ({ app, page }) => {
  await app.open();
  const message = told(page, 'Ya puede cerrar esta ventana');
  const tile = page.getByRole('button', { name: 'Pausar producción' });
  // Clicks at a point measured beforehand. A click on the locator would wait for the element to
  // stand still and aim for it, which would hide any movement.
  const tapAt = async (place: Locator, y: (height: number) => number, options: object) => {
    const box = (await place.boundingBox())!;
    await page.mouse.click(box.x + box.width / 2, box.y + y(box.height), options);
  };
  const leave = async () => {
    await page.getByRole('button', { name: 'Salir' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Sí' }).click();
    await expect(message).toBeVisible();
    await page.waitForTimeout(1000);
  };
  await leave();
  // The first click closes the message, and the second falls on whatever has moved to that spot.
  // It must not open anything, so the menu stays.
  await tapAt(message.getByRole('button'), (height) => height / 2, { clickCount: 2, delay: 40 });
  await expect(message).toHaveCount(0);
  await expect(page).toHaveURL(/menu/);

  await leave();
  // Only four pixels above the lower edge: if the tile moved up by more than that while the button
  // is held, the release would miss it and no click would follow.
  await tapAt(tile, (height) => height - 4, { delay: 100 });
  await expect(page).toHaveURL(/pauseProduction/);
});

test('a sign says for how long there is no connection; the message says it once a try', async ({
  app,
  page,
  office,
}) => {
  await app.open();
  await open(page); // so that its code is there
  await page.getByRole('button', { name: 'Volver' }).click();
  await office.stop();
  await open(page);
  const sign = page.getByRole('img', { name: 'Sin conexión' }).filter({ visible: true });
  const message = told(page, 'No puede establecerse conexión');
  await expect(sign).toBeVisible();
  await app.checkAccessibility();
  // Dismissing the message leaves the cause in place, so the next try must bring it back.
  await message.getByRole('button', { name: 'Quitar mensaje' }).click();
  await expect(message).toBeHidden();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(message).toBeVisible();
  await office.start();
  // No tap comes before this: the sign must go by itself once the server is back.
  await expect(sign).toBeHidden();
});
