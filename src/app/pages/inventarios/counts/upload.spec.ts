/*
 * Checks that counts made offline reach the server exactly once, whether the connection fails
 * before or after an upload lands. CountedInventory and InventoryUpload run against a server held
 * in memory and a fake device. Before each test an inventory is taken along and flour and tuna are
 * counted; the tests then choose how an upload ends, restart the app or let others count, and send
 * again. Device and server outlive such a restart. The suite runs once for totals that are
 * replaced and once for counts that are added.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { SETTING } from '../../../models/settings';
import { ENTRY } from '../../../services/kept/device-store';
import { HeldRecords } from '../../../services/kept/held-records';
import { Overlays } from '../../../services/screen/overlays';
import { ApiError } from '../../../services/server/api-error';
import { ApiService } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { FakeDevice } from '../../../testing/fakes';
import { Inventario, ValidacionInventario } from '../inventario';
import { NOTHING_ADDED } from './amounts';
import { CountedInventory } from './counted-inventory';
import { InventoryUpload } from './upload';

const KEY = { empresa: '1', restaurante: '3', almacen: '1', codigo: '801' };
/**
 * Thrown both when nothing has arrived and when only the answer is missing, so the sender can't
 * tell the two apart by the error.
 */
const LOST = new ApiError('Sin conexión', 0);

interface Sent {
  lineas: { articulo: string; cantidad_real: number; peso_real: number }[];
  multiple_agents_enabled: boolean;
}

/** Holds totals as the back office does: what is uploaded replaces them, or is added where several agents count. */
class Server {
  readonly totals: Record<string, [units: number, kgs: number]> = {
    flour: [10, 0],
    tuna: [1, 4.5],
    salt: [0, 0],
  };
  /** "S" while a device counts it alone, without the server. */
  state = 'O';
  uploads = 0;
  /** How far the next upload comes. */
  next: 'arrives' | 'refused' | 'lost' | 'unanswered' = 'arrives';
  onUpload?: () => unknown;
  /**
   * Set by an upload that loses the connection. Reading then fails until reconnect(), so nobody
   * can look up whether the counts are there.
   */
  private isGone = false;

  reconnect(): void {
    this.isGone = false;
  }

  /** Somebody else counts with the server. */
  count(articulo: string, units: number): void {
    this.totals[articulo]![0] += units;
  }

  lines(fromZero = false): ValidacionInventario[] {
    return Object.entries(this.totals).map(([articulo, [unidades, kgs]]) => {
      const { codigo: inventario, ...place } = KEY;
      const amounts = fromZero ? { unidades: 0, kgs: 0 } : { unidades, kgs };
      return { ...place, inventario, articulo, cantidades_maesur: [], ...amounts };
    });
  }

  readonly get = async () => {
    await Promise.resolve();
    if (this.isGone) throw LOST;
    // The lock names the client id of the settings below. With state "S" this device therefore
    // holds the inventory alone, which proves that no upload has arrived.
    return {
      inventario: { ...KEY, cargado_en_mip: this.state, client_id_bloqueo: 'mine' },
      lineas: this.lines(),
    };
  };

  readonly put = async (_: string, { lineas, multiple_agents_enabled }: Sent) => {
    await Promise.resolve();
    const fate = this.next;
    // A fate holds for one upload. It is reset before anything can throw, so that the next try
    // arrives.
    this.next = 'arrives';
    if (fate === 'refused') throw new ApiError('Otro dispositivo está haciendo el inventario', 409);
    this.isGone = fate !== 'arrives';
    if (fate === 'lost') throw LOST;
    for (const { articulo, cantidad_real, peso_real } of lineas) {
      // One agent sends 13 of flour in place of the 10; several send 3, which are added to the 10.
      // Both come to 13.
      const [units, kgs] = multiple_agents_enabled ? this.totals[articulo]! : [0, 0];
      this.totals[articulo] = [units + cantidad_real, kgs + peso_real];
    }
    this.uploads++;
    this.state = 'O';
    this.onUpload?.();
    // Thrown only after the totals have changed, unlike "lost" above.
    if (fate === 'unanswered') throw LOST;
  };
}

