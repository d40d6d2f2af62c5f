/*
 * Holds the header over the pages that start a production and keeps it in step with them. The kind
 * is read once, from the route data of the first child, when the frame is created. Each page that
 * opens below is stored in a signal, from which the title and the group in sight are computed. The
 * address is followed separately, through the router's events, to work out the other way of
 * selecting an article.
 */
import { Component, computed, inject, Signal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { NavController } from '@ionic/angular/nav-controller';
import { filter, map } from 'rxjs';

import { PageHeader } from '../../components/frame/page-header';
import { Icon } from '../../components/icon';
import { TextPipe } from '../../components/text.pipe';
import { Grupo } from '../../models/articulo';
import { SETTING } from '../../models/settings';
import { TextKey } from '../../models/texts';
import { CurrentUser } from '../../services/centre/current-user';
import { goBack } from '../../services/screen/go-back';
import { SettingsService } from '../../services/settings.service';
import { Texts } from '../../services/texts';
import { kindOf, otherSelection } from './start/article-selections';

/**
 * Both fields are optional, so a page with neither still fits and leaves the title to the kind.
 */
interface ChildPage {
  /** The group in sight, on a page that shows groups. */
  groupSelect?: Signal<Grupo | undefined>;
  /** In place of what the person came for. */
  title?: TextKey;
}

/** The frame of a production's start: its header stays while the pages below change. */
@Component({
  selector: 'app-produccion',
  imports: [Icon, IonButton, IonRouterOutlet, PageHeader, TextPipe],
  templateUrl: './produccion.page.html',
  styleUrl: './produccion.page.scss',
})
export default class ProduccionPage {
  private readonly nav = inject(NavController);
  private readonly router = inject(Router);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);

  /** What the person came for; the pages after the selection don't tell any more. */
  private readonly kind = kindOf(inject(ActivatedRoute).snapshot.firstChild?.data);
  /**
   * Starts as an empty object, so the title can be computed before any page has been stored.
   */
  private readonly child = signal<ChildPage>({});
  /**
   * Reads two signals, the page and the group inside it, so the title follows a change of either.
   */
  private readonly group = computed(() => this.child().groupSelect?.());
  /**
   * Starts from the current address, since events that came before the subscription aren't
   * repeated. The address after redirects counts: "/produccion" itself leads on to the visual
   * selection.
   */
  private readonly address = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(({ urlAfterRedirects }) => urlAfterRedirects),
    ),
    { initialValue: this.router.url },
  );

  /**
   * A title of the page wins over that of the kind, and the group is added behind: one named
   * "Panes" gives an ending of " - Panes".
   */
  protected readonly title = computed(() => {
    const group = this.group();
    return this.texts.get(this.child().title ?? this.kind.title) + (group ? ` - ${group.nombre}` : '');
  });
  protected readonly askEmployeeSelection = computed(() =>
    this.settings.value(SETTING.ASK_EMPLOYEE_SELECTION),
  );
  protected readonly permitir_usar_lupa = inject(CurrentUser).permitirBuscarLupa;
  protected readonly otherSelection = computed(() => otherSelection(this.address()));

  /**
   * Has to go through the signal: a plain field would change without the title being computed
   * again.
   */
  protected onActivate(child: ChildPage): void {
    this.child.set(child);
  }

  /**
   * An arrow function in a field, so it can be handed over as a value and still find its nav.
   */
  protected readonly goBack = () => goBack(this.nav);

  protected goToHome(): void {
    void this.nav.navigateBack('/menu');
  }

  protected goTo(address: string): void {
    void this.nav.navigateForward(address);
  }
}
