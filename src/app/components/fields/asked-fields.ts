import { ElementRef, inject } from '@angular/core';

/** The fields of a dialog that are typed into each time, which lie in `.asked`: Enter leads through them. */
export class AskedFields {
  private readonly dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  begin(): void {
    this.show(this.all()[0]);
  }

  /** To what is asked next; what is set already is passed over. After the last one, and from any other field, `end`. */
  goOn(event: Event, end: () => unknown): void {
    const { target } = event;
    if (!(target instanceof HTMLInputElement)) return;
    event.preventDefault(); // its keypress would go to what has the focus by then: a button, or the barcode reader
    const fields = this.all();
    const next = fields.includes(target) && fields[fields.indexOf(target) + 1];
    if (next) this.show(next);
    else end();
  }

  /** What is typed next takes the place of what stands there; a date has its calendar. */
  show(field?: HTMLElement | null): void {
    field?.focus();
    if (field instanceof HTMLInputElement) field.select();
    else field?.click();
  }

  private all(): HTMLElement[] {
    const typed = '.asked input:not([type="checkbox"])';
    return [...this.dialog.querySelectorAll<HTMLElement>(`${typed}, .asked app-date-field button`)];
  }
}
