import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Almacen } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { SETTING } from '../../models/settings';
import { Duty } from '../../services/centre/duty';
import { HeldRecords } from '../../services/kept/held-records';
import { RecordLock } from '../../services/kept/record-lock';
import { ApiError } from '../../services/server/api-error';
import { ApiService } from '../../services/server/api.service';
import { SettingsService } from '../../services/settings.service';
import {
  CodigosEan,
  Inventario,
  InventoryKey,
  LecturaPrecinto,
  MipCarga,
  TemplateInventoryLine,
  ValidacionInventario,
} from './inventario';
import { InventoryAddress } from './inventory-address';

const INVENTARIO = 'api/ElementoGestion/Inventario';
const VALIDACION = `${INVENTARIO}/ValidacionInventario`;

/** An inventory as the server has it. */
interface InventarioAbierto {
  inventario: Inventario;
  lineas: ValidacionInventario[];
  codigos_ean: CodigosEan;
}

/** How an inventory is counted. */
type CountingKind = 'online' | 'offline' | 'template';

type LineKey = Omit<InventoryKey, 'codigo'> & Pick<ValidacionInventario, 'inventario' | 'articulo'>;

/** The inventories of the back office. */
@Injectable({ providedIn: 'root' })
export class InventariosService {
  private readonly api = inject(ApiService);
  private readonly held = inject(HeldRecords);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);

  /** The inventories of a restaurant that are open for counting, and its warehouses. */
  async lista(
    empresa: string,
    restaurante: string,
    almacen?: string,
  ): Promise<{ inventarios: Inventario[]; almacenes: Almacen[] }> {
    const place = [empresa, restaurante, ...(almacen === undefined ? [] : [almacen])].map(segment).join('/');
    const path = `${INVENTARIO}/RecepcionInventarios/${place}`;
    const reply = await this.api.get<{ objInventarios?: unknown; almacenes?: unknown } | null>(path);
    return { inventarios: listOf(reply?.objInventarios), almacenes: listOf(reply?.almacenes) };
  }

  async abrir(address: InventoryAddress): Promise<InventarioAbierto> {
    const reply = await this.api.get<Partial<InventarioAbierto> | null>(
      `${VALIDACION}/${inventoryPath(address)}`,
      {
        ...this.asked(address.shelf?.codigo),
        multiple_agents_enabled: this.severalAgents,
      },
    );
    const { inventario, lineas, codigos_ean } = reply ?? {};
    if (!inventario?.codigo) throw new ApiError('El servidor no ha enviado el inventario');
    // A list stands for no barcodes at all.
    const codes = codigos_ean && !Array.isArray(codigos_ean) ? codigos_ean : {};
    return { inventario, lineas: listOf(lineas), codigos_ean: codes };
  }

  /** Keeps the other devices from it, as far as that kind of counting takes it. */
  bloquear(inventario: InventoryKey, kind: CountingKind): Promise<Partial<Inventario> | null> {
    const how =
      kind === 'template'
        ? { bloqueo_total: true }
        : { from_online_to_offline: kind === 'offline', multiple_agents_enabled: this.severalAgents };
    return this.api.put(`${INVENTARIO}/bloquea/${inventoryPath(inventario)}`, { ...this.device, ...how });
  }

  /** The lock that goes when the inventory is left. Its end names this device, and leaves the others theirs. */
  bloqueo(inventario: Inventario): RecordLock {
    return new RecordLock(this.held, {
      name: inventario.nombre,
      free: {
        method: 'PUT',
        path: `${INVENTARIO}/desbloquea/${inventoryPath(inventario)}`,
        body: this.device,
      },
    });
  }

  /** The lines that a text finds; without one all of them, to count offline. */
  async lineas(key: InventoryKey, descripcion?: string): Promise<ValidacionInventario[]> {
    const path = `api/ElementoGestion/Articulo/articulos_inventario/${inventoryPath(key)}`;
    const agent = { multiple_agents_enabled: true, client_id: this.device.client_id_bloqueo };
    return listOf(
      await this.api.get(path, {
        ...(descripcion !== undefined && { descripcion }),
        ...(this.severalAgents && agent),
      }),
    );
  }

  /** What was counted offline, all of it at once. Counts of several agents are added to what the server has. */
  async subir(inventario: InventoryKey, lineas: readonly object[], severalAgents: boolean): Promise<void> {
    await this.api.put(`${VALIDACION}/${inventoryPath(inventario)}`, {
      ...this.device,
      lineas,
      multiple_agents_enabled: severalAgents,
    });
  }

  /** A line as it stands now. */
  async linea(line: LineKey, shelf?: Numeric): Promise<ValidacionInventario> {
    const reply = await this.api.get<{ linea?: ValidacionInventario } | null>(
      `${VALIDACION}/${linePath(line)}`,
      this.asked(shelf),
    );
    if (!reply?.linea) throw new ApiError('El servidor no ha enviado la línea del inventario');
    return reply.linea;
  }

  /** Puts these totals in place of what the line had. */
  async guardarLinea(line: ValidacionInventario, total: object): Promise<void> {
    await this.api.put(`${VALIDACION}/${linePath(line)}/${segment(line.unidades_caja || 1)}`, total);
  }

  /** Adds to what the line has. */
  async sumarALinea(line: LineKey, added: object): Promise<void> {
    await this.api.post(`${VALIDACION}/actualiza-linea-inventario/${linePath(line)}`, added);
  }

  /** The piece of an article that a seal belongs to; nothing when there is none. */
  async buscarPrecinto(line: LineKey, seal: string, shelf?: Numeric): Promise<LecturaPrecinto | undefined> {
    const path = `${VALIDACION}/busca-precinto/${linePath(line)}/${segment(seal)}`;
    const reply = await this.api.get<unknown>(path, { codigo_estanteria: shelf ?? 0 });
    return reply && !Array.isArray(reply) ? (reply as LecturaPrecinto) : undefined;
  }

  async abrirPlantilla(
    address: InventoryAddress,
  ): Promise<{ inventario: Inventario; lineas: TemplateInventoryLine[] }> {
    const path = `${VALIDACION}/template/${inventoryPath(address)}`;
    const reply = await this.api.get<{ inventario?: Inventario; lineas?: unknown } | null>(
      path,
      this.asked(address.shelf?.codigo),
    );
    if (!reply?.inventario?.codigo || !Array.isArray(reply.lineas))
      throw new ApiError('El servidor no ha enviado la plantilla del inventario');
    return { inventario: reply.inventario, lineas: reply.lineas as TemplateInventoryLine[] };
  }

  /** Stores what was counted by template and ends the lock. */
  async guardarPlantilla(
    inventario: InventoryKey,
    header: Inventario,
    lines: Readonly<Record<string, TemplateInventoryLine>>,
  ): Promise<void> {
    const path = `${VALIDACION}/save-inventory-template/${inventoryPath(inventario)}`;
    await this.api.post(path, { header, lines, ...this.device });
  }

  /** This device holds the inventory. */
  isOwnLock({ client_id_bloqueo }: Inventario): boolean {
    return !!client_id_bloqueo && client_id_bloqueo === this.device.client_id_bloqueo;
  }

  /** No other device may count it, until this one sends what it has counted. */
  isHeldAlone(inventario: Inventario): boolean {
    return inventario.cargado_en_mip === MipCarga.NORMAL && this.isOwnLock(inventario);
  }

  /** Several people may count it at once, each on a device without a network. */
  get severalAgents(): boolean {
    return !!this.settings.value(SETTING.INVENTORY_OFFLINE_MULTIPLE_AGENTS);
  }

  /** Names the device to the server. */
  private get device() {
    return {
      client_id_bloqueo: this.settings.value(SETTING.CLIENT_ID) ?? '',
      app_device_token_bloqueo: this.duty.inForce().device.token_config ?? '',
    };
  }

  private asked(shelf?: Numeric) {
    return {
      devolver_articulos: 'S',
      atributos_devolver: '',
      codigo_estanteria: shelf ?? 0,
      ...this.device,
    };
  }
}

export const inventoryPath = ({ empresa, restaurante, almacen, codigo }: InventoryKey): string =>
  [empresa, restaurante, almacen, codigo].map(segment).join('/');

export const linePath = ({ inventario, articulo, ...place }: LineKey): string =>
  `${inventoryPath({ ...place, codigo: inventario })}/${segment(articulo)}`;
