import { computed, inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { segment } from '../../domain/server/path';
import { Almacen, Centre, FoundWarehouse, Restaurante } from '../../models/centro';
import { AlmacenElegido, SETTING } from '../../models/settings';
import { HelperService } from '../screen/helper.service';
import { ApiError, isOutage, notUnderstood } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { Duty, isSamePlace } from './duty';

const NO_RESTAURANT = 'El código del restaurante no puede ser cero';
const isZero = (code: string | undefined) => Number(code ?? 0) === 0;

/** What the back office doesn't know is not there. Any other failure must not send the stock of the day elsewhere. */
function noneIfUnknown(error: ApiError): undefined {
  if (error.status !== 404 && !error.message.includes('No existe')) throw error;
}

/** The warehouse in which people work, and the warehouses of a restaurant. */
@Injectable({ providedIn: 'root' })
export class WarehousesService {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);
  private readonly helper = inject(HelperService);
  private readonly texts = inject(Texts);

  /** The record of the warehouse in which the person works, as pages name it. */
  readonly almacen = computed(() => this.duty.inForce().almacen);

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

  /** The same in any centre. */
  async getCodigoAlmacenDe(empresa: string, restaurante: string): Promise<string | undefined> {
    const almacen = await this.inCentre({ empresa, restaurante });
    return typeof almacen === 'object' ? almacen.almacen : almacen;
  }

  /** Without `useSelected` the configured warehouse becomes the selected one again, and the back office is asked anew. */
  async getAlmacenSeleccionadoOConfigurado(
    restaurante: string | undefined,
    useSelected: boolean,
  ): Promise<AlmacenElegido | undefined> {
    if (!useSelected) {
      const configured = this.settings.value(SETTING.ALMACEN_CONFIGURADO);
      void this.settings.setValue(SETTING.ALMACEN_SELECCIONADO, configured);
    }
    const own = this.duty.centre();
    const known = [own, this.duty.deviceCentre()].find((centre) => centre.restaurante === restaurante);
    const centre = known ?? (restaurante ? { empresa: own.empresa, restaurante } : own);
    return this.inCentre(centre, !useSelected);
  }

  private async inCentre(centre: Centre, isAskedAnew = false): Promise<AlmacenElegido | undefined> {
    const choice = this.duty.choiceIn(centre);
    if (typeof choice === 'object' || !choice) return choice;
    const known = this.duty.warehouseOf(centre, choice);
    if (known && !isAskedAnew) return known;
    const isStillThere = this.duty.watch();
    try {
      const found = await this.find(centre, choice);
      if (isSamePlace(centre, this.duty.centre()) && isStillThere())
        void this.settings.setValue(SETTING.WAREHOUSE_FOUND, found);
      return found?.almacen;
    } catch (failure) {
      if (known && isOutage(failure)) return known;
      throw failure;
    }
  }

  /** What a choice without a record stands for in a restaurant: "-" for its default warehouse, else a code. */
  async find(centre: Centre, choice: string, api = this.api): Promise<FoundWarehouse | undefined> {
    const almacen = await (choice === '-'
      ? this.defaultWarehouse(centre, api)
      : this.active(centre, choice, choice, api));
    const { empresa, restaurante } = centre;
    return almacen && { empresa, restaurante, choice, almacen };
  }

  /** The warehouses of the device's company and restaurant. */
  getAlmacenes(): Promise<Almacen[]> {
    const { empresa, restaurante } = this.duty.deviceCentre();
    return this.getAlmacenesFromBackOffice(empresa, restaurante);
  }

  async getAlmacenesFromBackOffice(empresa: string, restaurante: string, api = this.api): Promise<Almacen[]> {
    return listOf(await api.get('api/ElementoGestion/Almacen/all', { empresa, restaurante }));
  }

  /** Code and name of the restaurant in which the person works; tells them when the device has none. */
  async getDeviceRestaurant(): Promise<Pick<Restaurante, 'codigo' | 'nombre'> | undefined> {
    const code = this.duty.restaurante_default;
    if (isZero(code)) {
      this.helper.displayToast(NO_RESTAURANT);
      return undefined;
    }
    return this.api.get(`api/ElementoGestion/Restaurante/${segment(code)}`, {
      atributos_devolver: 'codigo, nombre',
    });
  }

  /** The restaurant's own default warehouse, else the main warehouse of the back office. */
  private async defaultWarehouse(centre: Centre, api: ApiService): Promise<Almacen | undefined> {
    const { restaurante } = centre;
    if (isZero(restaurante)) throw new Error(NO_RESTAURANT);
    const record = await api
      .get<Restaurante | null>(`api/ElementoGestion/Restaurante/${segment(restaurante)}`)
      .catch(noneIfUnknown);
    if (record === null) throw notUnderstood(record, this.texts);
    const empresa = record?.empresa ?? centre.empresa;
    const own = record?.almacen_defecto_zantivo;
    const almacen =
      own && own !== '0' && (await this.read(empresa, restaurante, own, api).catch(noneIfUnknown));
    if (almacen) return almacen;
    const { valor } = await api.get<{ valor: string }>('api/Sistema/Config/almacen_principal');
    // Its code is looked up where the work is done: requests name both.
    return this.active({ empresa, restaurante }, valor, '-', api);
  }

  /** One that is in use; people are told when there is none of that code. */
  private async active(
    { empresa, restaurante }: Centre,
    code: string,
    choice: string,
    api: ApiService,
  ): Promise<Almacen | undefined> {
    try {
      return await this.read(empresa, restaurante, code, api, { active_only: 'true' });
    } catch (error) {
      if (isOutage(error)) throw error;
      this.helper.displayToast(this.missingWarehouse(error as ApiError, restaurante, code, choice));
      return undefined;
    }
  }

  private async read(
    empresa: string,
    restaurante: string,
    almacen: string,
    api: ApiService,
    query = {},
  ): Promise<Almacen | undefined> {
    const path = [empresa, restaurante, almacen].map(segment).join('/');
    return (await api.get<Almacen | null>(`api/ElementoGestion/Almacen/${path}`, query)) ?? undefined;
  }

  private missingWarehouse(
    { message }: ApiError,
    restaurante: string,
    idAlmacen: string,
    choice: string,
  ): string {
    if (!message.includes("No existe el elemento ''Almacen''")) return message;
    const configured = choice === '-' ? this.texts.get('DEFAULT_BACKOFFICE_WAREHOUSE').toUpperCase() : choice;
    return `${this.texts.get('E:WAREHOUSE_DEFAULT', { idAlmacen, restaurante })}'${configured}'`;
  }
}
