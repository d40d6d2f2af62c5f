import { inject, Injectable } from '@angular/core';

import { SETTING } from '../../models/settings';
import { ItemSizeService, ThemeService } from '../screen/theme.service';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';

/** The look and the language that this device was given. */
@Injectable({ providedIn: 'root' })
export class ChosenLook {
  private readonly itemSize = inject(ItemSizeService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly theme = inject(ThemeService);

  /** As the settings in memory say; resolves once the language is there. */
  show(): Promise<void> {
    this.theme.toggleTheme(this.settings.value(SETTING.THEME) || 'auto');
    this.itemSize.toggleSize(this.settings.value(SETTING.ICON_SIZE) || 'small');
    return this.texts.use(this.settings.value(SETTING.APP_LANGUAGE) || 'es');
  }
}
