import type { Page, Route } from '@playwright/test';

import type { BackOffice } from '../../backoffice/server.ts';
import { answer, App, expect, phonesBack, question, scan, test as base, told } from '../app.ts';
import { freeScales, openProductions, productionOf, scanLabel, startButton } from './production.ts';

const [CARMEN, IKER, JOAN] = ['Carmen Ruiz', 'Iker Otxoa', 'Joan Ferrer'];
const [SAUCE, TUNA, ENTRECOTES] = ['Salsa de tomate', 'Lomo de atún', 'Entrecot'];
const [TABLE, PLATFORM] = ['Mesa de producción', 'Plataforma de recepción'];

const test = base.extend<{ beginning: void; colleague: Page }>({
  /** Nothing is being weighed yet. */
  beginning: [
    async ({ office }, use) => {
      freeScales(office);
      for (const code of ['1', '2']) office.scale(code).empty();
      await use();
    },
    { auto: true },
  ],
  /** A second device of the same restaurant, at its menu. */
  colleague: async ({ browser, office }, use) => {
    const context = await browser.newContext();
    const page = await context.newPage();
    await new App(page, office).open();
    await use(page);
    await context.close();
  },
});

const tap = (page: Page, name: string) => page.getByRole('button', { name }).click();
const card = (page: Page, name: string) =>
  page.locator('app-employee-productions').getByRole('button', { name });
const scaleChoice = (page: Page, name: string) =>
  page.locator('app-select-balanza').getByRole('button', { name });
const counted = (page: Page) => page.getByLabel('CANTIDAD DE ARTÍCULOS PRODUCIDOS');
const weights = (office: BackOffice, number: string) =>
  productionOf(office, number).detalles.map(({ peso }) => peso);

/** Goes on with a paused production, up to the next question. */
async function resume(page: Page, employee: string, production: string): Promise<void> {
  await openProductions(page, 'Reanudar producción', employee);
  await card(page, production).click();
  await answer(page, 'reanudar', 'Sí');
}

async function weigh(page: Page, employee: string, production: string, scale: string): Promise<void> {
  await resume(page, employee, production);
  await scaleChoice(page, scale).click();
}

type Step = (page: Page) => Promise<void>;

const isTold = async (page: Page, fate: string) => {
  await expect(told(page, new RegExp(`La producción de .* con lote .* se ha ${fate}`))).toBeVisible();
  await expect(page.locator('app-menu')).toBeVisible();
  await expect(page.locator('ion-modal, ion-alert').filter({ visible: true })).toHaveCount(0);
};

test('a colleague ends the production that is weighed here', async ({ app, colleague, page }) => {
  await app.open();
  await weigh(page, CARMEN, SAUCE, TABLE);
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  await phonesBack(page);
  await expect(question(page, 'definitivamente')).toBeVisible();

  await openProductions(colleague, 'Finalizar producción', CARMEN);
  await card(colleague, SAUCE).click();
  await answer(colleague, 'Si ya no la pesa nadie', 'Pausar producción');
  await colleague.locator('app-validate-production').getByRole('button', { name: 'Finalizar' }).click();
  await answer(colleague, 'finalizarla', 'Sí');
  await expect(told(colleague, 'Producción finalizada.')).toBeVisible();
  await answer(page, 'definitivamente', 'Sí');
  await isTold(page, 'finalizado');
});

const ENDS: [fate: string, button: string, end: (office: BackOffice, number: string) => void][] = [
  [
    'finalizado',
    'Pausar producción',
    (office, number) =>
      Object.assign(productionOf(office, number), { finalizada: 'S', pausada: 'N', idBalanza: '0' }),
  ],
  [
    'eliminado',
    'Finalizar producción',
    ({ data }, number) => {
      data.productions = data.productions.filter(({ num_prod }) => num_prod !== number);
    },
  ],
];

