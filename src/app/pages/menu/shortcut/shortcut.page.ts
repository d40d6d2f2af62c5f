import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { PageHeader } from '../../../components/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { SETTING } from '../../../models/settings';
import { CurrentUser } from '../../../services/current-user';
import { EventsService, PageEvent } from '../../../services/events.service';
import { goBack } from '../../../services/go-back';
import { HelperService } from '../../../services/helper.service';
import { SettingsService } from '../../../services/settings.service';
import { WarehousesService } from '../../../services/warehouses.service';
import { embeddedAddress, messageText } from './embedded-page';

/** Shows a back-office page inside the app and does what it asks for. */
@Component({
  selector: 'app-shortcut',
  imports: [PageHeader, TextPipe],
  templateUrl: './shortcut.page.html',
  styleUrl: './shortcut.page.scss',
})
export default class ShortcutPage {
  private readonly currentUser = inject(CurrentUser);
  private readonly events = inject(EventsService);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly route = inject(ActivatedRoute);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly settings = inject(SettingsService);
  private readonly warehouses = inject(WarehousesService);

  protected readonly title = signal('');
  /** The page's address: "" without a warehouse to work in, nothing until that is known. */
  private readonly address = signal<string | undefined>(undefined);
  protected readonly source = computed(() => {
    const address = this.address();
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  async ionViewWillEnter(): Promise<void> {
    window.addEventListener('message', this.receive);
    const code = this.route.snapshot.paramMap.get('ID');
    const { shortcuts, nombre, password } = this.currentUser.user();
    const shortcut = shortcuts.find(({ idOpcionMenu }) => String(idOpcionMenu) === code);
    this.title.set(shortcut?.nombre_opcion ?? '');

    const restaurante = this.settings.value(SETTING.COD_RESTAURANTE) ?? '';
    const almacen = await this.warehouses.getAlmacen(restaurante);
    if (typeof almacen !== 'object') {
      this.address.set('');
      return;
    }
    const server = this.settings.value(SETTING.API_SERVER_URL) ?? '';
    this.address.set(
      embeddedAddress(
        shortcut?.url ?? '',
        server,
        {
          empresa: this.settings.value(SETTING.COD_EMPRESA) ?? '',
          restaurante,
          cliente: this.settings.value(SETTING.CENTRAL_ORDER_CLIENT_CODE) ?? '',
          almacen: almacen.almacen,
          in_tov_zantivo: 'true',
        },
        { nombre_usuario: nombre, password_usuario: password },
      ),
    );
  }

  ionViewWillLeave(): void {
    window.removeEventListener('message', this.receive);
  }

  /** Only the page that was opened here may ask for something, not where it may have led since. */
  private readonly receive = ({ source, origin, data }: MessageEvent<PageEvent | string | null>): void => {
    const address = this.address();
    if (!address || origin !== new URL(address).origin) return;
    if (source !== this.frame()?.nativeElement.contentWindow) return;

    const event = typeof data === 'object' && data?.action ? data : undefined;
    if (event) this.events.processEvent(event);
    if (data && event?.action !== 'MOVE') {
      this.helper.displayToast(messageText(event?.parameters ?? data));
    }
    void goBack(this.nav);
  };
}
