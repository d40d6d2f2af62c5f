import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';

import { PedidoCompra } from '../../../models/pedido-compra';
import { AppWindow } from '../../../platform/app-window';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { PedidosCompraService } from '../pedidos-compra.service';
import { ValidateOrderModal } from './validate-order.modal';

it.each<[Partial<PedidoCompra>, number: string]>([
  [{ numalb_central: '0', numalb_prov: '' }, ''],
  [{ numalb_central: '0', numalb_prov: null }, ''],
  [{ numalb_central: 0, numalb_prov: 'A-7' }, 'A-7'],
  [{ numalb_central: '8801', numalb_prov: 'A-7' }, '8801'],
  [{ numalb_prov: 'A-7' }, ''],
])('the note of an order with %o has the number "%s" until another is typed', async (fields, number) => {
  const albaranes = vi.fn().mockResolvedValue([]);
  TestBed.configureTestingModule({
    providers: [
      new FakeDevice().providers,
      { provide: AppWindow, useValue: { needsKeyboard: false } },
      { provide: Overlays, useValue: { loading: (_: string, work: () => unknown) => work() } },
      { provide: PedidosCompraService, useValue: { albaranes } },
      { provide: Texts, useValue: { get: (key: string) => key } },
    ],
  });
  const modal = TestBed.createComponent(ValidateOrderModal);
  const order = { numped: '7', empresa: '1', restaurante: '1', proveedor: '12', ...fields };
  modal.componentRef.setInput('order', order);
  await modal.whenStable();
  const field = (modal.nativeElement as HTMLElement).querySelector('input')!;
  expect(field.value).toBe(number);

  field.value = '  B 8 '; // a blank at its end would hide that it is known
  field.dispatchEvent(new Event('input'));
  await modal.whenStable();
  (modal.nativeElement as HTMLElement).querySelector<HTMLElement>('ion-button:last-of-type')?.click();
  await vi.waitFor(() => expect(albaranes).toHaveBeenCalledWith('12', 'B 8'));
});
