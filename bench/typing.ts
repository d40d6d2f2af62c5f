import type { Page } from '@playwright/test';

/** The slowest phone that people bring along. */
export const SLOWED = 6;

/**
 * From each change in the page's last field of a kind until everything that it changes has been painted, for all that
 * is typed, round after round.
 */
export async function timeToType(
  page: Page,
  field: string,
  texts: string[],
  rounds: number,
): Promise<number[][]> {
  const device = await page.context().newCDPSession(page);
  await device.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  const times = await page.evaluate(
    async ({ field, texts, rounds }) => {
      const box = [...document.querySelectorAll<HTMLInputElement>(field)].at(-1)!;
      const measured: number[][] = [];
      for (let round = 0; round < rounds; round++) {
        const changes: number[] = [];
        for (const text of texts) {
          await new Promise((resolve) => requestAnimationFrame(resolve));
          const start = performance.now();
          box.value = text;
          box.dispatchEvent(new Event('input', { bubbles: true }));
          await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
          changes.push(performance.now() - start);
        }
        measured.push(changes);
      }
      return measured;
    },
    { field, texts, rounds },
  );
  await device.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  return times;
}
