/*
 * Takes a weighed production from its start to its end while the answer to each kind of change is
 * cut off once, and repeats that for four fates of the answer. Cook.meet lays the cuts, and
 * Cook.until then works in rounds: start the app again if it died, look whether the outcome is
 * there, otherwise take one step. The office's records say which pieces count, while the labels
 * waiting for a printer are counted in the browser's IndexedDB. At the end both must agree, with
 * nothing doubled and nothing lost.
 */
import type { Page, Route } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { type App, expect, test } from '../app.ts';
import {
  freeScales,
  MEATBALLS,
  openProductions,
  productionsOf,
  scanLabel,
  startButton,
} from './production.ts';

const P = '**/api/ElementoGestion/Produccion';
/** What changes something on the server on the way of a weighed production. */
const CHANGES = [
  `${P}/1/1/1/${MEATBALLS}?*`, // its start
  `${P}/Detalle/1/1/**`, // a piece
  `${P}/pausa/**`, // the end of the weighing
  `${P}/MateriaPrima/**`, // what it takes
  `${P}/finalizar/**`, // its end
];
const EMPLOYEE = 'Carmen Ruiz Ortega';
const PIECES = [1.2, 1.3];

/** Lets the server do the work; then the answer meets its fate. False when the app dies with it. */
const FATES: Record<string, (route: Route) => Promise<boolean>> = {
  'the answer is lost': async (route) => {
    // The request really reaches the server here, so the change is made before the connection
    // breaks. An app that simply repeats it would make it twice.
    await route.fetch();
    await route.abort('connectionreset');
    return true;
  },
  'the server breaks after the work': async (route) => {
    await route.fetch();
    // The app is told of a failure although the change stands.
    await route.fulfill({ status: 500, json: { error: 'Error interno' } });
    return true;
  },
  'the app dies before the answer': async (route) => {
    // The route stays unanswered; the false makes the caller take the page away.
    await route.fetch();
    return false;
  },
  'the app dies with the answer': async (route) => {
    // The answer is handed over just before the page goes, so the app may or may not have begun to
    // act on it.
    await route.fulfill({ response: await route.fetch() });
    return false;
  },
};

/** Somebody who reads what the screen says, and does it. */
class Cook {
  private readonly app: App;
  private readonly page: Page;
  private readonly office: BackOffice;
  private isDead = false;

  constructor(app: App, page: Page, office: BackOffice) {
    this.app = app;
    this.page = page;
    this.office = office;
  }

  /** Each kind of change is cut once. */
  async meet(fate: (route: Route) => Promise<boolean>): Promise<void> {
    for (const address of CHANGES) {
      // A fate that returns false ends in a blank page. The flag goes up only after that, so
      // until() does not restart an app that is still being left.
      const cut = async (route: Route) => {
        if (await fate(route)) return;
        await this.page.goto('about:blank').catch(() => undefined); // it may just start again
        this.isDead = true;
      };
      // Once only: the repeated request must get through, or the production could never go on.
      await this.page.route(address, cut, { times: 1 });
    }
  }

  /** Goes on until the outcome is there: what was cut off is taken up where the screen leads. */
  async until(isDone: () => Promise<boolean>, act: () => Promise<void>): Promise<void> {
    await expect(async () => {
      // Comes first, because both the outcome and the next step may need a living page.
      if (this.isDead) await this.startAgain();
      if (await isDone()) return;
      await act();
      // The throw makes toPass begin another round. A step therefore proves nothing by itself:
      // only isDone ends the loop, and a click that fails merely costs a round.
      throw new Error('Something is still to be done');
    }).toPass({ intervals: [200], timeout: 40_000 });
  }

  async startAgain(): Promise<void> {
    await expect(() => this.app.restart()).toPass(); // it may just be dying
    // Lowered before the waiting below, so that a cut during the start can raise it again and the
    // next round restarts once more.
    this.isDead = false;
    await this.page.waitForURL('**/menu*');
    await this.page.waitForTimeout(1000);
  }

  /** What has to be read is read. A label is wanted when the box has none. */
  async read(): Promise<boolean> {
    const told = this.page.getByRole('alertdialog');
    // False leaves the round to the caller's own step; true means that it was spent on a dialog.
    if (!(await told.isVisible())) return false;
    // With one counted piece and no label on the device the label is printed; with one of each the
    // box already has it. The wrong button would leave a piece with no label or with two.
    const isMissing = (await this.labels()) < this.pieces().length;
    const label = told.getByRole('button', { name: isMissing ? 'Imprimir la etiqueta' : 'Ya la tiene' });
    const ok = told.getByRole('button', { name: /^(OK|Sí|Cerrar|Pausar producción)$/ });
    await ((await label.isVisible()) ? label : ok).click({ timeout: 2000 });
    return true;
  }

  /** The weights that count. */
  pieces = () =>
    this.productions().flatMap(({ detalles }) =>
      detalles.filter(({ anulada }) => anulada !== 'S').map(({ peso }) => Number(peso)),
    );

