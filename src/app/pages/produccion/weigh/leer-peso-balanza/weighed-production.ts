/*
 * Turns a weighed piece into the detail that gets recorded, and pauses or reads again the
 * production it belongs to. Both kinds of detail start from the same private base and add their
 * own fields to it. Building a detail sends nothing: the caller records it. Only the pause and the
 * reading go through ProduccionService, and the class keeps no state between calls.
 */
import { inject, Injectable } from '@angular/core';

import { ATRIBUTOS_PESADO } from '../../../../domain/articles/article-attributes';
import { articleCode } from '../../../../domain/articles/article-name';
import { timeStamp } from '../../../../domain/formats';
import { shownLot } from '../../../../domain/production';
import { Balanza } from '../../../../models/centro';
import { Numeric } from '../../../../models/numeric';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { DONE, HelperService } from '../../../../services/screen/helper.service';
import { SettingsService } from '../../../../services/settings.service';
import { NuevoDetalle } from '../../produccion-actions';
import { ProduccionService } from '../../produccion.service';

/** A piece as it came off the scale. */
export interface Pieza {
  /** Kilograms. */
  peso: number;
  balanza: Balanza;
  /** The state it is in; 0 for none. */
  estado: Numeric;
}

/** A production that is being weighed, on the server. */
@Injectable({ providedIn: 'root' })
export class WeighedProduction {
  private readonly helper = inject(HelperService);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);

  /** What is recorded of a piece. */
  pieceDetail(piece: Pieza, more: Partial<NuevoDetalle>): NuevoDetalle {
    // The scale is named only when it has both a code and a class; otherwise the id is sent empty.
    // `more` is spread last, so the caller's fields win over every one set here, the scale
    // included.
    const { codigo, clase } = piece.balanza;
    return { ...this.detail(piece), idBalanza: codigo && clase ? codigo : '', ...more };
  }

  /** The same for something that a production gives besides. */
  subproductDetail(piece: Pieza): NuevoDetalle {
    // Taken once, so that the field and the remark carry the same time.
    const hora_impresion = timeStamp();
    const observaciones = `Creado desde balanza con id ${piece.balanza.codigo} a las ${hora_impresion}`;
    return { ...this.detail(piece), hora_impresion, observaciones };
  }

  /** Pauses the production, which frees its scale for others. */
  async liberarBalanzaSoloPeso(production: Produccion): Promise<void> {
    // Awaited before the message: when pausing fails, the error goes to the caller and no success
    // is shown.
    await this.producciones.pausar(production);
    const lot = production.lote ? `CON EL NÚMERO DE LOTE ${shownLot(production)}` : '';
    const message = `HA SIDO PAUSADA LA PRODUCCIÓN ${lot} Y LIBERADA LA BALANZA SÓLO PESO.`;
    this.helper.displayToast(message, DONE);
  }

  /**
   * Asks for this article with only the attributes that weighing uses. The result may be
   * undefined, which callers have to handle.
   */
  getProduccionActualizada(production: Produccion): Promise<Produccion | undefined> {
    const articulo = articleCode(production.articulo);
    return this.producciones.leer(production, { articulo, atributos_devolver: ATRIBUTOS_PESADO });
  }

  private detail({ peso, estado }: Pieza): NuevoDetalle {
    // 0, '0', an empty text, null and undefined all become null, which means no state. Any other
    // value goes on as it came, so '3' stays a text.
    const estado_articulo = Number(estado ?? 0) === 0 ? null : estado;
    // A detail is always one loose piece, without boxes. The printer is looked up on each call, so
    // a changed setting holds from the next piece on.
    return {
      cajas: 0,
      unidades: 1,
      peso,
      estado_articulo,
      idImpresora: this.settings.value(SETTING.PRINTER),
    };
  }
}
