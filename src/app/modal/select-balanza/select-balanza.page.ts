import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { Choice } from '../../components/fields/choice';
import { PageHeader } from '../../components/frame/page-header';
import { Icon } from '../../components/icon';
import { TextPipe } from '../../components/text.pipe';
import { listOf } from '../../domain/list';
import { Balanza } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { Dialog, DialogFrame } from '../../services/screen/dialog';
import { goBack } from '../../services/screen/go-back';
import { SettingsService } from '../../services/settings.service';

/** Asks which scale to weigh on. Closes with {`balanza`: the scale}, or with nothing. */
@Component({
  selector: 'app-select-balanza',
  imports: [Choice, Icon, IonContent, PageHeader, TextPipe],
  templateUrl: './select-balanza.page.html',
  styleUrl: './select-balanza.page.scss',
})
export default class SelectBalanzaPage extends Dialog<{ balanza: Balanza }> {
  static readonly frame: DialogFrame = { label: 'SELECT_BALANZA' };

  private readonly nav = inject(NavController);
  private readonly settings = inject(SettingsService);

  /** The scales to choose from; without any, all those of the centre. */
  readonly balanzas_validas = input<Balanza[] | null>();

  protected readonly balanzas = computed(() => {
    const valid = listOf<Balanza>(this.balanzas_validas());
    return valid.length ? valid : listOf<Balanza>(this.settings.value(SETTING.BALANZAS));
  });

  protected setSelectedBalanza(balanza: Balanza): void {
    void this.leave({ balanza });
  }

  protected readonly leave = (choice?: { balanza: Balanza }): Promise<void> =>
    this.isPage ? goBack(this.nav) : this.close(choice);
}
