import { isInList, isTypedIntoField } from './key-target';

/** Milliseconds after a character in which only a hand scanner presses another key. */
export const SCANNER = 100;
/** Characters of a quantity at the most. Before a pause more of them are the first half of a code from a slow scanner. */
export const QUANTITY = 6;

/**
 * On a page without a reader a scan would press what has the focus, which is what was tapped last: with its Enter, or
 * with a blank in the code. Keys at a scanner's pace press nothing there; a person's do.
 */
export function keepScansOffButtons(): void {
  let lastCharacter = -Infinity;
  const hear = (event: KeyboardEvent) => {
    if (!event.key) return; // a browser that fills in a field
    const isScanned = event.timeStamp - lastCharacter < SCANNER;
    lastCharacter = event.key.length === 1 ? event.timeStamp : -Infinity;
    if (!isScanned || !['Enter', ' '].includes(event.key) || isTypedIntoField(event)) return;
    event.preventDefault();
    if (!isInList(event)) return;
    event.stopImmediatePropagation();
    const { key } = event;
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  };
  window.addEventListener('keydown', hear, { capture: true });
}

/**
 * A dialog that opens within a scan moves the focus: half of the code would stand in a field, and the other half would
 * be read as one. All of its keys go where its first one went.
 */
export function keepScansTogether(): void {
  let first: Element | undefined;
  let last = -Infinity;
  let isPassedOn = false;
  const hear = (event: KeyboardEvent) => {
    if (isPassedOn || !event.key || MODIFIERS.includes(event.key)) return;
    const { key, timeStamp } = event;
    const focused = event.composedPath()[0] as Element;
    const isGoingOn = timeStamp - last < SCANNER;
    if (!isGoingOn || !first) first = focused;
    last = key.length === 1 ? timeStamp : -Infinity;
    if (first === focused || !(isField(first) || isField(focused))) return;

    event.preventDefault();
    event.stopImmediatePropagation();
    const target = isField(first) ? first : document.body;
    const init = { key, bubbles: true, cancelable: true };
    isPassedOn = true;
    if (target.dispatchEvent(new KeyboardEvent('keydown', init))) {
      target.dispatchEvent(new KeyboardEvent('keypress', init));
    }
    isPassedOn = false;
  };
  window.addEventListener('keydown', hear, { capture: true });
  // Whoever taps a field types there.
  window.addEventListener('pointerdown', () => (last = -Infinity), { capture: true });
}

const MODIFIERS = ['Shift', 'Control', 'Alt', 'AltGraph', 'CapsLock'];
const isField = (element: Element) => element.matches(':read-write');
