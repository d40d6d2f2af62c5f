/**
 * Brings the cursor into the quantity of a new row, with what was typed of it while it was on its way. Whoever types
 * elsewhere by then stays there.
 */
export function takeOver(quantity: HTMLInputElement, typed: string): void {
  const elsewhere = document.activeElement;
  const isTypedElsewhere = elsewhere instanceof HTMLElement && elsewhere.matches(':read-write');
  if (isTypedElsewhere && !typed) return;
  quantity.focus({ preventScroll: true });
  if (typed) {
    quantity.value = typed;
    quantity.dispatchEvent(new Event('input', { bubbles: true }));
  } else {
    quantity.select();
  }
  if (isTypedElsewhere) elsewhere.focus({ preventScroll: true });
  else quantity.scrollIntoView({ block: 'center' });
}
