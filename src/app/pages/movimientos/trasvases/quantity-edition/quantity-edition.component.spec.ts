/*
 * Types into the fields of the quantity dialog, then checks the record it was given and the total
 * it shows. The component changes that very object, so the test looks for the result in `article`
 * itself.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';

import { AppWindow } from '../../../../platform/app-window';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { ArticleQuantity, QuantityEditionComponent } from './quantity-edition.component';

describe('QuantityEditionComponent', () => {
  // An emptied field is written as null and counts as 0: no boxes and 4 units make 4. In binary,
  // 0.1 * 3 is slightly more than 0.3, which rounding to three decimals removes.
  it.each([
    ['boxes and units', { unid_caja: 6, cajas: 0, unidades: 0 }, ['2', '3'], { cajas: 2, unidades: 3 }, '15'],
    ['no boxes', { unid_caja: '6', cajas: 9, unidades: 0 }, ['', '4'], { cajas: null, unidades: 4 }, '4'],
    ['loose units', { unid_caja: '1', cajas: 0, unidades: 2 }, ['0.3'], { cajas: 0, unidades: 0.3 }, '0,300'],
    [
      'binary noise',
      { unid_caja: 3, cajas: 0, unidades: 0 },
      ['0.1', '0'],
      { cajas: 0.1, unidades: 0 },
      '0,300',
    ],
  ])('writes %s into the record and counts them', async (_, amounts, typed, written, total) => {
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: AppWindow, useValue: { needsKeyboard: false } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    const article: ArticleQuantity = { cod_art: '7', ...amounts };
    const fixture = TestBed.createComponent(QuantityEditionComponent);
    fixture.componentRef.setInput('article', article);
    await fixture.whenStable();
    const dialog = fixture.nativeElement as HTMLElement;
    // With 1 unit in a box only the units can be typed, hence the single entry for loose units.
    const fields = [...dialog.querySelectorAll<HTMLInputElement>('input:enabled')];
    expect(fields).toHaveLength(typed.length);
    for (const [index, field] of fields.entries()) {
      field.value = typed[index]!;
      // Setting `value` from code fires no event, so the component would not notice it.
      field.dispatchEvent(new Event('input'));
    }
    await fixture.whenStable();
    expect(article).toMatchObject(written);
    expect(dialog.querySelector('output')?.textContent).toBe(total);
  });
});
