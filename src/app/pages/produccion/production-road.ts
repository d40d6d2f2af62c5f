import { inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { forAddress } from '../../domain/production';
import { chooseScale } from '../../modal/select-balanza/choose-scale';
import { Articulo } from '../../models/articulo';
import { Balanza } from '../../models/centro';
import { Produccion } from '../../models/produccion';
import { BalanzasService, WEIGH_ONLY } from '../../services/equipment/balanzas.service';
import { Overlays } from '../../services/screen/overlays';
import { ProductionResume } from './pause/production-resume';
import { askSealReading } from './seals/precintos/pesar-individualmente';
import { SetPrecintosSeleccionModal } from './seals/precintos/set-precintos-seleccion.modal';
import { LeerPesoBalanzaPage } from './weigh/leer-peso-balanza/leer-peso-balanza.page';

/** The browser's back must not lead to a page again that is ready to do the same once more. */
const IN_ITS_PLACE = { replaceUrl: true };

/** Leads a running production on: to its weighing or its sealed pieces, its validation, the menu. */
@Injectable({ providedIn: 'root' })
export class ProductionRoad {
  private readonly balanzas = inject(BalanzasService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly resuming = inject(ProductionResume);

  /** Weighs what is produced, on a scale that only weighs. It is validated then, unless it was left paused. */
  async weigh(
    production: Produccion,
    article: Articulo,
    balanza: Balanza,
    { detalles_fake = false } = {},
  ): Promise<void> {
    const is_clasificacion = article.lleva_precinto === 'S';
    const result = await this.overlays.open(LeerPesoBalanzaPage, {
      article,
      production,
      balanza,
      detalles_fake,
      is_clasificacion,
    });
    if (result?.needsScale) return this.weighElsewhere(production, article, detalles_fake);
    await (result?.production ? this.validate(result.production) : this.toMenu());
  }

  /** The same for one whose scale was left to others. */
  private async weighElsewhere(
    production: Produccion,
    article: Articulo,
    detalles_fake: boolean,
  ): Promise<void> {
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const scale = await chooseScale(this.overlays, balanzas_validas, { own: production });
    if (!scale) return this.toMenu();
    await this.resuming.resume({ ...production, pausada: 'S' }, scale);
    await this.weigh(production, article, scale, { detalles_fake });
  }

  /** The pieces of a selection production are read in a dialog that leads on by itself; the menu lies below. */
  async readSeals(
    produccion: Produccion,
    reading: Awaited<ReturnType<typeof askSealReading>>,
  ): Promise<void> {
    await this.toMenu();
    void this.overlays.open(SetPrecintosSeleccionModal, { produccion, ...reading });
  }

  /** To what it takes of each ingredient, to correct that. */
  async correctRawMaterial(production: Produccion): Promise<void> {
    const parameters = {
      article: JSON.stringify(production.articulo),
      produccion: JSON.stringify(forAddress(production)),
      is_edicion_materia_prima: 'true',
    };
    await this.nav.navigateForward(['/produccion/select-ingredients-production', parameters]);
  }

  async validate(production: Produccion): Promise<void> {
    const address = ['/end-production/validate-production', JSON.stringify(forAddress(production))];
    await this.nav.navigateRoot(address, IN_ITS_PLACE);
  }

  async toMenu(): Promise<void> {
    await this.nav.navigateRoot('/menu', IN_ITS_PLACE);
  }
}
