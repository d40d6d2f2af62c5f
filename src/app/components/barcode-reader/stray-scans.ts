/** Milliseconds after a character in which only a hand scanner presses another key. */
const SCANNER = 100;

/**
 * On a page without a reader a scan would press what has the focus, which is what was tapped last: with its Enter, or
 * with a blank in the code. Keys at a scanner's pace press nothing there; a person's do.
 */
export function keepScansOffButtons(): void {
  let lastCharacter = -Infinity;
  const hear = (event: KeyboardEvent) => {
    const isScanned = event.timeStamp - lastCharacter < SCANNER;
    lastCharacter = event.key.length === 1 ? event.timeStamp : -Infinity;
    if (isScanned && ['Enter', ' '].includes(event.key) && !isTypedIntoField(event)) event.preventDefault();
  };
  window.addEventListener('keydown', hear, { capture: true });
}

export const isOn = (selector: string, event: KeyboardEvent): boolean => {
  const focused = event.composedPath()[0];
  return focused instanceof Element && focused.matches(selector);
};

export const isTypedIntoField = (event: KeyboardEvent) => isOn(':read-write', event);
