import { inject, Injectable } from '@angular/core';

import { listOf } from '../../domain/list';
import { Empleado } from '../../models/empleado';
import { ProduccionActiva } from '../../models/produccion';
import { ApiService, QueryParams } from '../server/api.service';
import { Duty } from './duty';

/** The employees of the centre in which the user works, and what they have under way. */
@Injectable({ providedIn: 'root' })
export class EmployeesService {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);

  async getEmpleados(): Promise<Empleado[]> {
    return listOf(await this.api.get('api/ElementoGestion/Empleado/all', this.centre()));
  }

  async getEmpleadosProduccion(): Promise<Empleado[]> {
    return listOf(await this.api.get(`api/ElementoGestion/Empleado/produccion/${this.duty.centrePath}`));
  }

  /** The productions under way in the centre. */
  async getEstadoPoduccionesEmpleados(): Promise<ProduccionActiva[]> {
    const path = `api/ElementoGestion/Produccion/producciones-activas/${this.duty.centrePath}`;
    return listOf(await this.api.get(path, { where: 'finalizada != "S" and anulada != "S" and lote != ""' }));
  }

  /** One row a production; where the productions themselves are not wanted, the shorter reply will do. */
  getProductionsOfEmployees(query: QueryParams, onlyCount: boolean): Promise<unknown> {
    const path = 'api/ElementoGestion/Produccion/all';
    return this.api.get(onlyCount ? `${path}/count` : path, { ...this.centre(), ...query });
  }

  private centre() {
    return { empresa: this.duty.empresa_default, restaurante: this.duty.restaurante_default };
  }
}
