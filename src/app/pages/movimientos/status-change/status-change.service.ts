import { inject, Injectable } from '@angular/core';

import { quoted, segment } from '../../../domain/server/path';
import { EstadoArticulo } from '../../../models/articulo';
import { Produccion } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import {
  hasInLot,
  isOfLot,
  isRecent,
  LatestProductions,
} from '../../../services/articles/latest-productions';
import { CurrentUser } from '../../../services/centre/current-user';
import { Duty } from '../../../services/centre/duty';
import { ApiService } from '../../../services/server/api.service';
import { SettingsService } from '../../../services/settings.service';
import { changeFields, isInState, isState, StatusChange } from './status-change';
import { noProduction } from './words';

/** An article in the warehouse whose productions change their state, by their codes. */
export interface ChangedArticle {
  empresa: string;
  restaurante: string;
  /** "" when the restaurant has none. */
  almacen: string;
  articulo: string;
}

export interface ProductionInState extends Produccion {
  /** "" when it is in none. */
  nombre_estado: string;
}

/** The requests of a change of state. */
@Injectable({ providedIn: 'root' })
export class StatusChangeService {
  private readonly api = inject(ApiService);
  private readonly currentUser = inject(CurrentUser);
  private readonly productions = inject(LatestProductions);
  private readonly duty = inject(Duty);
  private readonly settings = inject(SettingsService);

  /** The productions of a lot, the newest first. */
  deLote(article: ChangedArticle, lote: string): Promise<Produccion[]> {
    return this.find(article, isOfLot(lote));
  }

  /** The latest productions whose lot holds the text, or those of the last year. */
  ultimas(article: ChangedArticle, text: string): Promise<Produccion[]> {
    return this.find(article, text ? hasInLot(text) : isRecent(), { devolver_nombre_empleado: true });
  }

  /** The newest of a lot; without any it fails, with the words for the person. */
  async ultimaDeLote(
    article: ChangedArticle,
    lote: string,
    estados: readonly EstadoArticulo[],
  ): Promise<ProductionInState> {
    const [production] = await this.deLote(article, lote);
    if (!production) throw new Error(noProduction(lote));
    return this.inState(article, production, estados);
  }

  /** `estados`: those that the article can go over to, which need not have the one in which it is. */
  async inState(
    { empresa, articulo }: ChangedArticle,
    production: Produccion,
    estados: readonly EstadoArticulo[],
  ): Promise<ProductionInState> {
    const code = production.estado_articulo;
    if (!isInState(production)) return { ...production, nombre_estado: '' };
    const codes = [empresa, articulo, code].map(segment).join('/');
    const estado =
      estados.find((one) => isState(one, code)) ??
      (await this.api.get<EstadoArticulo | null>(`api/ElementoGestion/Articulo/Estado/${codes}`));
    return { ...production, nombre_estado: estado?.nombre ?? '' };
  }

  /** Its labels come with the answer. */
  async cambiar(article: ChangedArticle, change: StatusChange): Promise<void> {
    const { empresa, restaurante, almacen, articulo } = article;
    const codes = [empresa, restaurante, change.lote].map(segment).join('/');
    await this.api.post(`api/ElementoGestion/Produccion/cambio_estado/${codes}`, {
      ...changeFields(change),
      idImpresora: this.settings.value(SETTING.PRINTER),
      restaurante_cambio: restaurante,
      almacen_cambio: almacen,
      usuario_cambio: this.currentUser.user().nombre,
      dispositivo_cambio: this.duty.inForce().device.token_config,
      cod_articulo: articulo,
    });
  }

  private find(article: ChangedArticle, condition: string, query = {}): Promise<Produccion[]> {
    const { empresa, restaurante, almacen, articulo } = article;
    return this.productions.find([`articulo = ${quoted(articulo)}`, condition], {
      empresa,
      restaurante,
      ...(almacen && { almacen }),
      origin: 'status-change',
      ...query,
    });
  }
}
