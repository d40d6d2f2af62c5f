/*
 * Tests the scale page against a fake serial port that lives in the browser page in place of
 * `navigator.serial`. A test steers it through `page.evaluate`, by setting the answer, the
 * permission or the busy state or by unplugging it, and then reads the page's status line. The
 * fake is built anew whenever a page loads, so what a test sets on it holds only until the next
 * load.
 */
import { fakeSerial } from '../../src/app/testing/fake-serial.ts';
import { expect, test } from '../app.ts';

/**
 * For the compiler alone: the object exists in the page, so it can be used only inside
 * `page.evaluate`.
 */
declare const serial: ReturnType<typeof fakeSerial>;

test.beforeEach(async ({ page }) => {
  // The function travels as source text, so it can use nothing from outside its own body. The
  // getter looks up `window.serial` at each access, so replacing that variable is enough to change
  // what the app finds.
  await page.addInitScript(`window.serial = (${fakeSerial.toString()})();
    Object.defineProperty(navigator, 'serial', { get: () => window.serial });`);
});

test('a person lets the app use the scale once, and reads it from then on', async ({ page, app }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await app.open();
  await page.getByRole('main').getByRole('button', { name: 'Balanza' }).click();
  const reading = page.locator('app-scale').getByRole('status');
  await expect(reading).toHaveText('Conecta con la balanza');
  await expect(page.getByText('"port": "/dev/ttyUSB0"')).toBeInViewport({ ratio: 1 });

  await button('READER').click();
  await expect(page.getByRole('alertdialog')).toContainText('Busca el puerto /dev/ttyUSB0 en la lista');
  await button('OK').click();
  await expect(reading).toHaveText('1.25');
  // The port was chosen by a person once; the later readings in this test go without another
  // question.
  expect(await page.evaluate(() => serial.choices)).toBe(1);
  await app.checkAccessibility();

  await button('LOCK').click();
  await expect(button('READER')).toBeDisabled();
  await expect(button('CLOSE')).toBeDisabled();
  await app.checkAccessibility();

  // The port stays open and the controls locked while the page is away.
  await button('Volver').click();
  await page.getByRole('main').getByRole('button', { name: 'Balanza' }).click();
  await expect(reading).toHaveText('1.25');
  // A second press on LOCK releases the controls, which the reading below needs.
  await button('LOCK').click();
  // One reading in two pieces: only together do they make '+0.000' with its line end. Zero is
  // shown as a request for product, not as a weight.
  await page.evaluate(() => (serial.answer = ['+0.0', '00\r\n']));
  await button('READER').click();
  await expect(reading).toHaveText('PONGA PRODUCTO EN BALANZA');

  await button('CLOSE').click();
  await expect(reading).toHaveText('Conecta con la balanza');
  expect(await page.evaluate(() => serial.isOpen())).toBe(false);
  // Closing a port that is closed already gives a message, and the reading afterwards shows that
  // the page still works.
  await button('CLOSE').click();
  await expect(reading).toContainText('No es posible cerrar el puerto');
  await page.evaluate(() => (serial.answer = ['+1.250\r\n']));
  await button('READER').click();
  await expect(reading).toHaveText('1.25');
});

test('a scale that was pulled out shows no old weight, and reads again once it is back', async ({
  page,
  app,
}) => {
  await app.open();
  await app.goTo('/scale');
  const reading = page.locator('app-scale').getByRole('status');
  const read = () => page.getByRole('button', { name: 'READER' }).click();
  // Permission is there from the start, so no question about the port gets in the way.
  await page.evaluate(() => (serial.isGranted = true));
  await read();
  await expect(reading).toHaveText('1.25');

  await page.evaluate(() => serial.unplug());
  await read();
  await expect(reading).toContainText('El puerto no es writable');
  // The weight from before must not stay beside the error, where somebody could take it for a
  // current one.
  await expect(reading).not.toContainText('1.25');

  // Sets both: the scale is back and allowed, but its port is still taken, so this reading has to
  // fail as well.
  await page.evaluate(() => (serial.isGranted = serial.isBusy = true));
  await read();
  await expect(reading).toContainText('compruebe que esté conectada la balanza');
  await page.evaluate(() => (serial.isBusy = false));
  await read();
  await expect(reading).toHaveText('1.25');
});

test('the page says why it can read no scale', async ({ page, app, office }) => {
  // Takes effect with the next load, so it has to stand before the app opens.
  await page.addInitScript('window.serial = undefined');
  await app.open();
  await app.goTo('/scale');
  await page.getByRole('button', { name: 'READER' }).click();
  await expect(page.getByText('no está soportada en esta versión del navegador')).toBeVisible();

  office.configureDevice('DEMO', { scale: '1' });
  // The app is opened again after the device was configured, so that it starts with the new scale.
  await app.open();
  await app.goTo('/scale');
  await expect(page.getByText('La balanza Mesa de producción no tiene un puerto definido')).toBeVisible();
});
