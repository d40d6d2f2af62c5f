/*
 * Lets people choose a zone of a restaurant, keeps it as a setting and goes on to the page named
 * in the address. Entering the page or choosing a restaurant asks for its zones; a chosen zone, or
 * an empty reply, leads to `save`, which stores and navigates. These steps share `begin`: each
 * call makes the earlier ones out of date, so a late reply changes nothing. On the way to the menu
 * the chapters are fetched first.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { Choice } from '../../../components/fields/choice';
import { RestaurantField } from '../../../components/fields/restaurant-field';
import { PageHeader } from '../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { restaurantAt } from '../../../domain/restaurant-at';
import { Restaurante, Zona } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { AuditService } from '../../../services/audit/audit.service';
import { CurrentUser } from '../../../services/centre/current-user';
import { WorkCentre } from '../../../services/centre/work-centre';
import { newest } from '../../../services/newest';
import { SettingsService } from '../../../services/settings.service';
import { TovAuditService } from '../tov-audit.service';
import { ZoneRoad } from './zone-road';

/** Asks in which part of a restaurant the audit tasks are going to be done. One without zones is passed by. */
@Component({
  selector: 'app-zone-selection',
  imports: [Choice, IonButton, IonContent, LoadAgain, PageHeader, RestaurantField, TextPipe],
  templateUrl: './zone-selection.page.html',
  styleUrl: './zone-selection.page.scss',
})
export default class ZoneSelectionPage {
  private readonly audit = inject(AuditService);
  private readonly currentUser = inject(CurrentUser);
  private readonly nav = inject(NavController);
  private readonly settings = inject(SettingsService);
  private readonly tovAudit = inject(TovAuditService);
  private readonly workCentre = inject(WorkCentre);

  private readonly page = inject(ActivatedRoute).snapshot.params['page'] as ZoneRoad;
  /** The tasks are to be taken along, of the restaurant that was chosen for that. */
  protected readonly taken =
    this.settings.value(SETTING.TASKS_ROOT) !== true && this.settings.value(SETTING.TASKS_RESTAURANTE);

  /**
   * Fields are set from top to bottom, so `taken` and the injected services that this reads have
   * to stand above it.
   */
  protected readonly restaurante = signal(this.taken || this.getRestauranteFromSettings());
  /** None until they have arrived. */
  protected readonly zonas = signal<readonly Zona[] | undefined>(undefined);
  protected readonly selectedZone = signal<Zona | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();

  private readonly begin = newest();
  /** Whoever comes back from there isn't sent away again. */
  private passedBy?: Restaurante;

  async ionViewWillEnter(): Promise<void> {
    // Ionic keeps a page that lies under the next one, so on coming back the zone picked last
    // would still be selected.
    this.selectedZone.set(undefined);
    await this.filterZones();
  }

  /** What is still on its way then leads nowhere. */
  ionViewWillLeave(): void {
    this.begin();
  }

  protected async selectRestaurant(restaurante: Restaurante): Promise<void> {
    this.restaurante.set(restaurante);
    // A choice by hand counts anew: even the restaurant passed by before is passed by again if it
    // has no zones.
    this.passedBy = undefined;
    await this.filterZones();
  }

  protected async filterZones(): Promise<void> {
    const isNewest = this.begin();
    const { empresa, codigo: restaurante } = this.restaurante();
    const { tipo_usuario = '' } = this.currentUser.user().data;
    this.zonas.set(undefined);
    const zonas = await this.pageLoad.run('A:LOADING_ZONES', () =>
      this.tovAudit.getZones({
        ...{ empresa, restaurante, tipo_usuario },
        ...{ offset: 0, limit: 150, active_only: true },
      }),
    );
    // The page may have been left, or another restaurant chosen, during the wait; going on would
    // show the wrong zones or navigate from elsewhere.
    if (!isNewest()) return;
    // The first empty reply for a restaurant goes on without a zone. On coming back `passedBy` is
    // that same object, so the empty list is shown and the person can choose another restaurant.
    if (zonas.length || this.passedBy === this.restaurante()) {
      this.zonas.set(zonas);
      return;
    }
    // Noted before `save` navigates, because the next entering compares with it.
    this.passedBy = this.restaurante();
    try {
      await this.save();
    } finally {
      this.zonas.set(zonas); // for who could not go on
    }
  }

  protected readonly selectZone = oneAtATime(async (zona: Zona) => {
    this.selectedZone.set(zona);
    await this.save(zona);
  });

  protected readonly save = oneAtATime(async (zona?: Zona) => {
    // Also outdates a request for zones that is still under way, so that its reply can't set off a
    // second `save`.
    const isNewest = this.begin();
    const { empresa, codigo } = this.restaurante();
    // Set without a zone as well: undefined takes the place of one chosen earlier. The address
    // below carries only company and restaurant.
    await this.settings.setValue(SETTING.TASKS_ZONE, zona);
    if (this.page !== 'menu') {
      await this.nav.navigateForward([`/${this.page}`, empresa, codigo]);
      return;
    }
    const { tipo_usuario = '' } = this.currentUser.user().data;
    await this.audit.getChapters(this.restaurante(), tipo_usuario, zona?.codigo ?? null);
    // Whoever left the page while the chapters were loading isn't pulled to the menu.
    if (isNewest()) await this.nav.navigateBack('/menu');
  });

  /** The device's; for who doesn't work there, the first of their own. */
  private getRestauranteFromSettings(): Restaurante {
    const { restaurantes } = this.currentUser.user();
    const { empresa = '', restaurante: codigo = '' } = this.workCentre.inForce;
    const device = restaurantAt(restaurantes, this.workCentre.inForce);
    // For a user without restaurants one is made up from the codes of the work centre, with no
    // name, so that the signal has a value from the start.
    return device ?? restaurantes[0] ?? { empresa, codigo, nombre: '' };
  }
}
