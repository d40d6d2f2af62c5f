/** The keys that write something else than their name. */
const WRITTEN: Record<string, string> = { '{space}': ' ', '{tab}': '\t', '{enter}': '\n' };

/** Enter goes from this field to the next one. */
export const leadsOn = (field: HTMLElement): boolean => field.enterKeyHint === 'next';

/** Writes into a field what is pressed on the screen, for as long as the field has the focus. */
export class FieldWriter {
  private readonly end = new AbortController();

  constructor(
    private readonly target: HTMLElement,
    /** The next key replaces the whole text, unless the person goes on working in the field first. */
    private replacesText: boolean,
  ) {
    const goOn = () => (this.replacesText = false);
    target.addEventListener('mousedown', goOn, this.end);
    target.addEventListener('input', goOn, this.end);
  }

  press(key: string): void {
    const field = document.activeElement as HTMLInputElement;
    if (field !== this.target || !field.matches(':read-write')) return;
    if (key === '{enter}' && !field.matches('textarea')) {
      const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
      if (leadsOn(field)) field.dispatchEvent(enter);
      return;
    }
    if (key === '{bksp}') this.edit(field, 'delete');
    else if (/^\p{M}$/u.test(key)) this.addAccent(field, key);
    else this.edit(field, 'insertText', WRITTEN[key] ?? key);
  }

  destroy(): void {
    this.end.abort();
  }

  /** Joins it with the letter before the caret: to a password or a search "é" is one letter, not two. */
  private addAccent(field: HTMLInputElement, accent: string): void {
    const { selectionStart, selectionEnd: caret, value } = field;
    const isAfterLetter = !this.replacesText && selectionStart === caret;
    const joined = (value.charAt((caret ?? 0) - 1) + accent).normalize();
    if (isAfterLetter && caret && joined.length === 1) {
      field.setSelectionRange(caret - 1, caret);
      accent = joined;
    }
    this.edit(field, 'insertText', accent);
  }

  /**
   * Edits as a person's keys do: at the caret, within the field's limits, telling the page, ready to be undone.
   * Only this old command does all of it.
   */
  private edit(field: HTMLInputElement, command: 'insertText' | 'delete', text?: string): void {
    if (this.replacesText) field.select();
    document.execCommand(command, false, text);
  }
}
