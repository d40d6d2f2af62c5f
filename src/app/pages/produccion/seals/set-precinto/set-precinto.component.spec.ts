/*
 * Checks that `SetPrecintoComponent` follows the last seal read when answers come late or as
 * refusals. The fake `validarBrida` leaves each answer pending until the test gives it, so their
 * order is set by hand.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { expect, it, vi } from 'vitest';

import { CodeScanner } from '../../../../platform/camera/code-scanner';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { FakeDevice } from '../../../../testing/fakes';
import { StockService } from '../../stock.service';
import { SetPrecintoComponent } from './set-precinto.component';

it('takes the seal that was read last, whichever answer comes first', async () => {
  const answers: Record<string, (refusal?: Error) => void> = {};
  const validarBrida = (_: object, seal: string) =>
    new Promise<void>((resolve, reject) => {
      // Called with an error it refuses the seal; called without one it takes it.
      answers[seal] = (refusal) => (refusal ? reject(refusal) : resolve());
    });
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: HelperService, useValue: {} },
      { provide: StockService, useValue: { validarBrida } },
      { provide: IonModalToken, useValue: { dismiss } },
      { provide: Texts, useValue: { get: (key: string) => key } },
      { provide: SettingsService, useValue: { value: vi.fn() } },
      { provide: CodeScanner, useValue: {} },
      { provide: Overlays, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(SetPrecintoComponent);
  fixture.componentRef.setInput('produccion', {});
  const { componentInstance: dialog, nativeElement } = fixture;
  const buttons = () =>
    (nativeElement as HTMLElement).querySelectorAll('ion-content ion-button, ion-footer ion-button');
  // `setBarcode` asks before its first wait, so all three entries in `answers` exist after this
  // line, and C is the current seal.
  const readings = ['A', 'B', 'C'].map((seal) => dialog['setBarcode'](seal));
  answers['A']!();
  answers['B']!(new Error('No'));
  // B's refusal must not reject here: C has been read since, so it is dropped. No button shows
  // while C is unanswered.
  await Promise.all(readings.slice(0, 2));
  await fixture.whenStable();
  expect(buttons()).toHaveLength(0);

  answers['C']!();
  await readings[2];
  await fixture.whenStable();
  // The first button accepts with the label, hence `print_label` true.
  (buttons()[0] as HTMLElement).click();
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({ barcode: 'C', print_label: true });

  // D is the current seal, so its refusal reaches the caller, and the buttons that C brought are
  // gone.
  const refused = dialog['setBarcode']('D');
  answers['D']!(new Error('No'));
  await expect(refused).rejects.toThrow('No');
  await fixture.whenStable();
  expect(buttons()).toHaveLength(0);
});