describe.each([
  ['one agent', false],
  ['several agents', true],
])('counts of %s', (_, severalAgents) => {
  const confirm = vi.fn<() => Promise<boolean>>();
  const settings: Record<string, unknown> = { [SETTING.CLIENT_ID]: 'mine' };
  let device: FakeDevice;
  let server: Server;
  let inventory: CountedInventory;

  // Builds new services over the same device and server, as a restart does; what was only in
  // memory is gone.
  const openApp = async () => {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        device.providers,
        { provide: ApiService, useValue: server },
        { provide: HeldRecords, useValue: {} },
        { provide: Overlays, useValue: { confirm } },
        { provide: SettingsService, useValue: { value: (key: string) => settings[key] } },
        { provide: Texts, useValue: { get: (key: string) => key } },
      ],
    });
    inventory = TestBed.inject(CountedInventory);
    await inventory.read();
  };
  const takeAlong = async () => {
    server.state = severalAgents ? 'M' : 'S';
    const head = { ...KEY, nombre: 'Almacén' } as Inventario;
    // Several agents start from zero because the server adds what they send. One agent starts from
    // the server's totals, which its upload replaces.
    await inventory.takeAlong(head, server.lines(severalAgents), { at: Date.now(), severalAgents });
  };
  const count = (articulo: string, unidades: number, peso = 0) =>
    inventory.count(articulo, { ...NOTHING_ADDED, unidades, peso });
  // Injected at each call, as openApp() replaces the injector and an instance kept from before
  // would belong to the old app.
  const send = () => TestBed.inject(InventoryUpload).send(inventory.inventory()!);

  beforeEach(async () => {
    device = new FakeDevice();
    server = new Server();
    // Set anew for each test, since the settings object is shared and the last test turns this one
    // round.
    settings[SETTING.INVENTORY_OFFLINE_MULTIPLE_AGENTS] = severalAgents;
    confirm.mockReset().mockResolvedValue(true);
    await openApp();
    await takeAlong();
    await count('flour', 3);
    await count('tuna', 0, 2.5);
  });

  it.each([
    ['refused', 0, 1],
    ['lost', severalAgents ? 1 : 0, 1], // only the person may send again what would be added twice
    ['unanswered', 0, 2],
  ] as const)(
    'an upload that is %s, and what is counted after it, arrive once',
    async (fate, asked, uploads) => {
      server.next = fate;
      await expect(send()).rejects.toThrow();
      await openApp();
      await count('flour', 2);
      await count('salt', 1);
      expect(inventory.waiting()).toHaveLength(3);

      server.reconnect();
      expect(await send()).toBe(true);
      // Flour is 10 + 3 + 2, the last 2 counted after the failed try. Sending the first 3 twice
      // would give 18 where counts are added.
      expect(server.totals).toEqual({ flour: [15, 0], tuna: [1, 7], salt: [1, 0] });
      expect([confirm.mock.calls.length, server.uploads]).toEqual([asked, uploads]);
      await openApp();
      expect(inventory.waiting()).toEqual([]);
    },
  );

  it('knows by most of them that they have arrived, and loses nothing that others have counted since', async () => {
    await count('salt', 1);
    server.next = 'unanswered';
    await expect(send()).rejects.toThrow();
    // Flour now stands at 18 instead of the expected 13, but tuna and salt match. One stranger
    // among three is less than half, so the upload passes for arrived without a question.
    server.count('flour', 5);
    await count('flour', 2);
    server.reconnect();
    expect(await send()).toBe(true);
    expect(server.totals).toEqual({ flour: [20, 0], tuna: [1, 7], salt: [1, 0] });
    expect(confirm).not.toHaveBeenCalled();
  });

  it.runIf(!severalAgents)('leaves what others count once they have arrived', async () => {
    server.next = 'unanswered';
    await expect(send()).rejects.toThrow();
    server.count('salt', 4);
    await count('salt', 1);
    server.reconnect();
    // The first upload is recognised as arrived, and this refusal meets the one that follows for
    // salt. Its total has to be worked out again from the server's latest figure: 4 + 2 + 1 = 7.
    server.next = 'refused';
    await expect(send()).rejects.toThrow();
    server.count('salt', 2);
    expect(await send()).toBe(true);
    expect(server.totals).toEqual({ flour: [13, 0], tuna: [1, 7], salt: [7, 0] });
  });

  it.runIf(severalAgents)('takes the same counts of somebody else for no answer', async () => {
    await count('salt', 1);
    server.next = 'lost';
    await expect(send()).rejects.toThrow();
    // Flour and salt now look as if the upload had arrived. Tuna still has its old figures, and as
    // counts arrive all together, that rules it out.
    server.count('flour', 3);
    server.count('salt', 1);
    server.reconnect();
    expect(await send()).toBe(true);
    expect(server.totals).toEqual({ flour: [16, 0], tuna: [1, 7], salt: [2, 0] });
  });

  it('keeps them when nobody can tell and the person would rather not send them again', async () => {
    server.next = 'unanswered';
    await expect(send()).rejects.toThrow();
    // With both articles changed by others, neither matches what was sent, and the figures decide
    // nothing.
    server.count('flour', 5);
    server.count('tuna', 1);
    server.reconnect();
    confirm.mockResolvedValue(false);
    expect(await send()).toBe(false);
    expect([server.uploads, inventory.waiting().length]).toEqual([1, 2]);
    // The first answer declines to send again, the second confirms that the counts have arrived.
    // They are then cleared without another upload.
    confirm.mockResolvedValueOnce(false).mockResolvedValueOnce(true); // somebody has seen them there
    expect(await send()).toBe(true);
    expect([server.uploads, inventory.waiting().length]).toEqual([1, 0]);
  });

  it('are not sent again because the device could not note that they have arrived', async () => {
    // The device begins to fail only once the server has stored the counts, so the next try must
    // find them there by comparing figures.
    server.onUpload = () => (device.failure = new Error('QuotaExceededError'));
    await expect(send()).rejects.toThrow('Quota');
    expect(inventory.waiting()).toHaveLength(2);
    device.failure = undefined;
    expect(await send()).toBe(true);
    expect([server.uploads, server.totals['flour']]).toEqual([1, [13, 0]]);
  });

  it('takes nothing of an earlier time for these, whose counts were thrown away', async () => {
    server.next = 'unanswered';
    await expect(send()).rejects.toThrow();
    await inventory.discard();
    server.reconnect();
    // The time of taking along is part of the name under which an upload is remembered. Within the
    // same millisecond both times would share that name.
    await new Promise((resolve) => setTimeout(resolve, 2));
    await takeAlong();
    await count('flour', 4);
    expect(await send()).toBe(true);
    expect(server.totals).toEqual({ flour: [17, 0], tuna: [1, 7], salt: [0, 0] });
  });

  it('arrive once as an earlier version of the app has left them', async () => {
    const works = device.entries.get(ENTRY.DATA_KEY) as Record<string, unknown>;
    device.entries.set(ENTRY.DATA_KEY, {
      inventory_info: { inventory: inventory.inventory(), lines: inventory.lines() },
      inventory_offline_data: (works['inventory_offline_data'] as object[]).map((one) => ({
        ...one,
        added: undefined,
      })),
    });
    await openApp();
    expect(await send()).toBe(true);
    expect(server.totals).toEqual({ flour: [13, 0], tuna: [1, 7], salt: [0, 0] });
  });

  it('are sent as they were begun, whatever the back office has decided since', async () => {
    // The way of counting is kept with the inventory. Following the changed setting would add one
    // agent's 13 to the 10, or replace the 10 with the 3 of several agents.
    settings[SETTING.INVENTORY_OFFLINE_MULTIPLE_AGENTS] = !severalAgents;
    await openApp();
    expect(await send()).toBe(true);
    expect(server.totals).toMatchObject({ flour: [13, 0], tuna: [1, 7] });
  });
});
