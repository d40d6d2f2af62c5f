/*
 * Works the list of past tasks from the menu to an opened chapter, on a phone and on a tablet.
 * Most steps follow one path: open the history, pick both dates, search, then tap a chapter, which
 * fetches its readings separately. The tests check the page, or the requests the back office has
 * noted down. Some change office.data or replace an answer between two taps, so the order of those
 * lines decides what each request finds.
 */
import { written } from '../../backoffice/data/audit-records.ts';
import { day } from '../../backoffice/data/dates.ts';
import { choose, expect, tapTwice, test, told } from '../app.ts';
import {
  calendar,
  chapter,
  dayIn,
  list,
  openCalendar,
  openHistory,
  pickDay,
  pickDays,
  search,
} from './past.ts';
import { takeAlong } from './tasks.ts';

/**
 * The list comes from this path; the readings of one chapter come from historical_task, without
 * the final s.
 */
const FOUND = 'api/plugins/tov_audit/Gestion/Capitulo/historical_tasks';

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('a past day is opened from the menu, and shows what was measured', async ({ app, office, page }) => {
    await openHistory(app, page);
    await pickDays(page, day(-3));
    await search(page).click();
    await expect(search(page)).toBeHidden(); // the list has the room now
    await expect(page.getByRole('button', { name: written(day(-3)) })).toBeVisible();
    await app.checkAccessibility();
    // Changed after the list has come, so 3,7 can show only if opening the chapter asks the server
    // again. The stored value has a point, the page a comma.
    office.data.auditHistory.find(
      ({ codigo, fecha, restaurante }) => codigo === '101' && fecha === day(-3) && restaurante === '1',
    )!.lectura[0]!.valor = '3.7';
    await chapter(page, 'Cámaras y congeladores').click();
    await expect(page.locator('app-show-historic-task')).toContainText(/Cámara De Carnes.*3,7/);
  });

  test('a second tap of wet hands opens none of what has been found', async ({ app, page }) => {
    // Installed before the app opens, so that the app's timers are those that runFor moves.
    await page.clock.install();
    await openHistory(app, page);
    await pickDays(page, day(-1));
    // Measured before the first tap, since a hidden button has no box. The taps go to a place and
    // not to the button, so the second one meets whatever the list has put there.
    const { x, y } = (await search(page).boundingBox())!;
    // count() looks only once, so toPass repeats it. Each try moves the page's clock by just 10
    // ms, which keeps the time that passes for the app short while the chapter appears.
    await tapTwice(page, x + 20, y + 20, () =>
      expect(async () => {
        await page.clock.runFor(10);
        expect(await chapter(page, 'Cámaras y congeladores').count()).toBe(1);
      }).toPass({ intervals: [50] }),
    );
    await expect(search(page)).toBeHidden();
    await expect(page.locator('app-show-historic-task')).toHaveCount(0);
  });

  test('a past day that comes late opens over no other page', async ({ app, page }) => {
    await openHistory(app, page);
    await pickDays(page, day(-1));
    await search(page).click();
    await expect(search(page)).toBeHidden();
    const isBack = Promise.withResolvers<void>();
    // Holds the request until the user has left, so that the answer is late by order and not by
    // chance.
    await page.route('**/historical_task?*', async (route) => {
      await isBack.promise;
      await route.continue();
    });
    await chapter(page, 'Cámaras y congeladores').click();
    await expect(page.getByText('Cargando')).toBeVisible();
    // The wait starts before the request is let go. Started later, it could miss the response and
    // run into its timeout.
    const answer = page.waitForResponse('**/historical_task?*');
    await page.goBack();
    await expect(list(page)).toHaveCount(0);
    isBack.resolve();
    await answer;
    await page.waitForTimeout(300); // nothing happens; that takes its time
    await expect(page.locator('app-show-historic-task')).toHaveCount(0);
  });
});

test.describe('on a tablet', () => {
  test.use({ viewport: { width: 1024, height: 768 } });

  test('what is looked for is a past day, a plan and a chapter of one restaurant', async ({
    app,
    office,
    page,
  }) => {
    await openHistory(app, page);
    await openCalendar(page, 'F. inicial', day(1));
    await expect(dayIn(page, day(1))).toBeDisabled();
    await calendar(page).getByRole('button', { name: 'Hoy' }).click();
    // F. final has not been picked yet, and one date is not enough to search.
    await expect(search(page)).toBeDisabled();
    await pickDay(page, 'F. final', day());
    await pickDay(page, 'F. inicial', day(-7));
    await choose(page, 'Plan de control', 'Limpieza y desinfección');
    await choose(page, 'Capítulo', 'Limpieza a fondo de las cámaras');
    await search(page).click();
    await expect(list(page).locator('[appPastTaskCard]')).toHaveCount(1);

    // Another restaurant empties the list at once, before anything new is searched.
    await choose(page, 'Restaurante', 'Puerto');
    await expect(list(page).locator('[appPastTaskCard]')).toHaveCount(0);
    await search(page).click();
    await expect(chapter(page, 'Cámaras del Puerto')).toBeVisible();
    // Changing the restaurant also drops the plan and the chapter: the first request carries 2 and
    // 207, the second neither.
    const asked = office.requests.filter(({ path }) => path === FOUND).map(({ query }) => query);
    expect(
      asked.map((query) => [query['restaurante'], query['codigo_plan'], query['codigo_capitulo']]),
    ).toEqual([
      ['1', '2', '207'],
      ['2', undefined, undefined],
    ]);
    expect([asked[0]!['start_date'], asked[0]!['end_date']]).toEqual([day(-7), day()]);
  });

  test('says why it lists nothing, and of which chapter there is no reading', async ({
    app,
    office,
    page,
  }) => {
    await openHistory(app, page);
    await expect(list(page)).toContainText('Elija las fechas y busque');
    await pickDays(page, day(-1));
    // office.answer hands back a function that ends the replacement. Until it is called, a retry
    // would meet the same 503.
    const recover = office.answer(FOUND, { error: 'Sin memoria' }, 503);
    await search(page).click();
    await expect(told(page, 'Sin memoria')).toBeVisible();
    recover();
    await page.getByRole('button', { name: 'Reintentar' }).click();
    await expect(chapter(page, 'Cámaras y congeladores')).toBeVisible();

    // Empties the history in place while the old list is still on the page, so a chapter can be
    // tapped that has no readings left.
    office.data.auditHistory.length = 0;
    await chapter(page, 'Cámaras y congeladores').click();
    await expect(told(page, 'No hay lecturas de «Cámaras y congeladores»')).toBeVisible();
    await expect(page.locator('app-show-historic-task')).toHaveCount(0);
    await search(page).click();
    await expect(list(page)).toContainText('No se ha recuperado ningún capítulo');
  });

  test('needs the server, also where the tasks of today are on the device', async ({ app, page }) => {
    await app.open();
    await takeAlong(page);
    await page.route('**/Marbelo/**', (route) => route.abort('connectionfailed'));
    await page.getByRole('button', { name: 'Histórico de tareas' }).click();
    await expect(list(page)).toContainText('el histórico está en el servidor');
    await pickDays(page, day(-1));
    await search(page).click();
    await expect(told(page, 'No puede establecerse conexión')).toBeVisible();
    // The dates stay picked through the failure, so searching again is enough once the connection
    // is back.
    await page.unroute('**/Marbelo/**');
    await search(page).click();
    await expect(chapter(page, 'Cámaras y congeladores')).toBeVisible();
    // Choosing a plan needs a filled select, although the page was opened without a connection.
    await choose(page, 'Plan de control', 'Control de temperaturas');
  });
});
