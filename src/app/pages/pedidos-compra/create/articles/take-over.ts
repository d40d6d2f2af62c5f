import { KeyboardService } from '../../../../services/screen/keyboard.service';

/** Anywhere but in the quantity of an article that was asked for. */
export function isTypedElsewhere(): boolean {
  const focused = document.activeElement;
  return !!focused?.matches(':read-write') && !focused.closest('[appAskedRows]');
}

/** Lets somebody go on typing in the row of an article that has come, unless the next one is in their hands. */
export function takeOver(quantity: HTMLInputElement, typed: string, keyboard: KeyboardService): void {
  if (document.activeElement?.matches(':read-write')) return;
  quantity.focus({ preventScroll: true });
  if (typed) {
    quantity.value = typed; // "1," is on its way to "1,5"
    keyboard.keyboardData.next({ target: quantity, numeric: true, clear: false });
  } else {
    quantity.select();
  }
  quantity.scrollIntoView({ block: 'center' });
}
