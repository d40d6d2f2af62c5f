/*
 * Types a number of units into the dialog, accepts it and checks what comes of it: a result with
 * the total weight, the message for a refused number, or the toast for a missing lot. The helper
 * `accept` builds the component anew for each case, while the mocks are shared by all cases.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { expect, it, vi } from 'vitest';

import { AppWindow } from '../../../../platform/app-window';
import { HelperService } from '../../../../services/screen/helper.service';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { SetPrintUnitsProducedComponent } from './set-print-units-produced.component';

const dismiss = vi.fn();
const helper = { playBeep: vi.fn(), displayToast: vi.fn() };

/** Accepts what was typed and gives what the dialog says then. */
async function accept(typed: string, peso_medio_unid?: string, lote = '261231'): Promise<string> {
  // The mocks outlive a case: without this, the calls of earlier cases would be counted too and
  // "exactly once" would fail.
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: AppWindow, useValue: { needsKeyboard: false } },
      { provide: HelperService, useValue: helper },
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: SettingsService, useValue: { value: () => undefined } },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const fixture = TestBed.createComponent(SetPrintUnitsProducedComponent);
  fixture.componentRef.setInput('article', { codigo: '81', peso_medio_unid });
  fixture.componentRef.setInput('produccion', { lote });
  await fixture.whenStable();
  const dialog = fixture.nativeElement as HTMLElement;
  const field = dialog.querySelector('input')!;
  field.value = typed;
  // Setting `value` from code fires no event, so the field would not learn of the number without
  // this one.
  field.dispatchEvent(new Event('input'));
  dialog.querySelector<HTMLElement>('ion-footer ion-button:last-child')!.click();
  await fixture.whenStable();
  return dialog.querySelector('.invalid')?.textContent.trim() ?? '';
}

// 3 times 0.1 is 0.30000000000000004 in floating point, so the second case needs the rounding. A
// unit weight that is missing or not a number gives 0 kilos and still lets the dialog close.
it.each([
  ['12', '0.500', 6],
  ['3', '0.1', 0.3],
  ['1', undefined, 0],
  ['2', 'unos 5', 0],
])('%s units of "%s" kilos weigh %d', async (typed, unitWeight, peso) => {
  await accept(typed, unitWeight);
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({ numLabelsPrint: Number(typed), peso });
});

// An empty field counts as 0 units and is refused like '0'.
it.each(['', '0', '1.5'])('"%s" units are refused', async (typed) => {
  expect(await accept(typed)).toBe('E:WHOLE_UNITS');
  expect(dismiss).not.toHaveBeenCalled();
});

it('no unit gets a label without a lot', async () => {
  // The number is a valid one, so only the empty lot can stop it.
  await accept('1', '0.5', '');
  expect(dismiss).not.toHaveBeenCalled();
  expect(helper.playBeep).toHaveBeenCalled();
  expect(helper.displayToast).toHaveBeenCalledWith('E:LOT_NUMBER_MANDATORY');
});
