/**
 * Brings what was typed of an article into its new row, and the cursor too: unless it `mayFocus` nothing there, or
 * somebody types elsewhere by then.
 */
export function takeOver(quantity: HTMLInputElement, typed: string, mayFocus: boolean): void {
  if (typed) {
    quantity.value = typed;
    quantity.dispatchEvent(new Event('input', { bubbles: true }));
  }
  if (!mayFocus || document.activeElement?.matches(':read-write')) return;
  quantity.focus({ preventScroll: true });
  if (!typed) quantity.select();
  quantity.scrollIntoView({ block: 'center' });
}
