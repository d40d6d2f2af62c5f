/*
 * Fills in the dialog for the quality number and checks what it closes with, once for each row.
 * The length of `typed` also says how many fields must show: one for Initial, two for Final.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { expect, it, vi } from 'vitest';

import { AppWindow } from '../../../../platform/app-window';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { SetQualityNumberPage } from './set-quality-number.page';

// An empty number is left out, but 0 stays 0: `accept` uses `??` there and `||` only for the
// defective ones.
it.each([
  ['Initial', ['12'], { qualityNumber: 12 }],
  ['Initial', [''], {}],
  ['Final', ['7', '3, 5'], { qualityNumber: 7, defectiveQualityNumbers: '3, 5' }],
  ['Final', ['0', ''], { qualityNumber: 0 }],
])('the %s number with %j typed gives %j', async (initialFinal, typed, numbers) => {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: AppWindow, useValue: { needsKeyboard: false } },
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const fixture = TestBed.createComponent(SetQualityNumberPage);
  fixture.componentRef.setInput('initialFinal', initialFinal);
  await fixture.whenStable();
  const dialog = fixture.nativeElement as HTMLElement;
  const fields = [...dialog.querySelectorAll<HTMLInputElement>('input, textarea')];
  expect(fields).toHaveLength(typed.length);
  fields.forEach((field, index) => {
    field.value = typed[index]!;
    // Setting `value` from code fires no event, so whatever listens for typing would miss it.
    field.dispatchEvent(new Event('input'));
  });
  dialog.querySelector<HTMLElement>('ion-footer ion-button')?.click();
  expect(dismiss).toHaveBeenCalledExactlyOnceWith(numbers);
});
