import { KeyboardService } from '../../../../services/keyboard.service';

/**
 * Brings what was typed of an article into its new row, and the cursor too, unless somebody types elsewhere by then.
 * Without a `keyboard` something lies over the row, and the cursor stays there.
 */
export function takeOver(quantity: HTMLInputElement, typed: string, keyboard?: KeyboardService): void {
  if (typed) {
    quantity.value = typed;
    quantity.dispatchEvent(new Event('input', { bubbles: true }));
  }
  if (!keyboard || document.activeElement?.matches(':read-write')) return;
  quantity.focus({ preventScroll: true });
  if (typed) keyboard.keyboardData.next({ target: quantity, numeric: true, clear: false });
  else quantity.select();
  quantity.scrollIntoView({ block: 'center' });
}
