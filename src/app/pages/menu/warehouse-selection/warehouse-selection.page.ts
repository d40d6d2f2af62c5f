/*
 * On each entry the page loads the warehouses and keeps those whose code stands in the
 * comma-separated AVAILABLE_WAREHOUSES setting. If none is left, it asks whether to go to the
 * wizard. A choice is written to the settings, and then the menu opens with a parameter that says
 * the question has been answered.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { Choice } from '../../../components/fields/choice';
import { PageHeader } from '../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { Almacen } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { UserService } from '../../../services/centre/user.service';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';

const NO_WAREHOUSE = 'No se ha encontrado ningún almacén.';
const CONFIGURE = 'Configurar';

/** Asks in which of the device's warehouses the work is done. */
@Component({
  selector: 'app-warehouse-selection',
  imports: [Choice, IonButton, IonContent, IonFooter, LoadAgain, PageHeader, TextPipe],
  templateUrl: './warehouse-selection.page.html',
})
export default class WarehouseSelectionPage {
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly users = inject(UserService);
  private readonly warehouses = inject(WarehousesService);

  /** None until they have arrived. */
  protected readonly almacenes = signal<readonly Almacen[] | undefined>(undefined);
  protected readonly selected = signal<Almacen | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();
  protected readonly noWarehouse = NO_WAREHOUSE;
  protected readonly configure = CONFIGURE;

  async ionViewWillEnter(): Promise<void> {
    // A load that rejects ends the method here, so a failure doesn't lead to the question about
    // missing warehouses below.
    const all = await this.pageLoad.run('LOADING_DATA', () => this.warehouses.getAlmacenes());
    // The codes are compared as whole strings: with "1,12" the warehouses 1 and 12 are offered,
    // but not 2. A blank after a comma would become part of the code and match nothing.
    const offered = (this.settings.value(SETTING.AVAILABLE_WAREHOUSES) ?? '').split(',');
    this.almacenes.set(all.filter(({ almacen }) => offered.includes(String(almacen))));
    if (!this.almacenes()?.length) await this.offerConfiguration();
  }

  protected async selectWarehouse(almacen: Almacen): Promise<void> {
    this.selected.set(almacen);
    // Neither this nor the check after it is awaited, so the menu may open before they have
    // finished.
    void this.settings.setValue(SETTING.ALMACEN_SELECCIONADO_USUARIO, almacen);
    void this.users.checkMacrogroup();
    // With this parameter the menu doesn't ask again.
    await this.nav.navigateForward(['/menu', { is_warehouse_selected: true }]);
  }

  protected async openWizard(): Promise<void> {
    await this.nav.navigateForward('/wizard');
  }

  /**
   * Whoever declines stays on the page with its empty list, and is asked again on the next entry
   * if there is still no warehouse.
   */
  private async offerConfiguration(): Promise<void> {
    const question = { header: 'SIN ALMACENES', message: NO_WAREHOUSE, yes: CONFIGURE };
    if (await this.overlays.confirm(question)) await this.openWizard();
  }
}
