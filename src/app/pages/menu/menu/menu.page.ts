import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { ConnectionSign } from '../../../components/connection-sign';
import { Icon } from '../../../components/icon';
import { MessageBar } from '../../../components/message-bar';
import { TextPipe } from '../../../components/text.pipe';
import { WaitingChanges } from '../../../components/waiting-changes';
import { SETTING } from '../../../models/settings';
import { AppWindow } from '../../../platform/app-window';
import { CurrentUser } from '../../../services/current-user';
import { DeviceService } from '../../../services/device.service';
import { HelperService } from '../../../services/helper.service';
import { Overlays } from '../../../services/overlays';
import { SendOnce } from '../../../services/send-once';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { WarehousesService } from '../../../services/warehouses.service';
import { WorkCentre } from '../../../services/work-centre';
import { Feature, FEATURES, hasPage, LAST_FEATURES } from './tiles';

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
  imports: [ConnectionSign, Icon, MessageBar, NgTemplateOutlet, TextPipe, WaitingChanges],
  templateUrl: './menu.page.html',
  styleUrl: './menu.page.scss',
})
export default class MenuPage {
  private readonly appWindow = inject(AppWindow);
  private readonly currentUser = inject(CurrentUser);
  private readonly device = inject(DeviceService);
  private readonly helper = inject(HelperService);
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
  protected readonly nombre_almacen = signal<string | undefined>(undefined);
  /** The user chooses the warehouse. */
  protected readonly pedirAlmacen = computed(() => this.settings.value(SETTING.ALMACEN_SELECCIONADO) === '*');
  protected readonly deviceConfig = computed(() => this.settings.value(SETTING.DEVICE_CONFIG));
  protected readonly version = signal('');

  protected readonly tiles = computed(() => [
    ...this.open(FEATURES),
    ...this.shortcuts(),
    ...this.open(LAST_FEATURES),
  ]);
  private readonly shortcuts = computed(() =>
    this.currentUser.user().shortcuts.map(({ idOpcionMenu, nombre_opcion, icono }) => ({
      label: nombre_opcion,
      icon: icono && this.hasIcon(icono) ? icono : 'shortcut',
      address: `shortcut/${encodeURIComponent(idOpcionMenu)}`,
      area: 'tertiary',
    })),
  );
  /** The icons as the browser has loaded them for the tiles; nothing before that. */
  private readonly sprite = signal<string | undefined>(undefined);

  async ionViewWillEnter(): Promise<void> {
    if (!this.settings.value(SETTING.API_SERVER_URL)) {
      this.go('wizard');
      return;
    }
    void this.settings.setValues({
      ...Object.fromEntries(CHOICES.map((key) => [key, undefined])),
      [SETTING.OPEN_CHAPTER_TYPES_MODAL]: true,
    });
    void this.workCentre.resetEmpresaRestaurante();
    void this.device.getVersion().then((version) => this.version.set(version));
    await this.overlays.loading('LOADING_DATA', () => this.resolveWarehouse());
    if (this.userName()) await this.sendOnce.recall();
  }

  ionViewDidEnter(): void {
    const { paramMap, queryParamMap } = this.route.snapshot;
    const name = 'is_warehouse_selected';
    if (this.pedirAlmacen() && !paramMap.get(name) && !queryParamMap.get(name))
      this.go('warehouse-selection');
    if (!this.sprite() && this.shortcuts().length) void this.readSprite();
  }

  protected go(address: string): void {
    void this.nav.navigateForward(`/${address}`);
  }

  protected openLogin(): void {
    if (this.settings.value(SETTING.OFFLINE_DATA_KEY)) {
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
      .map((feature) => ({ ...feature, label: this.texts.get(feature.label) }));
  }

  /** A shortcut may name an icon that the app lacks. */
  private hasIcon(file: string): boolean {
    return this.sprite()?.includes(`id="${file.replace(/\.svg$/, '')}"`) ?? true;
  }

  private async readSprite(): Promise<void> {
    const reply = await fetch('assets/icons.svg', { cache: 'force-cache' }).catch(() => undefined);
    if (reply?.ok) this.sprite.set(await reply.text());
  }

  /** Each visit puts the configured warehouse back in force. */
  private async resolveWarehouse(): Promise<void> {
    const restaurante = this.settings.value(SETTING.COD_RESTAURANTE);
    const almacen = await this.warehouses.getAlmacenSeleccionadoOConfigurado(restaurante, false);
    this.nombre_almacen.set(typeof almacen === 'object' ? (almacen.nombre ?? '-') : '');
  }
}
