import { inject, Injectable, signal } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Almacen, Restaurante } from '../../models/centro';
import { AlmacenElegido, SETTING } from '../../models/settings';
import { HelperService } from '../screen/helper.service';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { WorkCentre } from './work-centre';

const NO_RESTAURANT = 'El código del restaurante no puede ser cero';
const isZero = (code: string | undefined) => Number(code ?? 0) === 0;

/**
 * What the back office doesn't know is not there. A lost connection or a failing server says nothing, and must
 * not send the stock of the day to another warehouse.
 */
function noneOnlyIfRefused(error: ApiError): undefined {
  if (!error.status || error.status >= 500) throw error;
}

/** The warehouse in which the device works, and the warehouses of a restaurant. */
@Injectable({ providedIn: 'root' })
export class WarehousesService {
  private readonly api = inject(ApiService);
  private readonly settings = inject(SettingsService);
  private readonly helper = inject(HelperService);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  private readonly inUse = signal<Almacen | undefined>(undefined);
  /** The record of the warehouse in which the device works, as pages name it. */
  readonly almacen = this.inUse.asReadonly();

  /**
   * The warehouse for business requests: what the user chose, else what the device is configured for. In another
   * restaurant than the device's it is the default one there.
   */
  getAlmacen(restaurante?: string): Promise<AlmacenElegido | undefined> {
    return this.getAlmacenSeleccionadoOConfigurado(restaurante, true);
  }

  /** The code of the warehouse for business requests; "" when there is none, which the person has been told. */
  async getCodigoAlmacen(restaurante: string): Promise<string> {
    const almacen = await this.getAlmacen(restaurante);
    if (typeof almacen === 'object') return almacen.almacen;
    if (almacen !== undefined) this.helper.displayToast('E:WAREHOUSE_EMPTY');
    return '';
  }

  /** The code of the warehouse in which one works in a restaurant. The device's has a say only where that stands. */
  async getCodigoAlmacenDe(empresa: string, restaurante: string): Promise<string | undefined> {
    const device = this.workCentre.ofDevice;
    const isThere = device.empresa === empresa && device.restaurante === restaurante;
    const almacen = await (isThere ? this.getAlmacen(restaurante) : this.defaultWarehouse(restaurante));
    return typeof almacen === 'object' ? almacen.almacen : almacen;
  }

  /** Without `useSelected` the configured warehouse becomes the selected one again. */
  async getAlmacenSeleccionadoOConfigurado(
    restaurante: string | undefined,
    useSelected: boolean,
  ): Promise<AlmacenElegido | undefined> {
    if (!useSelected) {
      const configured = this.settings.value(SETTING.ALMACEN_CONFIGURADO);
      void this.settings.setValue(SETTING.ALMACEN_SELECCIONADO, configured);
    }
    if (restaurante && this.workCentre.isElsewhere(restaurante)) return this.defaultWarehouse(restaurante);
    const selected = this.settings.value(SETTING.ALMACEN_SELECCIONADO);
    const chosen = selected === '*' ? this.settings.value(SETTING.ALMACEN_SELECCIONADO_USUARIO) : selected;
    const almacen =
      chosen === undefined || chosen === '-' ? await this.defaultWarehouse(restaurante) : chosen;
    const isNamed = typeof almacen === 'object' && almacen.nombre !== undefined;
    this.inUse.set(isNamed ? almacen : undefined);
    return almacen;
  }

  /** The warehouses of the device's company and restaurant. */
  getAlmacenes(): Promise<Almacen[]> {
    const { empresa, restaurante } = this.settings.value(SETTING.DEVICE_CONFIG) ?? {};
    return this.getAlmacenesFromBackOffice(
      empresa ?? this.settings.value(SETTING.COD_EMPRESA) ?? '',
      restaurante ?? this.settings.value(SETTING.COD_RESTAURANTE) ?? '',
    );
  }

  async getAlmacenesFromBackOffice(empresa: string, restaurante: string): Promise<Almacen[]> {
    return listOf(await this.api.get('api/ElementoGestion/Almacen/all', { empresa, restaurante }));
  }

  /** Code and name of the device's restaurant; tells the user when the device has none. */
  async getDeviceRestaurant(): Promise<Pick<Restaurante, 'codigo' | 'nombre'> | undefined> {
    const code = this.settings.value(SETTING.DEVICE_CONFIG)?.restaurante;
    if (!code || isZero(code)) {
      this.helper.displayToast(NO_RESTAURANT);
      return undefined;
    }
    return this.api.get(`api/ElementoGestion/Restaurante/${segment(code)}`, {
      atributos_devolver: 'codigo, nombre',
    });
  }

  /** The restaurant's own default warehouse, else the main warehouse of the back office. */
  private async defaultWarehouse(code?: string): Promise<Almacen | undefined> {
    const restaurante = code ?? this.settings.value(SETTING.COD_RESTAURANTE);
    if (!restaurante || isZero(restaurante)) throw new Error(NO_RESTAURANT);
    const record = await this.api
      .get<Restaurante>(`api/ElementoGestion/Restaurante/${segment(restaurante)}`)
      .catch(noneOnlyIfRefused);
    const empresa = record?.empresa ?? this.settings.value(SETTING.COD_EMPRESA) ?? '';
    const own = record?.almacen_defecto_zantivo;
    const almacen =
      own && own !== '0' && (await this.read(empresa, restaurante, own).catch(noneOnlyIfRefused));
    return almacen || this.mainWarehouse(empresa);
  }

  private async mainWarehouse(empresa: string): Promise<Almacen | undefined> {
    const { valor } = await this.api.get<{ valor: string }>('api/Sistema/Config/almacen_principal');
    const restaurante = this.settings.value(SETTING.COD_RESTAURANTE) ?? '';
    try {
      return await this.read(empresa, restaurante, valor, { active_only: 'true' });
    } catch (error) {
      this.helper.displayToast(this.missingWarehouse(error as ApiError, restaurante, valor));
      return undefined;
    }
  }

  private async read(
    empresa: string,
    restaurante: string,
    almacen: string,
    query = {},
  ): Promise<Almacen | undefined> {
    const path = [empresa, restaurante, almacen].map(segment).join('/');
    return (await this.api.get<Almacen | null>(`api/ElementoGestion/Almacen/${path}`, query)) ?? undefined;
  }

  private missingWarehouse({ message }: ApiError, restaurante: string, idAlmacen: string): string {
    if (!message.includes("No existe el elemento ''Almacen''")) return message;
    const selected = this.settings.value(SETTING.ALMACEN_SELECCIONADO);
    let configured = '';
    if (selected === '-') configured = `'${this.texts.get('DEFAULT_BACKOFFICE_WAREHOUSE')}'`.toUpperCase();
    if (selected === '') configured = this.texts.get('E:WAREHOUSE_EMPTY');
    return this.texts.get('E:WAREHOUSE_DEFAULT', { idAlmacen, restaurante }) + configured;
  }
}
