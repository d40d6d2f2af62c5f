import { ErrorHandler, inject, Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { shownLot } from '../../../../domain/production';
import { LeerPesoBalanzaPage } from '../../../../modal/leer-peso-balanza/leer-peso-balanza.page';
import { askSealReading } from '../../../../modal/precintos/pesar-individualmente';
import { SetPrecintosSeleccionModal } from '../../../../modal/precintos/set-precintos-seleccion.modal';
import { Balanza } from '../../../../models/centro';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { WEIGH_ONLY } from '../../../../services/balanzas.service';
import { DONE, HelperService } from '../../../../services/helper.service';
import { Overlays } from '../../../../services/overlays';
import { ProduccionService } from '../../../../services/produccion.service';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { Visit } from '../visit';

/** Leads from a production that has just been started to its weighing, its validation or the menu. */
@Injectable({ providedIn: 'root' })
export class AfterStart {
  private readonly errors = inject(ErrorHandler);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** Never fails: the production runs, whatever goes wrong here, and the menu leads to it. */
  async goOn(production: Produccion, visit: Visit, pausada: boolean): Promise<void> {
    try {
      await this.next(production, visit, pausada);
    } catch (error) {
      this.errors.handleError(error);
      await this.toMenu();
    }
  }

  private async next(production: Produccion, visit: Visit, pausada: boolean): Promise<unknown> {
    const isWithoutWeighing = visit.article.lleva_etiqueta_peso === 'B';
    if (!isWithoutWeighing) this.tellStarted(production, visit);
    if (pausada) return this.toMenu();
    if (visit.isSeleccion) return this.openLecturaPrecintoSeleccion(production, visit);
    if (visit.scale?.clase === WEIGH_ONLY) {
      const ended = await this.showLeerPesoBalanza(production, visit);
      return ended ? this.validate(ended) : this.toMenu();
    }
    if (!isWithoutWeighing) return this.nav.navigateForward('/menu', IN_ITS_PLACE);

    const current = await this.reload(production);
    if (current) return this.validate(current);
    this.tellStarted(production, visit);
    return this.toMenu();
  }

  /** The next page opens meanwhile, so the message stands where that one has nothing to tap or read at first. */
  tellStarted(production: Produccion, { scale }: Visit): void {
    void this.helper.displayToast(startedMessage(production, scale), { ...DONE, topic: 'started' });
  }

  /** Weighs what is produced. Gives the production when it was ended there, not when it was paused. */
  private async showLeerPesoBalanza(production: Produccion, visit: Visit): Promise<Produccion | undefined> {
    const { article, scale: balanza } = visit;
    const is_clasificacion = article.lleva_precinto === 'S';
    const result = await this.overlays.open<{ production?: Produccion } | false>(
      LeerPesoBalanzaPage,
      { article, production, balanza, estado: 0, is_clasificacion },
      { label: 'WEIGHT-SCALE', cssClass: 'modal-fullscreen' },
    );
    return result ? result.production : undefined;
  }

  /** The pieces of a selection production are read in a dialog that leads on by itself; the menu lies below. */
  private async openLecturaPrecintoSeleccion(produccion: Produccion, visit: Visit): Promise<void> {
    const reading = await askSealReading(this.overlays, visit.balanzas_solo_peso);
    const { selected_balanza } = reading;
    if (selected_balanza) void this.settings.setValue(SETTING.SELECTED_BALANZA, selected_balanza);
    await this.toMenu();
    void this.overlays.open(
      SetPrecintosSeleccionModal,
      { produccion, ...reading },
      { label: 'LEER_PRECINTO', cssClass: 'modal-fullscreen' },
    );
  }

  /** The production with its details; nothing when it can't be read, which the person is told. */
  private reload(production: Produccion): Promise<Produccion | undefined> {
    const read = () => this.producciones.leer(production);
    return this.overlays.loading(this.texts.get('GETTING_PRODUCTION_DATA'), read).catch((error: unknown) => {
      this.errors.handleError(error);
      return undefined;
    });
  }

  private validate(production: Produccion): Promise<boolean> {
    return this.nav.navigateRoot(
      ['/end-production/validate-production', JSON.stringify(production)],
      IN_ITS_PLACE,
    );
  }

  private toMenu(): Promise<boolean> {
    return this.nav.navigateRoot('/menu', IN_ITS_PLACE);
  }
}

/** The browser's back must not lead to the page again, ready to start the same once more. */
const IN_ITS_PLACE = { replaceUrl: true };

function startedMessage(production: Produccion, scale: Balanza | undefined): string {
  const where = scale ? ` EN LA BALANZA "${scale.nombre}" (Cód.${scale.codigo})` : '';
  return `LA PRODUCCIÓN HA SIDO INICIADA${where} CON EL NÚMERO DE LOTE "${shownLot(production)}"`;
}
