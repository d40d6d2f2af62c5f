/*
 * Follows one lot of sirloin through a working day: it is received, cut, weighed, counted and
 * picked for a customer, and the cold rooms are measured. The steps build on each other and can't
 * change places, because the labels that one step prints are the codes that a later one scans.
 * Weights come from `pan`, labels end up in `printer`, and the office's data shows at the end
 * whether the sums agree. Expected totals follow from the few weights that are put in, so changing
 * one of them changes several assertions.
 */
import type { Page } from '@playwright/test';

import { startLabelPrinter } from '../../backoffice/equipment/label-printer.ts';
import { counted } from '../../backoffice/goods/inventory-counts.ts';
import { readLotCode } from '../../backoffice/goods/lot-codes.ts';
import { answer, choose, scan, told } from '../app.ts';
import { expect, test } from '../desktop.ts';

const CENTRE = 'Obrador Central';
const SCALE = 'Balanza de la tablet';
const SIRLOIN = { article: '84', lot: 'LB-2301' };
const ENTRECOTE = '74';
const TRIMMINGS = '75';
/** Each piece is weighed and gets a label; the first three leave the house. */
const PIECES = [1.305, 1.21, 1.185, 1.24];

/** The page or dialog before may still be on its way out, with a button of the same name. */
const tap = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true }).last().click();
/**
 * The name has to match exactly, as Playwright would otherwise accept a tile that merely contains
 * it.
 */
const tile = (page: Page, name: string) =>
  page.locator('app-menu').getByRole('button', { name, exact: true }).click();
/** From the list where the work was chosen to the menu. */
const back = async (page: Page, list: string) => {
  // The button is looked for inside the given list, since a page on its way out may have a
  // "Volver" too.
  await page.locator(list).getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('app-menu')).toBeVisible();
};

