/*
 * Drives the dialog together with the real BarcodeAssignments and the functions of barcodes.ts,
 * while the api, the device's store and the screen services are fakes. A test first sets the
 * shared article, order, offline flag and api replies, and then calls read(), which builds the
 * component from them, so later settings would come too late. The outcome is looked up in three
 * places: the two records that the dialog was given, the queue on the device and the calls that
 * the api received.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { ArticuloConCodigos } from '../../models/barcode-assignment';
import { CodigoEan } from '../../models/pedido-compra';
import { SETTING } from '../../models/settings';
import { ENTRY } from '../../services/kept/device-store';
import { HelperService } from '../../services/screen/helper.service';
import { Overlays } from '../../services/screen/overlays';
import { ApiError } from '../../services/server/api-error';
import { ApiService } from '../../services/server/api.service';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { FakeDevice } from '../../testing/fakes';
import { BarcodeAssignmentModalPage } from './barcode-assignment-modal.page';

/**
 * The slash is there on purpose: PATH must carry it as %2F, or the server would see one more
 * segment.
 */
const CODE = '76/13';
const PATH = 'api/ElementoGestion/Articulo/CodigoEAN/2/76%2F13/43';
const OTHER: CodigoEan = { cod_art: '57', cod_ean: '8410000000574' };

describe('a barcode that is read for an article', () => {
  const api = { post: vi.fn(), put: vi.fn() };
  const dismiss = vi.fn();
  let device: FakeDevice;
  let article: ArticuloConCodigos;
  let ordered: CodigoEan[];
  let isOffline: boolean;

  beforeEach(() => {
    vi.resetAllMocks();
    device = new FakeDevice();
    article = { codigo: '43', desc_corta: 'Atún', cod_ean: [] };
    ordered = [OTHER];
    isOffline = false;
  });

  async function read(...codes: string[]): Promise<void> {
    // A company set here goes before that of the work centre, which is why PATH holds 2.
    const settings: Record<string, unknown> = {
      [SETTING.OFFLINE_MODE]: isOffline,
      [SETTING.COD_EMPRESA_ASIGNACION_BARCODES]: '2',
    };
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: ApiService, useValue: api },
        { provide: HelperService, useValue: { displayToast: vi.fn() } },
        { provide: IonModalToken, useValue: { dismiss } },
        { provide: Overlays, useValue: { loading: (_: unknown, work: () => unknown) => work() } },
        { provide: SettingsService, useValue: { value: (key: string) => settings[key] } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    }).overrideComponent(BarcodeAssignmentModalPage, { set: { template: '', imports: [] } });
    const fixture = TestBed.createComponent(BarcodeAssignmentModalPage);
    fixture.componentRef.setInput('article', article);
    fixture.componentRef.setInput('ware_barcodes', ordered);
    // The cast reaches members that are protected in the class, as the template would.
    const dialog = fixture.componentInstance as unknown as {
      readBarcode(code: string): Promise<void>;
      typeQuantity(quantity: number): void;
    };
    // Differs from the initial quantity of 1, so that a test fails if the typed number is not the
    // one passed on.
    dialog.typeQuantity(12);
    // The calls start without waiting for one another, so a second code arrives while the first is
    // still being handled.
    await Promise.all(codes.map((code) => dialog.readBarcode(code)));
  }
  // It must be an ApiError, since send() looks into the message of no other failure; the article
  // named after the code decides between a change and an error.
  const refusal = (article: string) =>
    new ApiError(`Ya existe el código EAN ${CODE} en el artículo ${article}`, 409);

  it('waits on the device after those before it, while that works offline', async () => {
    isOffline = true;
    device.entries.set(ENTRY.BARCODES, [{ article: '1', codigoEAN: '2', quantity: 3 }]);
    await read(CODE, '999');
    // The entry that waited before stays first, and 999 is absent because a code read during the
    // handling of another is dropped.
    expect(device.entries.get(ENTRY.BARCODES)).toEqual([
      { article: '1', codigoEAN: '2', quantity: 3 },
      { article: '43', codigoEAN: CODE, quantity: 12 },
    ]);
    expect(ordered).toEqual([OTHER, { cod_art: '43', cod_ean: CODE, unidades: 12 }]);
    expect(api.post).not.toHaveBeenCalled();
    expect(dismiss).toHaveBeenCalledOnce();
  });

  it('joins the order as the server records it', async () => {
    // Spelt otherwise than the scanned 76/13, and with its units as a text, to show that the
    // server's values replace the dialog's own in both records.
    const record = { cod_art: '43', cod_ean: '7613', unidades: '12' };
    api.post.mockResolvedValue(record);
    await read(CODE);
    expect(api.post).toHaveBeenCalledExactlyOnceWith(PATH, { unidades: 12 });
    expect([ordered, article.cod_ean, article.class]).toEqual([[OTHER, record], ['7613'], 'success']);
  });

  // The first label has 21 characters: 01 announces the 14 digits 08412345678905, given without
  // their leading zero, and 10 announces the lot L-9. The second has just 14 characters and is
  // taken as it is. The third is longer than 14 but holds no article number, so the whole text is
  // kept.
  it.each([
    ['010841234567890510L-9', '8412345678905'],
    ['18412345678902', '18412345678902'],
    ['INTERNAL-CODE-17', 'INTERNAL-CODE-17'],
  ])('%s is given as %s: the next box has another lot', async (code, given) => {
    // Offline, the code that was settled on can be read straight from the queue.
    isOffline = true;
    await read(code);
    expect(device.entries.get(ENTRY.BARCODES)).toMatchObject([{ codigoEAN: given }]);
  });

  it('that was its own already is changed', async () => {
    // The refusal names the article of the dialog itself, so the same path and units are sent
    // again with put. No record comes back then, and the barcode joins as it was scanned.
    api.post.mockRejectedValue(refusal('43'));
    await read(CODE);
    expect(api.put).toHaveBeenCalledExactlyOnceWith(PATH, { unidades: 12 });
    expect([article.cod_ean, dismiss.mock.calls.length]).toEqual([[CODE], 1]);
  });

  it('and is that of another article stays there', async () => {
    // Article 57 is not the one of the dialog, so the error passes through before anything is
    // joined or closed: both records stay as they were and the dialog remains open.
    api.post.mockRejectedValue(refusal('57'));
    await expect(read(CODE)).rejects.toThrow('en el artículo 57');
    expect([api.put.mock.calls, dismiss.mock.calls, article.cod_ean, ordered]).toEqual([[], [], [], [OTHER]]);
  });
});
