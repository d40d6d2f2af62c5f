/*
 * Measures two things in a task with many records: how long it takes to open, and how long a typed
 * value takes to be painted. Typing is timed twice, right after opening and again once scrolling
 * has brought in all the records, to show what a full list costs. The texts of those records then
 * fill a bare list on the same page, which is opened and typed into in the same way. The names
 * have to be read before that list replaces the app.
 */
import type { Browser, Page } from '@playwright/test';

import { addLongAuditTask } from '../backoffice/additions/many-audit-tasks.ts';
import { startBackOffice } from '../backoffice/server.ts';
import { median } from './median.ts';
import { SLOWED, timeToType } from './typing.ts';

const RECORDS = 200;
/**
 * Typed and deleted again with a decimal comma; 8 rounds of these 6 texts make 48 key presses.
 */
const VALUES = ['3', '3,', '3,5', '3,', '3', ''];
const ROUNDS = 8;
const OPENINGS = 5;

/** A long audit task that is opened, and a value typed into it, against the plainest fields of the same texts. */
export async function compareTaskForm(browser: Browser): Promise<string> {
  const office = await startBackOffice({ port: 0, appFolder: 'dist/app/browser' });
  const { nombre } = addLongAuditTask(office.data, RECORDS, { formato: '5' });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
  await page.goto(`${office.url}/demo`);
  await page.waitForURL('**/menu*');
  await page.evaluate(() => {
    history.pushState(null, '', '/tasks-today/1/1');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  const task = page.getByRole('button', { name: new RegExp(`^${nombre}`) });
  await task.waitFor();
  const openings: number[] = [];
  for (let opening = 0; opening < OPENINGS; opening++) {
    // The first opening has nothing to close. Later ones close the task and wait until it is gone,
    // as a field left over from before would end the timing at once.
    if (opening) await page.locator('app-edit-task').getByRole('button', { name: 'Cerrar' }).click();
    await page.locator('app-edit-task').waitFor({ state: 'detached' });
    openings.push(await timeToOpen(page, '[appTaskCard]', nombre, 'app-registro input'));
  }
  const records = page.locator('app-registro');
  const atFirst = await timeToMeasure(page);
  // Records are added as the last one comes into view, so it scrolls to the end again and again
  // until all 200 are there.
  while ((await records.count()) < RECORDS) await records.last().scrollIntoViewIfNeeded();
  const atEnd = await timeToMeasure(page);
  const names = await records.allInnerTexts();

  await page.setContent(`<button>${nombre}</button><output></output><ul></ul>`);
  await page.evaluate((names) => {
    const [output, list] = [document.querySelector('output')!, document.querySelector('ul')!];
    const fields = () => [...document.querySelectorAll('input')];
    // Empty fields are left out, and parseFloat stops at the comma: "3,5" is read as 3 and
    // counted.
    const count = () =>
      (output.value = String(fields().filter(({ value }) => value && parseFloat(value) <= 4).length));
    document.querySelector('button')!.addEventListener('click', () => {
      list.innerHTML = names.map((name) => `<li>${name} <input inputmode="decimal"></li>`).join('');
      // Each opening builds new inputs, so each needs its listener again.
      for (const field of fields()) field.addEventListener('input', count);
    });
  }, names);
  const plainOpenings: number[] = [];
  for (let opening = 0; opening < OPENINGS; opening++) {
    // The list is emptied first, because the timing ends as soon as an input is found in it.
    await page.evaluate(() => (document.querySelector('ul')!.innerHTML = ''));
    plainOpenings.push(await timeToOpen(page, 'button', nombre, 'li input'));
  }
  // The list from the last opening is still there, so this types among as many fields as there
  // were records.
  const plain = await timeToMeasure(page);
  await page.close();
  await office.close();

  const compared = (time: number, against: number) =>
    `${(time / against).toFixed(2)}   (${time.toFixed(0)} ms to ${against.toFixed(0)} ms)`;
  return `An audit task of ${RECORDS} records, on a phone slowed ${SLOWED} times, against the plainest fields, medians of
${OPENINGS} openings and ${ROUNDS * VALUES.length} key presses:
  time until opened  ${compared(median(openings), median(plainOpenings))}
  a value typed      ${compared(atFirst, plain)}
  the same after all of them have been scrolled through
                     ${compared(atEnd, plain)}`;
}

/** From the tap until the first field is painted. */
async function timeToOpen(page: Page, button: string, name: string, field: string): Promise<number> {
  const device = await page.context().newCDPSession(page);
  await device.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  const time = await page.evaluate(
    async ({ button, name, field }) => {
      const start = performance.now();
      // Several elements may match the selector, so the text decides which one is tapped. The
      // clock already runs, so the work of the click itself counts.
      [...document.querySelectorAll<HTMLElement>(button)]
        .find(({ innerText }) => innerText.includes(name))!
        .click();
      while (!document.querySelector(field)) await new Promise((resolve) => setTimeout(resolve));
      // A frame callback runs before its frame is painted; the timeout set inside it comes after.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
      return performance.now() - start;
    },
    { button, name, field },
  );
  // Back to full speed, so that closing and scrolling between the measurements aren't slowed.
  await device.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  return time;
}

/** In the last field of the page. */
const timeToMeasure = async (page: Page) =>
  median((await timeToType(page, 'input[inputmode=decimal]', VALUES, ROUNDS)).flat());
