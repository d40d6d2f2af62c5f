import { inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { SETTING } from '../../models/settings';
import { CurrentUser } from '../../services/centre/current-user';
import { goBack } from '../../services/screen/go-back';
import { HelperService } from '../../services/screen/helper.service';
import { SettingsService } from '../../services/settings.service';
import { embeddedAddress, messageText } from './embedded-address';

/** A visit to a back-office page: it opens as the settings are then, and ends with what the page tells. */
export class EmbeddedVisit {
  private readonly currentUser = inject(CurrentUser);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly settings = inject(SettingsService);

  private readonly current = signal<string | undefined>(undefined);
  /** It holds the password: it is for the frame alone. */
  readonly address = this.current.asReadonly();

  begin(page: string, query: Parameters<typeof embeddedAddress>[2], server?: string): void {
    const own = this.settings.value(SETTING.API_SERVER_URL) ?? '';
    this.current.set(embeddedAddress(page, server || own, query, this.currentUser.user()));
  }

  end(): void {
    this.current.set(undefined);
  }

  /** Good news or bad, nobody can tell: it stays until it has been read. */
  readonly tell = (message: unknown): void => {
    if (message) this.helper.displayToast(messageText(message), { color: 'primary', closable: true });
    void goBack(this.nav);
  };
}