test('a day: sirloin comes in, is cut, weighed, counted and sent off, and all of it adds up to the gram', async ({
  office,
  workstation,
}) => {
  // Triples the time limit, as the whole day is a single test.
  test.slow();
  const printer = await startLabelPrinter();
  // Done before the app opens, so that whichever printer is chosen leads to the one whose labels
  // are read here.
  for (const one of office.data.printers) one.ip = printer.host;
  office.data.parameters['tov_zantivo_en_picking_venta_generar_albaran'] = '1';
  const { app, page, pan } = workstation;
  /** What the codes say that have been printed on labels. */
  const codes = () =>
    printer.labels.map(({ bytes }) => /\^FD(010\d{13}[^^]+)/.exec(bytes.toString())?.[1] ?? 'none');
  // Weighs one piece. `count` is the total after it, not an increase. The pan is emptied once the
  // piece has been counted, and the prompt is awaited so that the next piece isn't put on before
  // the scale has been seen empty.
  const weigh = async (kilos: number, count: number) => {
    pan.put(kilos);
    await expect(page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS')).toHaveText(String(count));
    pan.empty();
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  };
  pan.empty();
  await app.open();

  await test.step('two sirloins come, a little heavier than ordered; lamb and chicken don’t', async () => {
    await tile(page, 'Validar pedidos de compra');
    await choose(page, 'Restaurante', CENTRE);
    await tap(page, '1 - demo');
    await tap(page, 'Código: 3055');
    await page.getByRole('listitem').filter({ hasText: 'Lomo bajo' }).getByRole('button').first().click();
    const line = page.locator('app-ware-info-modal');
    await line.getByLabel('Kilos recibidos').fill('12,4');
    await line.getByLabel('Lote proveedor').fill(SIRLOIN.lot);
    await line.getByLabel('Temperatura').fill('2,5');
    await line.getByRole('button', { name: 'OK', exact: true }).click();
    // The first OK doesn't settle the line yet: "Hoy" comes in between, and then the same dialog
    // is confirmed again.
    await tap(page, 'Hoy');
    await line.getByRole('button', { name: 'OK', exact: true }).click();
    for (const name of ['Paletilla', 'Pollo']) {
      await tap(page, `Borrar: ${name}`);
      await answer(page, name, 'Sí');
    }
    await tap(page, 'Validar Pedido');
    await page.getByLabel('Nº de albarán del proveedor').fill('LD-2311');
    await tap(page, 'Siguiente');
    // The 2 are the lamb and the chicken that were deleted above.
    await answer(page, 'cantidad 0 (2)', 'Sí');
    await answer(page, 'Pedido procesado correctamente', 'OK');
    await tap(page, 'Sin incidencias');
    await expect(page.locator('app-providers-orders')).toBeVisible();
    await back(page, 'app-providers-orders');
    // Polled, because a label may reach the printer later than the page goes on. Both sirloins
    // share this one label of 12.4 kg.
    await expect.poll(codes).toHaveLength(1);
  });

  await test.step('one of them is cut into four entrecotes, each with its label', async () => {
    await tile(page, 'Producción');
    // Worker, group, article and scale are asked for one after the other, so the order of the
    // names matters.
    for (const choice of ['Carmen Ruiz Ortega', 'Carnes', 'Entrecot', SCALE]) await tap(page, choice);
    await expect(page.getByText('Receta: 1,800')).toBeVisible();
    // At this point the list holds the sirloin's label alone. Later it would also bring the codes
    // of what has been produced.
    await scan(page, ...codes());
    await tap(page, 'Iniciar producción');
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    // `at` starts at 0 but the page counts from 1: 1.305 kg has to show 1, and 1.24 kg, the last,
    // 4.
    for (const [at, kilos] of PIECES.entries()) await weigh(kilos, at + 1);
    await tap(page, 'Finalizar producción');
    await answer(page, 'definitivamente', 'Sí');

    // The label was that of both.
    await tap(page, 'Modificar MP');
    // The scanned label speaks for 12.4 kg. With 7.9 kg as what was really used, 4.5 kg stay in
    // stock, which the end of the test checks.
    await page.locator('ion-modal input').fill('7,9');
    await tap(page, 'Aceptar');
    await tap(page, /Peso balanza.*Recortes/);
    await tap(page, SCALE);
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    // The trimmings are weighed as a by-product with a count of their own, which is 1 again and
    // not 5.
    await weigh(2.135, 1);
    await tap(page, 'OK');
    await answer(page, 'subproducto', 'Sí');
    await tap(page, 'Finalizar producción');
    await answer(page, 'será finalizada', 'Sí');
    await expect(told(page, 'Producción finalizada')).toBeVisible();
    // One label from the receipt, four for the entrecotes and one for the trimmings.
    await expect.poll(codes).toHaveLength(6);
  });
  // Relies on the order of printing: index 0 is the sirloin, 1 to 4 are the entrecotes and 5 the
  // trimmings. Kept outside the steps because both counting and picking scan these codes.
  const pieces = codes().slice(1, 5);

  await test.step('the pieces are counted by their labels', async () => {
    await tile(page, 'Inventarios');
    await choose(page, 'Restaurante', CENTRE);
    await tap(page, 'Piezas del obrador');
    await expect(page.getByText('Modo online')).toBeVisible();
    await scan(page, ...pieces);
    // 1.305 + 1.21 + 1.185 + 1.24 = 4.94 kg, summed up from what the labels say.
    await expect(page.locator('[appInventoryRow]', { hasText: 'Entrecot' })).toContainText('4,940');
    // Leaving gives up the lock on the inventory; the empty `bloqueos` at the end rely on it.
    await tap(page, 'Volver');
    await expect(told(page, 'Inventario desbloqueado')).toBeVisible();
    await back(page, 'app-inventories');
  });

  await test.step('three of them are picked, with potatoes from the scale; the rest follows tomorrow', async () => {
    await tile(page, 'Picking pedidos de venta');
    await choose(page, 'Restaurante', CENTRE);
    await tap(page, 'Nº Pedido: 6001');
    await expect(page.getByText('0 de 8 líneas')).toBeVisible();
    // The first three weigh 1.305 + 1.21 + 1.185 = 3.7 kg. The fourth, of 1.24 kg, stays in stock.
    await scan(page, ...pieces.slice(0, 3));
    await expect(told(page, /Entrecot.*3 de 3 - 3,700/s)).toBeVisible();
    await tap(page, 'Peso balanza: Patata agria');
    await tap(page, SCALE);
    // `weigh` doesn't fit here, as this screen has another label for its count. The prompt is
    // awaited at the start of each round instead. Together the two loads make 19.95 kg.
    for (const [at, kilos] of [9.85, 10.1].entries()) {
      await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
      pan.put(kilos);
      await expect(page.locator('app-pesaje-autonomo').getByLabel('CANTIDAD')).toHaveText(String(at + 1));
      pan.empty();
    }
    await tap(page, 'Finalizar');
    await answer(page, '¿Acabar de pesar?', 'Sí');
    await tap(page, 'Validar Pedido');
    // Two of the eight lines have been served, so the app asks before it validates the order as it
    // is.
    await answer(page, 'no se ha validado completamente', 'Validar Pedido');
    await answer(page, 'albarán', 'Generar albarán');
    await expect(told(page, 'Pedido validado')).toBeVisible();
    await back(page, 'app-sell-orders');
  });

  await test.step('the cold room that all of it lay in is measured', async () => {
    await tile(page, 'Tareas de hoy');
    await tap(page, /^Cámaras y congeladores/);
    const temperatures = {
      'Cámara de carnes': '2,5',
      'Cámara de pescados': '1',
      'Congelador de expedición': '-20',
      'Expositor de postres': '4',
    };
    for (const [place, degrees] of Object.entries(temperatures)) {
      await page.getByRole('textbox', { name: `Valor: ${place}` }).fill(degrees);
    }
    await page.locator('app-edit-task ion-footer').getByRole('button', { name: 'Guardar' }).click();
    await expect(told(page, 'Se ha actualizado la tarea')).toBeVisible();
  });

  const { data } = office;
  // The newest production of entrecotes is the one made above. Its lot is also that of the
  // trimmings, so one value finds both in stock.
  const { lote } = data.productions.findLast(({ articulo }) => articulo === ENTRECOTE)!;
  // Gives undefined when the lot doesn't exist, which then shows up as a difference in the
  // comparison below. Weights are kept as text with three decimals, hence the strings there.
  const stock = (article: string, lot: string) =>
    data.lots.find(
      ({ restaurante, articulo, lote }) => restaurante === '1' && articulo === article && lote === lot,
    )?.kgs;
  // Compared as one object, so that a failure shows the four stocks side by side. For the
  // potatoes, 90 - 19.95 = 70.05.
  expect({
    sirloin: stock(SIRLOIN.article, SIRLOIN.lot), // 12.4 came, 7.9 were cut
    entrecotes: stock(ENTRECOTE, lote), // 4.94 were weighed, 3.7 have left
    trimmings: stock(TRIMMINGS, lote),
    potatoes: stock('59', 'PA-220'), // of 90
  }).toEqual({ sirloin: '4.500', entrecotes: '1.240', trimmings: '2.135', potatoes: '70.050' });

  expect(data.deliveryNotes.at(-1)).toMatchObject({
    ...{ numped: '3055', numalb_prov: 'LD-2311' },
    lineas: [{ articulo: SIRLOIN.article, lote: SIRLOIN.lot, kgs: '12.400', temperatura: '2.5' }],
  });
  // The weights are read back out of the printed codes, in the order of printing: receipt, pieces,
  // trimmings. A label without a readable code would give undefined and fail here.
  expect(codes().map((code) => readLotCode(code)?.peso)).toEqual([12.4, ...PIECES, 2.135]);
  const inventory = data.inventories.find(({ codigo }) => codigo === '705')!;
  const line = inventory.lineas.find(({ articulo }) => articulo === ENTRECOTE)!;
  // Still four pieces, although three have left since: the count was taken before the picking and
  // isn't changed by it.
  expect(counted(line)).toMatchObject({ unidades: 4, kgs: 4.94 });
  expect(inventory.bloqueos).toEqual([]);
  // `toMatchObject` compares the length of arrays too, so there must be exactly one note with
  // exactly these two lines.
  expect(data.saleDeliveryNotes).toMatchObject([
    {
      numped: '6001',
      lineas: [
        { articulo: ENTRECOTE, peso_vol: '3.700', lotes: [{ lote, unidServidas: '3.000' }] },
        { articulo: '59', peso_vol: '19.950' },
      ],
    },
  ]);
  // The degrees were typed as text with a comma and arrive as numbers, in the order in which they
  // were filled in.
  const task = data.auditChapters.find(({ restaurante, codigo }) => restaurante === '1' && codigo === '101')!;
  expect(task.lectura.map(({ valor, correcto }) => [valor, correcto])).toEqual([
    [2.5, 'S'],
    [1, 'S'],
    [-20, 'S'],
    [4, 'S'],
  ]);
});
