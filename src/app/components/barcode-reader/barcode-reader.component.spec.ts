import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING } from '../../models/settings';
import { CodeScanner, ScannedCode } from '../../platform/camera/code-scanner';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { FakeDevice } from '../../testing/fakes';
import { BarcodeReaderComponent } from './barcode-reader.component';

@Component({
  imports: [BarcodeReaderComponent],
  template: `
    @for (name of readers(); track name) {
      <app-barcode-reader (barcode)="read.push(name + ' ' + $event)" />
    }
  `,
})
class Page {
  readonly readers = signal(['page']);
  readonly read: string[] = [];
}

describe('BarcodeReaderComponent', () => {
  let fixture: ComponentFixture<Page>;
  const scan = vi.fn<() => Promise<ScannedCode | undefined>>();
  const playBeep = vi.fn();
  const displayToast = vi.fn();

  beforeEach(async () => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        new FakeDevice().providers,
        { provide: CodeScanner, useValue: { scan } },
        { provide: HelperService, useValue: { displayToast, playBeep } },
        { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    await TestBed.inject(SettingsService).setValues({ [SETTING.USE_CAM_AS_BARCODE_READER]: true });
    fixture = TestBed.createComponent(Page);
    await fixture.whenStable();
  });

  /** As a browser tells of keys, all within one frame. */
  function type(...keys: string[]): void {
    for (const key of keys) {
      const init = { key, bubbles: true, cancelable: true };
      const goesOn = document.body.dispatchEvent(new KeyboardEvent('keydown', init));
      if (goesOn && key !== 'Backspace') document.body.dispatchEvent(new KeyboardEvent('keypress', init));
    }
  }
  const show = async (...readers: string[]) => {
    fixture.componentInstance.readers.set(readers);
    await fixture.whenStable();
  };

  it.each([
    [['1', '2', 'Backspace', '3', 'Enter'], ['page 13'], 0],
    [['5', ' ', '6', 'Enter'], ['page 56'], 0],
    [['7', 'Enter', 'Enter'], ['page 7'], 1],
    [['8', 'Backspace', 'Backspace', 'Enter'], [], 1],
    [
      [...'010841000000001710LOTE-7/31', 'Enter', ...'99', 'Enter'],
      ['page 010841000000001710LOTE-7/31', 'page 99'],
      0,
    ],
  ])('%j gives %j', async (keys, codes, complaints) => {
    type(...keys);
    await fixture.whenStable();
    expect(fixture.componentInstance.read).toEqual(codes);
    expect(playBeep).toHaveBeenCalledTimes(complaints);
    expect(displayToast).toHaveBeenCalledTimes(complaints);
  });

  it('complains once about an Enter key that something lies on', async () => {
    for (const repeat of [false, true, true]) {
      document.body.dispatchEvent(new KeyboardEvent('keypress', { key: 'Enter', bubbles: true, repeat }));
    }
    await fixture.whenStable();
    expect(displayToast).toHaveBeenCalledTimes(1);
  });

  it('gives the codes to the newest reader, whichever is removed first', async () => {
    await show('page', 'dialog');
    type('1', 'Enter');
    await show('dialog');
    type('2', 'Enter');
    await show('dialog', 'other');
    type('3', 'Enter');
    await show('dialog');
    type('4', 'Enter');
    expect(fixture.componentInstance.read).toEqual(['dialog 1', 'dialog 2', 'other 3', 'dialog 4']);
  });

  it('reads a code where it began, and keeps what was typed before a pause out of it', async () => {
    type('8', '4');
    await show('page', 'dialog');
    type('1', 'Enter', '2', 'Enter');
    await show('page');
    type('5');
    await show('page', 'dialog');
    await new Promise((resolve) => setTimeout(resolve, 150));
    type('3', 'Enter');
    await show('page');
    type('9', 'Enter');
    expect(fixture.componentInstance.read).toEqual(['page 841', 'dialog 2', 'dialog 3', 'page 9']);
  });

  it('goes on with a code whose reader goes away in the middle of it', async () => {
    await show('page', 'dialog');
    type('8', '4');
    await show('page');
    type('1', 'Enter', '2', 'Enter');
    expect(fixture.componentInstance.read).toEqual(['page 841', 'page 2']);
  });

  it('keeps a number that was typed into nothing out of the next scan, but no part of a code typed by hand', async () => {
    const pause = () => new Promise((resolve) => setTimeout(resolve, 150));
    type('3');
    await pause();
    type(...'8412345000553', 'Enter', ...'84123');
    await pause();
    type(...'45', 'Enter');
    expect(fixture.componentInstance.read).toEqual(['page 8412345000553', 'page 8412345']);
  });

  it('reads a long label whole, though a slow scanner pauses within it', async () => {
    type(...'0108412345');
    await new Promise((resolve) => setTimeout(resolve, 150));
    type(...'00055310L7', 'Enter');
    expect(fixture.componentInstance.read).toEqual(['page 010841234500055310L7']);
  });

  it('takes no code from a camera that was closed or read nothing', async () => {
    const button = (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('ion-button')!;
    for (const text of [undefined, '', '\x1d10A\x1d']) {
      scan.mockResolvedValueOnce(text === undefined ? undefined : { format: 'CODE_128', text });
      button.click();
      await fixture.whenStable();
    }
    expect(fixture.componentInstance.read).toEqual(['page \x1d10A\x1d']);
  });
});
