/*
 * Walks through one working day of audit tasks in a single session: fridges, cleaning, cooking in
 * two phases, deliveries, and a task whose time has not come. The steps share the page and the
 * office's data, and each leaves the list of tasks open for the next. What the server holds is
 * compared at the end, after the last step.
 */
import { choose, expect, test, told } from '../app.ts';
import { form, mark, readingOf, recordsOf, save, savesOf, task, value } from './tasks.ts';

test('a day of audit tasks, from the tile to what the server knows of it', async ({ app, office, page }) => {
  // Besides checking the message, this waits for the save to end, so the next step doesn't tap
  // into a form that is about to close.
  const isSaved = (name: string) => expect(told(page, `Se ha actualizado la tarea ${name}`)).toBeVisible();
  const remedy = 'Acción correctora a aplicar';

  await app.open();
  await page.getByRole('button', { name: 'Tareas de hoy', exact: true }).click();

  await test.step('a fridge is too warm, and what is done about it is asked at once', async () => {
    await task(page, 'Cámaras y congeladores').click();
    // Typed with a decimal comma; the server is expected to hold 7.5.
    await value(page, 'Cámara de carnes').fill('7,5');
    await value(page, 'Cámara de pescados').fill('1');
    await choose(page, remedy, 'Trasladar el género a otra cámara');
    await value(page, 'Congelador de expedición').fill('-20');
    await value(page, 'Expositor de postres').fill('4');
    await save(page).click();
    await isSaved('Cámaras y congeladores');
    // All four fridges have a value, so none is left to do, and the 7,5 is the one incident.
    await expect(task(page, 'Cámaras y congeladores')).toContainText(/Tareas 0.*Incidencias 1/);
  });

  await test.step('a floor is dirty, and a comment is enough', async () => {
    await task(page, 'Limpieza del obrador').click();
    await mark(page, 'Incorrecto', 'Suelos y desagües').click();
    await form(page).getByRole('button', { name: 'Observaciones', exact: true }).click();
    await page.getByRole('textbox', { name: 'Suelos y desagües' }).fill('Desagüe atascado');
    await page.getByRole('button', { name: 'Aceptar' }).click();
    // With the floor above, these three make up the four checks of the task.
    for (const place of ['Mesas de trabajo', 'Cortadora de fiambre', 'Cubos de residuos']) {
      await mark(page, 'Correcto', place).click();
    }
    await save(page).click();
    await isSaved('Limpieza del obrador');
  });

  await test.step('what is cooked is measured again when it is cold', async () => {
    await task(page, 'Cocción y enfriamiento').click();
    for (const [phase, albóndigas, caldo] of [
      ['Fase 1', '82', '91'],
      ['Fase 2', '6', '8'],
    ] as const) {
      // Both phases have fields of the same names, so the phase has to be on show before typing,
      // or the second round could fill in the first phase again.
      await expect(form(page)).toContainText(phase);
      await page.waitForTimeout(400); // sooner it would be the second tap of wet hands
      await value(page, 'Albóndigas en salsa').fill(albóndigas);
      await value(page, 'Caldo de ave').fill(caldo);
      await save(page).click();
    }
    await isSaved('Cocción y enfriamiento');
  });

  await test.step('each delivery has a reading of its own', async () => {
    for (const [supplier, temperature] of [
      ['Huerta Sol', '4'],
      ['Pescados del Norte', '1'],
    ] as const) {
      // Two tasks bear this name, and the supplier tells them apart.
      await task(page, 'Recepción de mercancía').filter({ hasText: supplier }).click();
      await value(page, 'Temperatura del género').fill(temperature);
      await mark(page, 'Correcto', 'Envases enteros y limpios').click();
      await save(page).click();
      await isSaved('Recepción de mercancía');
    }
  });

  await test.step('the fridges of the evening have to wait', async () => {
    await task(page, 'Cámaras al cierre').click();
    await expect(told(page, 'No se puede cumplimentar este capítulo')).toBeVisible();
    await expect(form(page)).toHaveCount(0);
  });

  // Each text is valor, correcto and cumplimentado: "7.5,N,S" is a value that is wrong and yet
  // complete, since a remedy was chosen.
  expect(recordsOf(office, '101')).toEqual(['7.5,N,S', '1,S,S', '-20,S,S', '4,S,S']);
  expect(readingOf(office, '101').lectura[0]).toMatchObject({ accion_correctora: '2' });
  // A check has a mark but no value, so its first part stays empty.
  expect(recordsOf(office, '201')).toEqual([',N,S', ',S,S', ',S,S', ',S,S']);
  expect(readingOf(office, '201').lectura[0]).toMatchObject({ observaciones: 'Desagüe atascado' });
  expect(recordsOf(office, '103')).toEqual(['82,S,S', '91,S,S', '6,S,S', '8,S,S']);
  const deliveries = office.data.auditChapters.filter(({ codigo, isMock }) => codigo === '303' && !isMock);
  // They come in the order of the office's data, not in that of the work: the reading of 1 is
  // first, though 4 was filled in before it.
  expect(deliveries.map(({ lectura }) => lectura.map(({ valor }) => valor))).toEqual([
    [1, ''],
    [4, ''],
  ]);
  // The task that had to wait must not count as begun.
  expect(readingOf(office, '104').fecha_inicio_cumplimentacion).toBe('');
  // One save for the fridges, one for the floor, two for the phases and two for the deliveries
  // make 6.
  expect(savesOf(office)).toHaveLength(6);
});
