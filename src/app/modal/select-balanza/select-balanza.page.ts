import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { Choice } from '../../components/fields/choice';
import { PageHeader } from '../../components/frame/page-header';
import { Icon } from '../../components/icon';
import { TextPipe } from '../../components/text.pipe';
import { listOf } from '../../domain/list';
import { oneAtATime } from '../../domain/one-at-a-time';
import { Balanza } from '../../models/centro';
import { ClaveProduccion, Produccion } from '../../models/produccion';
import { SETTING } from '../../models/settings';
import { heldBy, HeldScales } from '../../services/equipment/held-scales';
import { Dialog, DialogFrame } from '../../services/screen/dialog';
import { goBack } from '../../services/screen/go-back';
import { SettingsService } from '../../services/settings.service';
import { ScaleTakeover, whose } from './scale-takeover';

/**
 * Asks which scale to weigh on, and says what is being weighed on each. Closes with {`balanza`: the scale}, or with
 * nothing.
 */
@Component({
  selector: 'app-select-balanza',
  imports: [Choice, Icon, IonContent, PageHeader, TextPipe],
  templateUrl: './select-balanza.page.html',
  styleUrl: './select-balanza.page.scss',
})
export default class SelectBalanzaPage extends Dialog<{ balanza: Balanza }> implements OnInit {
  static readonly frame: DialogFrame = { label: 'SELECT_BALANZA' };

  private readonly nav = inject(NavController);
  private readonly scales = inject(HeldScales);
  private readonly settings = inject(SettingsService);
  private readonly takeover = inject(ScaleTakeover);

  /** The scales to choose from; without any, all those of the centre. */
  readonly balanzas_validas = input<Balanza[] | null>();

  /** The production that is to be weighed. */
  readonly own = input<ClaveProduccion | undefined>();
  /** The scale is used some time after this choice. */
  readonly isForLater = input<boolean>();

  private readonly weighed = signal<readonly Produccion[]>([]);
  protected readonly balanzas = computed(() => {
    const valid = listOf<Balanza>(this.balanzas_validas());
    return valid.length ? valid : listOf<Balanza>(this.settings.value(SETTING.BALANZAS));
  });

  /** People may choose before they know: they are asked then. */
  ngOnInit(): void {
    void this.scales.productions().then(
      (weighed) => this.weighed.set(weighed),
      () => undefined,
    );
  }

  protected readonly use = (balanza: Balanza): string =>
    heldBy(this.weighed(), balanza, this.own()).map(whose).join(', ');

  protected readonly setSelectedBalanza = oneAtATime(async (balanza: Balanza) => {
    if (this.isForLater() || (await this.takeover.take(balanza, this.own()))) await this.leave({ balanza });
  });

  protected readonly leave = (choice?: { balanza: Balanza }): Promise<void> =>
    this.isPage ? goBack(this.nav) : this.close(choice);
}
