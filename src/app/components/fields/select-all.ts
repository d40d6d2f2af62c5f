import { Directive, ElementRef, inject } from '@angular/core';

/**
 * A tap selects the whole text of a field, so that what is typed next takes its place. Where it is selected already, the
 * browser would take the selection away as the finger leaves.
 */
@Directive({
  selector: 'input[appSelectAll]',
  host: { '(click)': 'field.select()', '(mouseup)': '$event.preventDefault()' },
})
export class SelectAll {
  protected readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
}
