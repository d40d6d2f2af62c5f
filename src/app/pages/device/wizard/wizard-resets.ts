/*
 * Two erasures run through one gate, which asks for a code and then for a confirmation. Nothing is
 * erased before both are given, and a refusal at either step ends the action quietly. The smaller
 * one drops the audit data and leaves the app running; the larger one clears the stores as well
 * and then loads the app anew.
 */
import { inject, Injectable } from '@angular/core';

import { knowsCode } from '../../../modal/password/knows-code';
import { SETTING, SettingKey } from '../../../models/settings';
import { TextKey } from '../../../models/texts';
import { CredentialStore } from '../../../platform/credential-store';
import { AuditService } from '../../../services/audit/audit.service';
import { DeviceStore } from '../../../services/kept/device-store';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';

/** Erases what the device keeps, for people who know the code that the back office has set for it. */
@Injectable()
export class WizardResets {
  private readonly audit = inject(AuditService);
  private readonly credentials = inject(CredentialStore);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);

  /** Erases the audit chapters taken offline, unsent ones included. */
  async reset_audit_data(): Promise<void> {
    if (!(await this.isAllowed('RESET_TASK_TODAY', SETTING.PASSWORD_RESET_AUDIT, 'CONFIRM_RESET_AUDIT_DATA')))
      return;
    await this.audit.discard();
    this.helper.displayToast('Datos de auditoría borrados', { color: 'success', closable: true });
  }

  /** Makes the device a new one: the app starts again from nothing. */
  async reset_all_data(): Promise<void> {
    if (!(await this.isAllowed('RESTORE_ALL', SETTING.PASSWORD_RESET, 'CONFIRM_RESET_DATA', true))) return;
    await this.audit.discardForGood();
    await Promise.all([this.store.clear(), this.credentials.clear()]);
    // Comes last, as leaving the page could cut off an erasure still under way. If one of them
    // fails, the app stays where it is.
    location.assign(document.baseURI);
  }

  private async isAllowed(
    purpose: TextKey,
    code: SettingKey<string>,
    question: TextKey,
    isDeviceLeft = false,
  ): Promise<boolean> {
    const password = this.settings.value(code);
    // A code of '0' counts as none, and an unset code locks the erasure instead of opening it.
    if (!password || password === '0') {
      this.helper.displayToast('NO_PASSWORD_NOTICE');
      return false;
    }
    if (!(await knowsCode(this.overlays, purpose, password))) return false;
    // Truthy in either case: `true` steps in when the audit names no losses.
    const loses = (await this.audit.losses(isDeviceLeft)) || true;
    return this.overlays.confirm({ message: question, no: 'NO', loses });
  }
}
