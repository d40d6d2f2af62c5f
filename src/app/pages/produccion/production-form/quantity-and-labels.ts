import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';

/** Whether people say how much came out and, apart from that, how many labels it gets; else they give one number. */
export const asksQuantityAndLabels = (settings: SettingsService): boolean =>
  String(settings.value(SETTING.ZEBRA_ASK_QTY_LABELS)) === '0';