for (const [fate, button, end] of ENDS) {
  test(`“${button}” tells that it has been ${fate} elsewhere`, async ({ app, office, page }) => {
    await app.open();
    await weigh(page, CARMEN, SAUCE, TABLE);
    await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
    await tap(page, button);
    await expect(question(page, 'definitivamente')).toBeVisible();
    end(office, '1202');
    await answer(page, 'definitivamente', 'Sí');
    await isTold(page, fate);
  });

  const endsIn: [number: string, open: (page: Page) => Promise<void>, steps: Step[]][] = [
    [
      '1204',
      async (page) => {
        await resume(page, IKER, TUNA);
        await answer(page, 'pesar individualmente', 'No');
        await expect(page.getByText('BR730010')).toBeVisible();
      },
      [
        (page) => tap(page, 'PAUSAR LECTURA SELECCION'),
        (page) => tap(page, 'FINALIZAR LECTURA SELECCION'),
        (page) => scan(page, 'BR730000'),
      ],
    ],
    [
      '1214',
      async (page) => {
        await openProductions(page, 'Finalizar producción', JOAN);
        await card(page, ENTRECOTES).click();
        await page.getByRole('button', { name: 'Ver / Editar' }).first().click();
        await page.getByRole('checkbox', { name: '(1)' }).check();
      },
      [
        async (page) => {
          await tap(page, 'Anular tickets (1)');
          await answer(page, 'anular', 'Sí');
        },
        async (page) => {
          await phonesBack(page);
          await expect(page.getByRole('dialog')).toHaveCount(0);
        },
      ],
    ],
  ];
  for (const [number, open, steps] of endsIn) {
    test(`nothing is written to ${number} once it has been ${fate} elsewhere`, async ({
      app,
      office,
      page,
    }) => {
      const production = productionOf(office, number);
      const { materia_prima, detalles } = structuredClone(production);
      const others = office.data.productions.filter((one) => one !== production);
      for (const step of steps) {
        Object.assign(production, { finalizada: 'N', pausada: 'S' });
        office.data.productions = [...others, production];
        await app.open();
        await open(page);
        end(office, number);
        await step(page);
        await isTold(page, fate);
      }
      expect(production).toMatchObject({ materia_prima, detalles });
    });
  }
}

test('a piece that is put on after somebody else has paused is not recorded', async ({
  app,
  colleague,
  office,
  page,
}) => {
  const pan = office.scale('1');
  await app.open();
  await weigh(page, CARMEN, SAUCE, TABLE);
  pan.put(1.5);
  await expect(counted(page)).toHaveText('1');
  pan.empty();
  await openProductions(colleague, 'Pausar producción', CARMEN);
  await card(colleague, SAUCE).click();
  await answer(colleague, 'pausar', 'Sí');
  await expect.poll(() => productionOf(office, '1202').pausada).toBe('S');
  pan.put(2.2);
  await expect(told(page, /Salsa de tomate casera .* se ha pausado mientras tanto/)).toBeVisible();
  await expect(page.locator('app-menu')).toBeVisible();
  expect(weights(office, '1202').slice(6)).toEqual(['1.500']);
});

test('whoever takes a scale reads what is weighed there, and all further pieces are theirs', async ({
  app,
  colleague,
  office,
  page,
}) => {
  const pan = office.scale('1');
  await app.open();
  await weigh(page, CARMEN, SAUCE, TABLE);
  pan.put(1.1);
  await expect(counted(page)).toHaveText('1');
  pan.empty();

  await weigh(colleague, JOAN, ENTRECOTES, TABLE);
  await expect(question(colleague, 'Salsa de tomate casera · Carmen Ruiz')).toContainText(CARMEN);
  await new App(colleague, office).checkAccessibility();
  await answer(colleague, 'se está pesando', 'Otra balanza');
  await expect(scaleChoice(colleague, TABLE)).toContainText('Salsa de tomate casera');
  expect(productionOf(office, '1202').pausada).toBe('N');
  await scaleChoice(colleague, TABLE).click();
  await answer(colleague, 'se está pesando', 'Usar esta balanza');
  await expect(colleague.getByText('Ponga producto en la balanza.')).toBeVisible();
  for (const [index, kilos] of [1.2, 1.3, 1.4].entries()) {
    pan.put(kilos);
    await expect(counted(colleague)).toHaveText(String(index + 1));
    pan.empty();
    await expect(colleague.getByText('Ponga producto en la balanza.')).toBeVisible();
  }
  await isTold(page, 'pausado');
  expect(weights(office, '1202').slice(6)).toEqual(['1.100']);
  expect(weights(office, '1214').slice(4)).toEqual(['1.200', '1.300', '1.400']);
});

const HOLDERS: [what: string, hold: Step, goOn: Step][] = [
  [
    'is asked whether to pause',
    async (page) => {
      await weigh(page, CARMEN, SAUCE, TABLE);
      await tap(page, 'Pausar producción');
      await expect(question(page, 'definitivamente')).toBeVisible();
    },
    (page) => answer(page, 'definitivamente', 'NO, reanudar la lectura de peso'),
  ],
  [
    'reads seals',
    async (page) => {
      await resume(page, IKER, TUNA);
      await answer(page, 'pesar individualmente', 'Sí');
      await scaleChoice(page, TABLE).click();
      await expect(page.getByText('BR730010')).toBeVisible();
    },
    () => Promise.resolve(),
  ],
];

for (const [what, hold, goOn] of HOLDERS) {
  test(`a scale that is taken over gives nothing more to who ${what}`, async ({
    app,
    colleague,
    office,
    page,
  }) => {
    await app.open();
    await hold(page);
    await weigh(colleague, JOAN, ENTRECOTES, TABLE);
    await answer(colleague, 'se está pesando', 'Usar esta balanza');
    await expect(colleague.getByText('Ponga producto en la balanza.')).toBeVisible();
    await goOn(page);
    office.scale('1').put(1.2);
    await expect(counted(colleague)).toHaveText('1');
    await isTold(page, 'pausado');
    expect(weights(office, '1214').slice(4)).toEqual(['1.200']);
  });
}

