/*
 * Asks the server for the centres, warehouses and articles that a transfer needs, and creates the
 * transfer. Every request carries the company of the centre in force. It keeps no results, so
 * callers such as TransferPlaces hold on to the lists themselves.
 */
import { inject, Injectable } from '@angular/core';

import { listOf } from '../../../domain/list';
import { segment } from '../../../domain/server/path';
import { Almacen, Restaurante } from '../../../models/centro';
import { Numeric } from '../../../models/numeric';
import { ArticleService } from '../../../services/articles/article.service';
import { WorkCentre } from '../../../services/centre/work-centre';
import { ApiService } from '../../../services/server/api.service';
import { ArticuloLeido, Trasvase } from './trasvase';

/** Transfers between the centres of the device's company. */
@Injectable({ providedIn: 'root' })
export class TrasvasesService {
  private readonly api = inject(ApiService);
  private readonly articles = inject(ArticleService);
  private readonly workCentre = inject(WorkCentre);

  /**
   * Includes the centre that sends: keeping origin and destination apart is left to
   * TransferPlaces.
   */
  async restaurantes(): Promise<Restaurante[]> {
    const query = { where: `empresa=${this.empresa}`, order_by: 'nombre' };
    return listOf(await this.api.get('api/ElementoGestion/Restaurante/all', query));
  }

  /** The warehouses of a restaurant that take part in transfers. */
  async almacenes(restaurante: string): Promise<Almacen[]> {
    // The condition leaves out warehouses marked "N", so a centre may well give an empty list, and
    // then no warehouse of it can be chosen.
    const query = {
      empresa: this.empresa,
      restaurante,
      where: 'permitir_introducir_trasvases_entre_centros!="N"',
      order_by: 'nombre',
    };
    return listOf(await this.api.get('api/ElementoGestion/Almacen/all', query));
  }

  /**
   * Names the fields wanted in return, among them unid_caja, which decides whether boxes are
   * counted.
   */
  articulo(code: string): Promise<ArticuloLeido> {
    return this.articles.codigoEan([this.empresa, code], {
      atributos_devolver: 'desc_corta,desc_front,unid_caja,codigo, desc_larga',
    });
  }

  /** Gives its number, if the server says it. What is sent twice is moved twice. */
  async crear(trasvase: Trasvase): Promise<{ numtrasv?: Numeric }> {
    // Company first, then the centre that sends; the destination travels only in the body.
    const codes = [this.empresa, trasvase.restaurante].map(segment).join('/');
    const path = `api/Stock/TrasvaseGeneroEntreCentros/${codes}`;
    // An empty reply becomes an empty object, because the page takes a missing result as not
    // created and would keep the lines.
    return (await this.api.post<{ numtrasv?: Numeric } | null>(path, trasvase)) ?? {};
  }

  /**
   * Read anew for each request, so a change of the centre in force counts from the next one on.
   */
  private get empresa(): string {
    return this.workCentre.inForce.empresa;
  }
}