  /**
   * Without 1201, which is no work of this test, the first entry is the production started here.
   * Before the start the list is empty.
   */
  productions = () => productionsOf(this.office, MEATBALLS).filter(({ num_prod }) => num_prod !== '1201');

  /** Those that wait on the device for a printer. */
  labels = () =>
    this.page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          const opening = indexedDB.open('tov_zantivo_zebra');
          opening.onsuccess = () => {
            const names = [...opening.result.objectStoreNames];
            // Opening a database that does not exist yet creates it without stores, and a
            // transaction over no stores would throw.
            if (!names.length) return resolve(0);
            const counting = opening.result.transaction(names).objectStore(names[0]!).count();
            counting.onsuccess = () => {
              opening.result.close();
              resolve(counting.result);
            };
          };
        }),
    );
}

for (const [name, fate] of Object.entries(FATES)) {
  test(`a weighed production ends once, with its labels, when ${name} of every change`, async ({
    app,
    office,
    page,
  }) => {
    // Triples the time limit, as each cut can cost several rounds and a restart.
    test.slow();
    const pan = office.scale('1');
    pan.empty();
    freeScales(office);
    const cook = new Cook(app, page, office);
    const isWeighing = () => page.locator('app-leer-peso-balanza').isVisible();
    const tap = (button: string | RegExp) =>
      page.getByRole('button', { name: button }).filter({ visible: true }).first().click({ timeout: 2000 });
    const isMenu = () => page.url().includes('/menu');
    await app.open();
    // Laid before the start button is tapped, which brings the first change. Routes outlive a
    // reload, so the cuts not yet used still wait after a restart.
    await cook.meet(fate);

    await page.getByRole('main').getByRole('button', { name: 'Producción', exact: true }).click();
    for (const choice of [EMPLOYEE, 'Carnes', 'Albóndigas en salsa', 'Mesa de producción']) {
      await page.getByRole('button', { name: choice }).click();
    }
    await expect(page.getByText('Receta: 1,650')).toBeVisible();
    await scanLabel(page, '55', 'TR-5510', 20);
    await scanLabel(page, '28', office.data.lots.find(({ articulo }) => articulo === '28')!.lote, 9);
    await scanLabel(page, '73', 'H-2291', 1.2);
    await startButton(page).click();

    /** Back to the scale, wherever that was left. */
    const weighOn = async () => {
      if (await cook.read()) return;
      // Away from the menu and without a dialog the app is still on its way, so the round passes
      // without a tap.
      if (!isMenu()) return;
      await openProductions(page, 'Reanudar producción', EMPLOYEE);
      await page.getByRole('button').filter({ hasText: cook.productions()[0]!.lote_formateado }).click();
      await page.getByRole('alertdialog').getByRole('button', { name: 'Sí' }).click();
      const scale = page.locator('app-select-balanza').getByRole('button', { name: 'Mesa de producción' });
      await scale.click({ timeout: 1500 }).catch(() => undefined); // it still holds its own
    };
    await cook.until(isWeighing, weighOn);
    for (const [index, kilos] of PIECES.entries()) {
      pan.put(kilos);
      // For the second piece, index 1, both counts must have reached 2.
      const isCounted = async () => cook.pieces().length > index && (await cook.labels()) > index;
      await cook.until(
        async () => (await isCounted()) && (await isWeighing()),
        async () => {
          if (!(await isWeighing())) return weighOn();
          if (await cook.read()) return;
          // A piece in the hand that has no label.
          if (
            await page
              .getByText(/vuelva a pesarlo|Retire el producto/)
              .first()
              .isVisible()
          ) {
            // The same piece is lifted and put back, with pauses for the app to notice each
            // change.
            pan.empty();
            await page.waitForTimeout(300);
            pan.put(kilos);
            await page.waitForTimeout(700);
          }
        },
      );
      pan.empty();
      await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    }

    await cook.until(
      () => Promise.resolve(cook.productions()[0]?.finalizada === 'S' && isMenu()),
      async () => {
        if (await cook.read()) return;
        if (await isWeighing()) return tap('Finalizar producción');
        if (page.url().includes('validate-production')) return tap('Finalizar producción');
        await app.goTo('/menu');
        // The end may have reached the office in the meantime, and then there is nothing left to
        // choose.
        if (cook.productions()[0]?.finalizada === 'S') return;
        await openProductions(page, 'Finalizar producción', EMPLOYEE);
        await page.getByRole('button').filter({ hasText: cook.productions()[0]!.lote_formateado }).click();
      },
    );

    await cook.startAgain(); // nothing waits any more
    await expect(page.getByRole('alertdialog')).toBeHidden();
    // Exactly one production: a start carried out twice would add an entry. 1.2 + 1.3 gives the
    // 2.500.
    expect(cook.productions()).toMatchObject([{ finalizada: 'S', unidades: '2', peso: '2.500' }]);
    expect(cook.pieces()).toEqual(PIECES);
    expect(await cook.labels()).toBe(2);
    const taken = office.data.lots.find(({ lote }) => lote === 'TR-5510');
    expect(taken?.kgs).toBe('2.400');
  });
}
