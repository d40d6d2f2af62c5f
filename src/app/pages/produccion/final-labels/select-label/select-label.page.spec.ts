/*
 * Opens the dialog with labels made from a list of default marks, clicks a row where one is given,
 * accepts, and checks what the dialog closes with.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { expect, it, vi } from 'vitest';

import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { SelectLabelPage } from './select-label.page';

// With two labels marked 'S' the first of them counts, so the code is '1'. A click on row 2 wins
// over the default in row 0.
it.each([
  ['the default one', ['', 'S', 'S'], undefined, '1'],
  ['the chosen one', ['S', '', ''], 2, '2'],
  ['none', ['', ''], undefined, undefined],
  ['none of none', [], undefined, undefined],
])('accepting gives %s', async (_, defaults, chosen, codigo) => {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const fixture = TestBed.createComponent(SelectLabelPage);
  const labels = defaults.map((isDefault, at) => ({ codigo: String(at), default: isDefault }));
  fixture.componentRef.setInput('labels', labels);
  await fixture.whenStable();
  const dialog = fixture.nativeElement as HTMLElement;
  const rows = dialog.querySelectorAll<HTMLElement>('[appChoice]');
  if (chosen !== undefined) rows[chosen]!.click();
  dialog.querySelector<HTMLElement>('ion-footer ion-button')!.click();
  // Nothing selected must arrive as null, not as undefined, with an empty list too.
  const etiqueta = labels.find((label) => label.codigo === codigo) ?? null;
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({ etiqueta });
});
