import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, Injector, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { ConnectionSign } from '../../../components/frame/connection-sign';
import { MessageBar } from '../../../components/frame/message-bar';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { SETTING } from '../../../models/settings';
import { AppWindow } from '../../../platform/app-window';
import { CurrentUser } from '../../../services/centre/current-user';
import { Duty } from '../../../services/centre/duty';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { WorkCentre } from '../../../services/centre/work-centre';
import { HeldRecords } from '../../../services/kept/held-records';
import { SendOnce } from '../../../services/kept/send-once';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Connection } from '../../../services/server/connection';
import { SettingsService } from '../../../services/settings.service';
import { DeviceService } from '../../../services/start/device.service';
import { Texts } from '../../../services/texts';
import { AreaWays } from './area-ways';
import { ShortcutTiles } from './shortcut-tiles';
import { Feature, FEATURES, hasPage, LAST_FEATURES, TaskWork } from './tiles';
import { WaitingChanges } from './waiting-changes';

/** What was chosen for the last feature and must not reach into the next one. */
const CHOICES = [
  SETTING.TASKS_USER,
  SETTING.ORDER_USER,
  SETTING.ORDER_USER_OPTION,
  SETTING.ORDER_USER_NEXT,
  SETTING.ORDER_USER_CENTER,
];

/** The home screen: who works where, and a tile for everything that the user may open. */
@Component({
  selector: 'app-menu',
  imports: [AreaWays, ConnectionSign, Icon, MessageBar, NgTemplateOutlet, TextPipe, WaitingChanges],
  templateUrl: './menu.page.html',
  styleUrls: ['./areas.scss', './menu.page.scss'],
})
export default class MenuPage {
  private readonly appWindow = inject(AppWindow);
  private readonly connection = inject(Connection);
  private readonly currentUser = inject(CurrentUser);
  private readonly device = inject(DeviceService);
  private readonly duty = inject(Duty);
  private readonly heldRecords = inject(HeldRecords);
  private readonly helper = inject(HelperService);
  private readonly injector = inject(Injector);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly sendOnce = inject(SendOnce);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly warehouses = inject(WarehousesService);
  private readonly workCentre = inject(WorkCentre);

  protected readonly userName = computed(
    () => this.currentUser.isAuthenticated() && this.currentUser.user().nombre,
  );
  /** The working warehouse's name: "" when there is none, nothing until that is known. */
  protected readonly nombre_almacen = computed(() => {
    const almacen = this.warehouses.almacen();
    if (almacen) return almacen.nombre ?? '-';
    return this.isWarehouseKnown() ? '' : undefined;
  });
  private readonly isWarehouseKnown = signal(false);
  /** The user chooses the warehouse, unless they work in another restaurant than the device's. */
  protected readonly pedirAlmacen = computed(
    () => this.settings.value(SETTING.ALMACEN_SELECCIONADO) === '*' && this.duty.isAtDevice(),
  );
  protected readonly deviceConfig = computed(() => this.duty.inForce().device);
  protected readonly version = signal('');
  /** The day's audit tasks are on the device. */
  private readonly holdsTasks = computed(() => this.settings.value(SETTING.OFFLINE_DATA_KEY) === true);

  private readonly shortcuts = new ShortcutTiles();
  protected readonly tiles = computed(() => [
    ...this.open(FEATURES),
    ...this.shortcuts.tiles(),
    ...this.open(LAST_FEATURES),
  ]);
  /** Whoever can send the tasks stays until they have; anybody else gives way to somebody who can. */
  protected readonly mustSend = computed(
    () => this.holdsTasks() && this.open(LAST_FEATURES).some(({ work }) => work === 'push'),
  );
  /** Those that have tiles, in the order of the menu. */
  protected readonly areas = computed(() => [...new Set(this.tiles().map(({ area }) => area))]);
  private readonly ways = viewChild.required(AreaWays);

  async ionViewWillEnter(): Promise<void> {
    if (!this.settings.value(SETTING.API_SERVER_URL)) {
      this.go('wizard');
      return;
    }
    void this.settings.setValues({
      ...Object.fromEntries(CHOICES.map((key) => [key, undefined])),
      [SETTING.OPEN_CHAPTER_TYPES_MODAL]: true,
    });
    this.workCentre.resetEmpresaRestaurante();
    void this.device.getVersion().then((version) => this.version.set(version));
    await this.nameWarehouse();
    if (this.holdsTasks()) void this.loadTaskPages().catch(() => undefined);
    if (!this.userName()) return;
    void this.heldRecords.freeLeftOver();
    await this.sendOnce.recall();
  }

  ionViewDidEnter(): void {
    this.ways().measure();
    const { paramMap, queryParamMap } = this.route.snapshot;
    const name = 'is_warehouse_selected';
    const isChosen = paramMap.get(name) || queryParamMap.get(name);
    // Without a network there is nothing to choose from, and where tasks are held it may be gone unnoticed.
    const canChoose = !this.holdsTasks() && !this.connection.isLost();
    if (this.pedirAlmacen() && !isChosen && canChoose) this.go('warehouse-selection');
    void this.shortcuts.checkIcons();
  }

  protected openTile({ work, address }: { work?: TaskWork; address: string }): void {
    if (work) void this.doTaskWork(work);
    else this.go(address);
  }

  private readonly doTaskWork = oneAtATime(async (work: TaskWork) => {
    const tiles = await this.overlays.loading('A:LOADING', this.loadTaskTiles);
    await tiles[work]();
  });

  /** Most menus are left for something else. */
  private readonly loadTaskTiles = async () => this.injector.get((await import('./task-tiles')).TaskTiles);

  /** After a start of the app they aren't here yet, and there may soon be no network. */
  private async loadTaskPages(): Promise<void> {
    await (await this.loadTaskTiles()).loadPages();
  }

  protected go(address: string): void {
    void this.nav.navigateForward(`/${address}`);
  }

  protected openLogin(): void {
    if (this.mustSend()) {
      this.helper.displayToast('BLOCK_LOGIN');
    } else {
      this.go('login');
    }
  }

  protected async closeApp(): Promise<void> {
    const wantsToLeave = await this.overlays.confirm({
      header: 'EXIT_APP',
      message: 'DO_YOU_WANT_TO_EXIT',
    });
    if (wantsToLeave && !this.appWindow.close()) {
      this.helper.displayToast('CLOSE_WINDOW_YOURSELF', { color: 'primary' });
    }
  }

  /** The features that the user may open and whose page is there. */
  private open(features: readonly Feature[]) {
    return features
      .filter(({ code, address }) => this.currentUser.holds(code) && hasPage(address, this.router.config))
      .map((feature) => ({
        ...feature,
        label: this.texts.get(feature.label),
        icon: feature.work === 'today' && this.holdsTasks() ? 'planner-offline' : feature.icon,
      }));
  }

  /** People wait for the first name alone: on a bad line it may take minutes, and no tile needs it. */
  private async nameWarehouse(): Promise<void> {
    const isNamed = this.nombre_almacen() !== undefined;
    const naming = this.resolveWarehouse();
    // The header has a sign for a line that is gone.
    if (this.connection.isLost()) naming.catch(() => undefined);
    else if (!isNamed) await this.overlays.loading('LOADING_DATA', () => naming);
  }

  /** Each visit puts the configured warehouse back in force. */
  private async resolveWarehouse(): Promise<void> {
    await this.warehouses.getAlmacenSeleccionadoOConfigurado(this.duty.restaurante_default, false);
    this.isWarehouseKnown.set(true);
  }
}