/** Whoever comes first waits for the second. */
function meeting(): () => Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>();
  let isSecond = false;
  return () => {
    if (isSecond) resolve();
    isSecond = true;
    return promise;
  };
}

test('two who get a free scale at the same moment are asked, and one weighs there', async ({
  app,
  colleague,
  office,
  page,
}) => {
  await app.open();
  await resume(page, CARMEN, SAUCE);
  await resume(colleague, JOAN, ENTRECOTES);
  await expect(scaleChoice(page, TABLE)).toBeVisible();
  await expect(scaleChoice(colleague, TABLE)).toBeVisible();
  // Both find it free, and neither goes on before both hold it.
  const [found, held] = [meeting(), meeting()];
  const hold = async (route: Route) => {
    await found();
    const response = await route.fetch();
    await held();
    await route.fulfill({ response });
  };
  for (const each of [page, colleague]) {
    await each.route('**/continua-produccion-pausada/**', hold, { times: 1 });
    await scaleChoice(each, TABLE).click();
  }
  await expect(question(page, ENTRECOTES)).toBeVisible();
  await answer(colleague, SAUCE, 'Otra balanza');
  await scaleChoice(colleague, PLATFORM).click();
  await expect(colleague.getByText('Ponga producto en la balanza.')).toBeVisible();
  await answer(page, ENTRECOTES, 'Usar esta balanza');
  office.scale('1').put(1.1);
  await expect(counted(page)).toHaveText('1');
  expect(productionOf(office, '1214')).toMatchObject({ pausada: 'N', idBalanza: '2' });
});

test('a production that was left on a scale stays there while people leave that to others', async ({
  app,
  office,
  page,
}) => {
  for (const number of ['1202', '1214']) {
    Object.assign(productionOf(office, number), { pausada: 'N', idBalanza: '1' });
  }
  await app.open();
  await openProductions(page, 'Reanudar producción', CARMEN);
  await card(page, SAUCE).click();
  await answer(page, 'se quedó en la balanza', 'Sí');
  await expect(question(page, ENTRECOTES)).toBeVisible();
  await phonesBack(page);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect(card(page, SAUCE)).toBeVisible();
  expect(office.requests.filter(({ path }) => path.includes('/pausa/'))).toEqual([]);
});

test('a production that is weighed again is not ended before people have seen it anew', async ({
  app,
  colleague,
  office,
  page,
}) => {
  const lastLook = page.locator('app-validate-production');
  const end = async () => {
    // Where the finger has just said yes, the next tap is passed over for a moment.
    await expect(async () => {
      await lastLook.getByRole('button', { name: 'Finalizar' }).click({ timeout: 1000 });
      await expect(question(page, 'finalizarla')).toBeVisible({ timeout: 1000 });
    }).toPass();
    await answer(page, 'finalizarla', 'Sí');
  };
  await app.open();
  await openProductions(page, 'Finalizar producción', CARMEN);
  await card(page, SAUCE).click();
  await expect(lastLook).toContainText('18,000');
  await weigh(colleague, CARMEN, SAUCE, TABLE);
  office.scale('1').put(0.1);
  await expect(counted(colleague)).toHaveText('1');
  await end();
  await answer(page, 'Si ya no la pesa nadie', 'Pausar producción');
  await expect(lastLook).toContainText('18,100');
  expect(productionOf(office, '1202').finalizada).toBe('N');
  await end();
  await expect(told(page, 'Producción finalizada.')).toBeVisible();
});

test('a scale that was taken while the ingredients were gathered gives way to another', async ({
  app,
  colleague,
  office,
  page,
}) => {
  await app.open();
  await page.getByRole('main').getByRole('button', { name: 'Producción', exact: true }).click();
  for (const choice of [CARMEN, 'Carnes', 'Albóndigas en salsa', TABLE]) await tap(page, choice);
  await expect(page.getByText('Receta: 1,650')).toBeVisible();
  await scanLabel(page, '55', 'TR-5510', 2);
  await weigh(colleague, JOAN, ENTRECOTES, TABLE);
  await expect(colleague.getByText('Ponga producto en la balanza.')).toBeVisible();

  await startButton(page).click();
  await answer(page, ENTRECOTES, 'Otra balanza');
  await scaleChoice(page, PLATFORM).click();
  await expect(page.getByText('Ponga producto en la balanza.')).toBeVisible();
  expect(office.data.productions.at(-1)).toMatchObject({ articulo: '21', pausada: 'N', idBalanza: '2' });
  expect(productionOf(office, '1214')).toMatchObject({ pausada: 'N', idBalanza: '1' });
});
