/*
 * Turns a page's request into a navigation inside the app. processEvent checks the request and
 * throws while its caller is still waiting; from there on the work is asynchronous. The article is
 * fetched for the company on duty, completed with the ids of article, restaurant and company, and
 * handed to the production page as JSON in the address.
 */
import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { ATRIBUTOS_ARTICULO } from '../../../domain/articles/article-attributes';
import { segment } from '../../../domain/server/path';
import { Articulo } from '../../../models/articulo';
import { Duty } from '../../../services/centre/duty';
import { ApiService } from '../../../services/server/api.service';

/** What a back-office page shown inside the app asks for. */
export interface PageEvent {
  action?: string;
  destination?: string;
  parameters?: { articulo?: string | number | null };
}

const PRODUCTION_PAGE = '/produccion/etiquetas-peso-articulo';

/** Carries out what embedded back-office pages ask for. */
@Injectable({ providedIn: 'root' })
export class EventsService {
  private readonly api = inject(ApiService);
  private readonly nav = inject(NavController);
  private readonly duty = inject(Duty);

  /** Fails at once when the request makes no sense; the production of an article opens a little later. */
  processEvent({ action, destination, parameters }: PageEvent): void {
    if (!action) throw new Error('No se ha informado el parámetro "action"');
    if (!destination) throw new Error('No se ha informado el parámetro "destination"');
    // Other actions are let through without effect, though they too must name a destination.
    if (action !== 'MOVE') return;
    if (destination !== PRODUCTION_PAGE) throw new Error('Se ha indicado una ruta no contemplada');
    // The validation runs before redirectToProduction starts, so its errors still reach the caller
    // of processEvent.
    void this.redirectToProduction(this.validateParamsProduction(parameters));
  }

  private validateParamsProduction(parameters: PageEvent['parameters']): string | number {
    if (!parameters) throw new Error('No se ha recibido parámetros necesarios para la producción');
    const { articulo } = parameters;
    // Told apart from 0, which goes on to the next check and is reported there with its value.
    if (articulo === undefined || articulo === null || articulo === '') {
      throw new Error('No se ha recibido datos del artículo en los parámetros necesario para la producción');
    }
    // Digits alone pass, so '-3', '2.5' and '12a' fail; '000' has the right form but is zero.
    if (!/^\d+$/.test(String(articulo)) || Number(articulo) === 0) {
      throw new Error(`No se ha recibido un código válido del artículo. (${articulo})`);
    }
    return articulo;
  }

  private async redirectToProduction(code: string | number): Promise<void> {
    const article = await this.getArticleData(code);
    if (!article) {
      throw new Error(
        `No se ha recuperado datos del artículo "${code}" para realizar la producción. ` +
          'Si ha seleccionado un artículo de baja, no es posible realizar la producción.',
      );
    }
    // The JSON is one segment of its own, so the router encodes a slash in it, as in "Croquetas
    // 1/2", instead of splitting there.
    await this.nav.navigateForward([PRODUCTION_PAGE, JSON.stringify(article)]);
  }

  private async getArticleData(code: string | number): Promise<Articulo | undefined> {
    // The code must have passed validateParamsProduction, as it becomes part of the condition:
    // '007' asks for 7.
    const { empresa_default, restaurante_default } = this.duty;
    const [article] = await this.api.get<Articulo[]>(
      `api/ElementoGestion/Articulo/${segment(empresa_default)}`,
      {
        where: `maeart.codigo = ${Number(code)}`,
        atributos_devolver: ` codigo, empresa, ${ATRIBUTOS_ARTICULO}`,
        solo_alta: false,
      },
    );
    // An empty answer leaves article undefined, which redirectToProduction reports as an error.
    // idArticulo keeps the code as it was sent, and idEmpresa is left out when the article has no
    // company.
    return (
      article && {
        ...article,
        idArticulo: code,
        idRestaurante: restaurante_default,
        ...(article.empresa && { idEmpresa: article.empresa }),
      }
    );
  }
}
