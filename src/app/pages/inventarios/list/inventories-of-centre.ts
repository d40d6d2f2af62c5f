import { inject } from '@angular/core';

import { Restaurante } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';
import { WarehousesService } from '../../../services/warehouses.service';
import { WorkCentre } from '../../../services/work-centre';
import { Inventario } from '../inventario';
import { InventariosService } from '../inventarios.service';

type Centre = Pick<Restaurante, 'empresa' | 'codigo'>;

/** The inventories of a restaurant: those of the warehouse in which one works there, or of all. */
export class InventoriesOfCentre {
  private readonly inventarios = inject(InventariosService);
  private readonly settings = inject(SettingsService);
  private readonly warehouses = inject(WarehousesService);
  private readonly workCentre = inject(WorkCentre);

  /** The warehouses of other restaurants, by their code: asking for one takes several requests. */
  private readonly defaults = new Map<string, string>();

  /** Without a choice they are those of the device's own restaurant. */
  async read(chosen: Centre | undefined): Promise<Inventario[]> {
    const { empresa = '', restaurante = '' } = this.workCentre.own;
    const own = { empresa, codigo: restaurante };
    const centre = chosen ?? own;
    const isOwn = centre.empresa === own.empresa && centre.codigo === own.codigo;
    const isOfAll =
      this.settings.value(SETTING.MOSTRAR_TODOS_INVENTARIOS_CENTRO) ||
      (!chosen && this.settings.value(SETTING.ALMACEN_SELECCIONADO) === '-');
    const almacen = isOfAll ? undefined : await this.warehouseOf(centre.codigo, isOwn);
    const { inventarios, almacenes } = await this.inventarios.lista(centre.empresa, centre.codigo, almacen);
    const names = new Map(almacenes.map((one) => [one.almacen, one.nombre]));
    return inventarios.map((one) => ({ ...one, nombreAlmacen: names.get(one.almacen) }));
  }

  /** The device's warehouse has a say in its own restaurant only. */
  private async warehouseOf(restaurante: string, isOwn: boolean): Promise<string> {
    const known = isOwn ? undefined : this.defaults.get(restaurante);
    if (known) return known;
    const found = isOwn
      ? await this.warehouses.getAlmacen(restaurante)
      : await this.warehouses.defaultWarehouse(restaurante);
    const code = typeof found === 'object' ? found.almacen : found;
    if (!code) throw new Error(NO_WAREHOUSE);
    if (!isOwn) this.defaults.set(restaurante, code);
    return code;
  }
}

const NO_WAREHOUSE =
  'El almacén no está definido por lo que asegúrese que lo esté en la configuración de la aplicación';
