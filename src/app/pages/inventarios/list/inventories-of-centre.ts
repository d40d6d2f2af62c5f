import { inject } from '@angular/core';

import { Restaurante } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { Duty } from '../../../services/centre/duty';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { SettingsService } from '../../../services/settings.service';
import { Inventario } from '../inventario';
import { InventariosService } from '../inventarios.service';

type Centre = Pick<Restaurante, 'empresa' | 'codigo'>;

/** The inventories of a restaurant: those of the warehouse in which one works there, or of all. */
export class InventoriesOfCentre {
  private readonly duty = inject(Duty);
  private readonly inventarios = inject(InventariosService);
  private readonly settings = inject(SettingsService);
  private readonly warehouses = inject(WarehousesService);

  /** The warehouses in which one works, by their restaurant: asking for one may take several requests. */
  private readonly known = new Map<string, string>();

  /** Without a choice they are those of the device's own restaurant. */
  async read(chosen: Centre | undefined): Promise<Inventario[]> {
    const own = this.duty.centre();
    const { empresa, codigo } = chosen ?? { empresa: own.empresa, codigo: own.restaurante };
    const isOfAll =
      this.settings.value(SETTING.MOSTRAR_TODOS_INVENTARIOS_CENTRO) ||
      (!chosen && this.duty.choiceIn(own) === '-');
    const almacen = isOfAll ? undefined : await this.warehouseOf(empresa, codigo);
    const { inventarios, almacenes } = await this.inventarios.lista(empresa, codigo, almacen);
    const names = new Map(almacenes.map((one) => [one.almacen, one.nombre]));
    return inventarios.map((one) => ({ ...one, nombreAlmacen: names.get(one.almacen) }));
  }

  private async warehouseOf(empresa: string, restaurante: string): Promise<string> {
    const place = `${empresa}/${restaurante}`;
    const code = this.known.get(place) ?? (await this.warehouses.getCodigoAlmacenDe(empresa, restaurante));
    if (!code) throw new Error(NO_WAREHOUSE);
    this.known.set(place, code);
    return code;
  }
}

const NO_WAREHOUSE =
  'El almacén no está definido por lo que asegúrese que lo esté en la configuración de la aplicación';
