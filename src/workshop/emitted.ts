/*
 * Prints a name and the value bound to it as JSON, in an output that carries the name as its
 * label.
 */
import { JsonPipe } from '@angular/common';
import { Component, input } from '@angular/core';

/** What a piece has told its page last. */
@Component({
  selector: 'app-emitted',
  imports: [JsonPipe],
  template: `{{ name() }}: <output [attr.aria-label]="name()">{{ value() | json }}</output>`,
  styles: `
    :host {
      flex: none;
      overflow: hidden;
      white-space: nowrap;
    }
  `,
})
export class Emitted {
  readonly name = input.required<string>();
  /**
   * While it is undefined the output stays empty, since JSON has no form for that.
   */
  readonly value = input.required<unknown>();
}
