/*
 * Two signals, filled from the current user, hold the name and password being typed. Logging in
 * trims both, hands them to the user service and opens the menu only if that reports success; the
 * pending orders are looked at last, once the navigation is over. Logging out empties both signals
 * before it calls the service.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { Typing } from '../../../components/fields/typing';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { CurrentUser } from '../../../services/centre/current-user';
import { UserService } from '../../../services/centre/user.service';
import { newest } from '../../../services/newest';
import { HelperService } from '../../../services/screen/helper.service';

/** Logs a person in on the device, and out of it. */
@Component({
  selector: 'app-login',
  imports: [Icon, IonButton, IonContent, IonFooter, PageHeader, TextPipe, Typing],
  templateUrl: './login.page.html',
  styleUrl: './login.page.scss',
})
export default class LoginPage {
  private readonly currentUser = inject(CurrentUser);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly users = inject(UserService);

  private readonly begin = newest();

  /**
   * Read once, when the page is created: a later change of the user doesn't reach the fields.
   */
  protected readonly name = signal(this.currentUser.user().nombre);
  protected readonly pass = signal(this.currentUser.user().password);
  protected readonly isNameMissing = signal(false);

  protected readonly login = oneAtATime(async (nameField: HTMLInputElement) => {
    const nombre = this.name().trim();
    // Set on each attempt, so that a name given after a failed one clears the mark. Blanks alone,
    // such as "  ", trim to "" and count as missing; an empty password is passed on as it is.
    this.isNameMissing.set(!nombre);
    if (!nombre) {
      nameField.focus();
      return;
    }
    // Puts the phone's keyboard away.
    (document.activeElement as HTMLElement | null)?.blur();
    // Taken once there is a name, so that doLogin can ask whether this attempt still counts.
    const isWanted = this.begin();
    if (!(await this.users.doLogin({ nombre, password: this.pass().trim() }, isWanted))) return;
    await this.nav.navigateRoot('/menu', { replaceUrl: true }); // back must not lead here again
    await this.users.verifyIfPendingOrders();
  });

  /** Whoever turns away has thought better of it. */
  ionViewWillLeave(): void {
    this.begin();
  }

  protected async logout(): Promise<void> {
    this.name.set('');
    this.pass.set('');
    await this.users.logout();
    this.helper.displayToast('LOGGED_OUT', { color: 'secondary' });
  }
}
