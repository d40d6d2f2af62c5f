import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../domain/article-name';
import { Articulo } from '../../models/articulo';
import { Balanza } from '../../models/centro';
import { Numeric } from '../../models/numeric';
import { Produccion } from '../../models/produccion';
import { SETTING } from '../../models/settings';
import { LabelsNotQueued } from '../../services/api-error';
import { HelperService } from '../../services/helper.service';
import { NuevoDetalle, ProduccionService } from '../../services/produccion.service';
import { SettingsService } from '../../services/settings.service';

/** A piece as it came off the scale. */
export interface Pieza {
  /** Kilograms. */
  peso: number;
  balanza: Balanza;
  /** The state it is in; 0 for none. */
  estado: Numeric;
}

/** What has to be known of the article once its production is checked and closed. */
const ATRIBUTOS_ARTICULO =
  'codigo, desc_corta, desc_front, produccion_pedir_subproductos, produccion_pedir_num_calidad,  ' +
  'etiquetar_despues_cerrar_prod, tipo_etiqueta_orden_fabricacion, lleva_etiqueta_peso, peso_medio_unid,  ' +
  'finalizar_produccion_peso_materia_prima_igual_produccion, desc_larga ';

/** A production that is being weighed, on the server. */
@Injectable({ providedIn: 'root' })
export class WeighedProduction {
  private readonly helper = inject(HelperService);
  private readonly produccion = inject(ProduccionService);
  private readonly settings = inject(SettingsService);

  /** Succeeds once the server holds the piece, labelled or not. */
  saveProductionDetail(
    production: Produccion,
    article: Partial<Articulo>,
    piece: Pieza,
    more: Record<string, unknown>,
  ): Promise<void> {
    const { codigo, clase } = piece.balanza;
    const detail = { ...this.detail(piece), idBalanza: codigo && clase ? codigo : '', ...more };
    return this.recorded(this.produccion.anotarDetalle(production, articleCode(article), detail));
  }

  /** Succeeds once the server holds the piece, labelled or not. */
  saveProductionSubproducto(production: Produccion, subproducto: string, piece: Pieza): Promise<void> {
    const hora_impresion = new Date().toLocaleString('sv-SE'); // as YYYY-MM-DD HH:mm:ss, in the device's own time
    const observaciones = `Creado desde balanza con id ${piece.balanza.codigo} a las ${hora_impresion}`;
    const detail = { ...this.detail(piece), hora_impresion, observaciones };
    return this.recorded(this.produccion.anotarDetalleSubproducto(production, subproducto, detail));
  }

  /** Pauses the production, which frees its scale for others. */
  async liberarBalanzaSoloPeso(production: Produccion): Promise<void> {
    await this.produccion.pausar(production);
    const lot = production.lote ? `CON EL NÚMERO DE LOTE ${production.lote}` : '';
    const message = `HA SIDO PAUSADA LA PRODUCCIÓN ${lot} Y LIBERADA LA BALANZA SÓLO PESO.`;
    // Nobody waits for it to go, so it stays clear of what comes next.
    await this.helper.displayToast(message, { color: 'secondary', duration: 5000, position: 'top' });
  }

  getProduccionActualizada(production: Produccion): Promise<Produccion | undefined> {
    const articulo = articleCode(production.articulo);
    return this.produccion.leer(production, { articulo, atributos_devolver: ATRIBUTOS_ARTICULO });
  }

  private detail({ peso, estado }: Pieza): NuevoDetalle {
    const estado_articulo = Number(estado ?? 0) === 0 ? null : estado;
    return {
      cajas: 0,
      unidades: 1,
      peso,
      estado_articulo,
      idImpresora: this.settings.value(SETTING.PRINTER),
    };
  }

  private async recorded(saving: Promise<unknown>): Promise<void> {
    try {
      await saving;
    } catch (failure) {
      if (!(failure instanceof LabelsNotQueued)) throw failure;
      // Sent again, the piece would be there twice.
      await this.helper.displayToast(failure.message, { position: 'top' });
    }
  }
}
