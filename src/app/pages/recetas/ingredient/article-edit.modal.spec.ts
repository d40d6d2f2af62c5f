/*
 * Tests the dialog for an ingredient's quantities by rendering it, typing into its fields and
 * pressing the button in its footer. The helper save does all of this and returns the line that
 * the dialog closed with or, if it stayed open, the text of its error message. The cases start
 * from MINCE, which takes 2.50 gross, made up of 2.00 net and 0.50 waste, at a price of 4.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { expect, it, vi } from 'vitest';

import { AppWindow } from '../../../platform/app-window';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { newIngredient, RecipeIngredient } from '../recipe';
import { ArticleEditComponent } from './article-edit.modal';

/**
 * Its cost is not 2.50 × 4 = 10, so a line that was recalculated without need would differ from
 * this one.
 */
const MINCE: RecipeIngredient = {
  ...newIngredient('55', { cxu: '1.000', ultimo_coste: '4.0000' } as RecipeIngredient),
  cant: '2.50',
  cant_neta: '2.00',
  merma: '0.50',
  coste: '9.8765', // at an earlier price
};
/**
 * Shared by all cases; save clears it first, so the calls found in it belong to the latest run.
 */
const dismiss = vi.fn();

type Typed = Partial<Record<'net' | 'waste' | 'note', string>>;

/** Types one after the other, saves, and gives what the dialog closed with or says. */
async function save(article: RecipeIngredient, typed: Typed) {
  Element.prototype.scrollIntoView = vi.fn(); // the test's browser lacks it
  dismiss.mockClear();
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: AppWindow, useValue: { needsKeyboard: false } },
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: Overlays, useValue: {} },
      { provide: SettingsService, useValue: { value: () => undefined } },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const fixture = TestBed.createComponent(ArticleEditComponent);
  // The input is required: reading it before it is set would throw, so this comes before the first
  // render.
  fixture.componentRef.setInput('article', article);
  await fixture.whenStable();
  const dialog = fixture.nativeElement as HTMLElement;
  // Relies on the order of the fields in the template: net, waste, note.
  const [net, waste, note] = dialog.querySelectorAll<HTMLInputElement>('input, textarea');
  // The order matters: a new net quantity sets the waste back to 0, so the cases with both name
  // net first.
  for (const [name, text] of Object.entries(typed)) {
    const field = { net, waste, note }[name]!;
    field.value = text;
    // Setting the value from code fires no event, so the field has to be told.
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }
  dialog.querySelector<HTMLElement>('ion-footer ion-button')!.click();
  await fixture.whenStable();
  return (dismiss.mock.calls[0]?.[0] as unknown) ?? dialog.querySelector('.invalid')?.textContent.trim();
}

it('gives the very line that it got when nothing was changed, or typed back to what it was', async () => {
  expect(await save(MINCE, {})).toBe(MINCE);
  // The testing module can't be configured again once a component was created from it, and this
  // case saves twice.
  TestBed.resetTestingModule();
  // This line already has the cost that fits its price, 2.50 × 4, so typing the same net quantity
  // leaves nothing different.
  const atThisPrice = { ...MINCE, coste: '10.00' };
  expect(await save(atThisPrice, { net: '2' })).toBe(atThisPrice);
});

// With waste 1 the gross quantity is 2 + 1 = 3 and the cost 3 × 4 = 12. With net 3 the old waste
// of 0.50 is dropped, which gives 3 and 12 as well.
it.each<[string, Typed, Partial<RecipeIngredient>]>([
  ['waste is added', { waste: '1' }, { merma: 1, cant: 3, coste: '12' }],
  ['a new quantity has no waste yet', { net: '3' }, { cant_neta: 3, merma: 0, cant: 3, coste: '12' }],
  ['both', { net: '0,1', waste: '0,2' }, { cant_neta: 0.1, merma: 0.2, cant: 0.3, coste: '1.2' }],
  ['waste is emptied', { waste: '' }, { merma: 0, cant: 2, coste: '8' }],
  ['a note alone', { note: 'Fría' }, { extra_info: 'Fría' }],
  ['too much waste', { waste: '2000000' }, { merma: 1_000_000, cant: 1_000_002, coste: '4000008' }],
])('closes with the changed line: %s', async (_, typed, changed) => {
  // Exact equality also covers rounding, as 0.1 + 0.2 in plain floating point is not 0.3, and the
  // limit: a typed waste of 2000000 ends as 1000000.
  expect(await save(MINCE, typed)).toEqual({ ...MINCE, ...changed });
});

/** As the back office wrote it once. */
const GROSS_ALONE: RecipeIngredient = { ...MINCE, cant_neta: '0.00', merma: '0.00' };

it('takes a note for a line that holds its gross quantity alone', async () => {
  // The net quantity is 0 here, but gross less waste is 2.50 and so above zero, which lets the
  // line be saved.
  expect(await save(GROSS_ALONE, { note: 'Fría' })).toEqual({ ...GROSS_ALONE, extra_info: 'Fría' });
});

// Waste alone is refused because the gross quantity becomes 0 + 1 = 1, and 1 - 1 leaves nothing
// that is used.
it.each<[string, RecipeIngredient, Typed, string]>([
  ['no quantity', MINCE, { net: '' }, 'E:INGREDIENT_CANT'],
  ['nothing of it', MINCE, { net: '0' }, 'E:INGREDIENT_CANT'],
  ['nothing but waste', GROSS_ALONE, { waste: '1' }, 'E:INGREDIENT_CANT'],
  ['waste below zero', { ...MINCE, merma: -1 }, {}, 'SOME_INVALID_VALUES'],
  ['more than there can be', { ...MINCE, cant_neta: 1_000_001 }, {}, 'SOME_INVALID_VALUES'],
])('stays open with %s', async (_, article, typed, problem) => {
  expect(await save(article, typed)).toBe(problem);
  // Needed beside the message, which save would also return if the dialog had been closed without
  // a value.
  expect(dismiss).not.toHaveBeenCalled();
});
