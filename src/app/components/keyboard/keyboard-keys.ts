/*
 * Draws a simple-keyboard widget for one field and hands its keys, except shift and lock, to a
 * `FieldWriter` that edits the field. An effect builds widget and writer together and takes both
 * down before it builds the next pair, so a new field, layout or `clear` starts afresh. The host
 * stops the default of mousedown, which would move the focus; the writer ignores keys once its
 * field has lost it.
 */
import { afterRenderEffect, Component, ElementRef, input, viewChild, ViewEncapsulation } from '@angular/core';
import Keyboard from 'simple-keyboard/build/index.modern.esm.js';

import { FieldWriter, leadsOn } from './field-writer';
import { KEY_FACES, KEY_NAMES, NUMERIC_LAYOUT, ROW_LAYOUT, TEXT_LAYOUT } from './keyboard-layouts';

/** The keys for one field, which keeps the focus while they are pressed. */
@Component({
  selector: 'app-keyboard-keys',
  template: `<div #keys class="keys"></div>`,
  styleUrl: './keyboard-keys.scss',
  encapsulation: ViewEncapsulation.None, // the widget draws the keys
  host: {
    '(mousedown)': '$event.preventDefault(); $event.stopPropagation()',
    '(pointerdown)': '$event.stopPropagation()',
    '(click)': '$event.stopPropagation()',
  },
})
export class KeyboardKeys {
  readonly target = input.required<HTMLElement>();
  readonly numeric = input.required<boolean>();
  /** Whether the first key replaces the field's text. */
  readonly clear = input.required<boolean>();

  private readonly keys = viewChild.required<ElementRef<HTMLDivElement>>('keys');

  constructor() {
    // Waits for rendering, as the widget needs the drawn div. `numeric` is read in `show`, within
    // this effect, so its change rebuilds the keys too.
    afterRenderEffect((onCleanup) => {
      const target = this.target();
      const writer = new FieldWriter(target, this.clear());
      const kb = this.show((key) => writer.press(key));
      // A label around the field comes into view with it; 'nearest' moves nothing that is already
      // visible.
      (target.closest('label') ?? target).scrollIntoView({ block: 'nearest' });
      onCleanup(() => {
        writer.destroy();
        kb.handleButtonMouseUp(); // or a key that is held repeats for ever
        kb.destroy();
      });
    });
  }

  private show(write: (key: string) => void): Keyboard {
    const names = Object.entries(KEY_NAMES).map(([buttons, value]) => ({
      attribute: 'aria-label',
      value,
      buttons,
    }));
    // Matters only when `numeric` is true; text fields get the same layout either way.
    const digits = leadsOn(this.target()) ? ROW_LAYOUT : NUMERIC_LAYOUT;
    const kb = new Keyboard(this.keys().nativeElement, {
      layout: this.numeric() ? digits : TEXT_LAYOUT,
      theme: this.numeric() ? 'numeric' : 'text',
      display: KEY_FACES,
      useButtonTag: true,
      buttonAttributes: [
        { attribute: 'type', value: 'button' },
        { attribute: 'tabindex', value: '-1' },
        ...names,
      ],
      disableCaretPositioning: true, // the field knows its own text and caret
      enableLayoutCandidates: false,
      onKeyPress: (key: string) => {
        if (key === '{shift}' || key === '{lock}') handleShift(kb);
        else write(key);
      },
    });
    return kb;
  }
}

/**
 * Shift and lock both toggle: the shifted layout stays after a letter until one of them is pressed
 * again.
 */
const handleShift = (kb: Keyboard) =>
  kb.setOptions({ layoutName: kb.options.layoutName === 'shift' ? 'default' : 'shift' });
