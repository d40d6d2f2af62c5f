import { inject, Injectable } from '@angular/core';

import { COST_PARAM_KEYS, costSettings } from '../../domain/articles/costs';
import { listOf } from '../../domain/list';
import { APP_PARAM_KEYS, ParamRow, settingsFromParams } from '../../domain/server/app-params';
import { Etiqueta } from '../../models/articulo';
import { Balanza, Centre } from '../../models/centro';
import { IncidenciaCompra } from '../../models/pedido-compra';
import { SETTING, Settings } from '../../models/settings';
import { DeviceStore, ENTRY } from '../kept/device-store';
import { notUnderstood } from '../server/api-error';
import { ApiService } from '../server/api.service';
import { Texts } from '../texts';

/** Parameters and entity lists, as one request brings them. */
interface AppParams {
  Config: ParamRow[];
  system_date?: string;
  current_date?: string;
  [entity: string]: unknown;
}

/** What the work in a centre needs, as one request brings it. */
export interface BackOfficeData {
  settings: Settings;
  incidents: IncidenciaCompra[];
}

/** Brings the back office's parameters and lists into the settings. */
@Injectable({ providedIn: 'root' })
export class BackSettingsService {
  private readonly api = inject(ApiService);
  private readonly store = inject(DeviceStore);
  private readonly texts = inject(Texts);

  /** The parameters that the app needs from its start on. Nothing is in force yet. */
  async getAppParamsAtOnce(api = this.api): Promise<Settings> {
    const entities = { EstadoArticulo: '', UnidadMedida: '', AreasProduccion: '' };
    const reply = await this.request(APP_PARAM_KEYS, entities, api);
    return {
      ...settingsFromParams(reply.Config),
      [SETTING.ESTADO_ARTICULO]: listOf(reply['EstadoArticulo']),
      [SETTING.UNIDAD_MEDIDA]: listOf(reply['UnidadMedida']),
      [SETTING.PRODUCTION_AREAS]: listOf(reply['AreasProduccion']),
    };
  }

  /** What the user's work needs: costs, scales, labels, printers, waste types, audit lists. `api` asks in their name. */
  async fetchBackOfficeData(
    { empresa, restaurante }: Centre,
    autorizacion: string | undefined,
    api = this.api,
  ): Promise<BackOfficeData> {
    const centre = { empresa, restaurante };
    const reply = await this.request(
      COST_PARAM_KEYS,
      {
        IncidenciaCompra: '',
        TOV_Perifericos_Balanza: { ...centre, order_by: 'nombre' },
        TOV_Gestion_Impresion_Etiqueta: { where: " situacion='A' ", order_by: 'codigo' },
        TipoMerma: '',
        AreasProduccion: '',
        Impresoras: {
          ...centre,
          atributos_devolver:
            'empresa, restaurante, codigo, situacion, nombre, conexion_impresora_producccion, TipoImpresora',
          where: 'TipoImpresora=6 OR TipoImpresora=7',
          order_by: 'nombre',
        },
        plugins_tov_audit_class_Gestion_Capitulo: '',
        plugins_tov_audit_class_Gestion_PlanControl: '',
        plugins_tov_audit_class_Gestion_AccionCorrectora: '',
      },
      api,
    );
    const settings = {
      ...costSettings(reply.Config, autorizacion),
      [SETTING.BALANZAS]: listOf<Balanza>(reply['TOV_Perifericos_Balanza']),
      [SETTING.ETIQUETAS]: listOf<Etiqueta>(reply['TOV_Gestion_Impresion_Etiqueta']).map(withoutDefinition),
      [SETTING.WASTE_TYPES]: reply['TipoMerma'],
      [SETTING.PRODUCTION_AREAS]: reply['AreasProduccion'],
      [SETTING.TOV_AUDIT_CAPITULOS]: reply['plugins_tov_audit_class_Gestion_Capitulo'],
      [SETTING.TOV_AUDIT_PLANES_CONTROL]: reply['plugins_tov_audit_class_Gestion_PlanControl'],
      [SETTING.TOV_AUDIT_ACCIONES_CORRECTORAS]: reply['plugins_tov_audit_class_Gestion_AccionCorrectora'],
      [SETTING.SYSTEM_DATE]: reply.system_date,
      [SETTING.CURRENT_DATE]: reply.current_date,
      [SETTING.PRINTERS]: reply['Impresoras'],
    };
    return { settings, incidents: listOf(reply['IncidenciaCompra']) };
  }

  keepIncidents({ incidents }: BackOfficeData): Promise<void> {
    return this.store.set(ENTRY.PURCHASE_INCIDENTS, () => incidents);
  }

  private async request(
    parameters: readonly string[],
    entities: Record<string, unknown>,
    api = this.api,
  ): Promise<AppParams> {
    const reply = await api.post<AppParams | null>('api/Sistema/Config/Zantivo/get-app-params', {
      parametros: parameters.join(', '),
      entidades: JSON.stringify(entities),
    });
    if (!reply?.Config) throw notUnderstood(reply, this.texts);
    return reply;
  }
}

/** The device only needs to know whether a label has a definition: the texts are long and stay on the server. */
const withoutDefinition = (label: Etiqueta): Etiqueta => ({
  ...label,
  tiene_definicion: label.definicion !== '',
  definicion: '',
});
