import { Component, inject, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { TextPipe } from '../../../components/text.pipe';
import { SETTING } from '../../../models/settings';
import { SettingsService } from '../../../services/settings.service';
import { PlanGroup } from './task-groups';

/** A control plan with its tasks inside. A tap on its name folds them away. */
@Component({
  selector: 'app-plan-tasks',
  imports: [Icon, TextPipe],
  template: `
    @let plan = group().plan;
    <h2>
      <button type="button" [attr.aria-expanded]="!plan.hide" (click)="showHideCapitulosPlan()">
        <span>
          {{ plan.nombre }} ({{ plan.codigo }})
          @if (isWhole()) {
            <small>({{ group().count }} {{ 'CHAP' | text }})</small>
          }
        </span>
        <app-icon [name]="plan.hide ? 'eye-off' : 'eye'" />
      </button>
    </h2>
    @if (!plan.hide) {
      <div class="tasks"><ng-content /></div>
    }
  `,
  styleUrl: './plan-tasks.scss',
})
export class PlanTasks {
  private readonly settings = inject(SettingsService);

  readonly group = input.required<PlanGroup>();
  /** No filter leaves any of them out. */
  readonly isWhole = input(true);

  /** Where it was folded away it stays so, until the back office sends its plans again. */
  protected showHideCapitulosPlan(): void {
    const { plan } = this.group();
    const plans = this.settings.value(SETTING.TOV_AUDIT_PLANES_CONTROL) ?? [];
    const changed = plans.map((one) => (one === plan ? { ...one, hide: !one.hide } : one));
    void this.settings.setValue(SETTING.TOV_AUDIT_PLANES_CONTROL, changed);
  }
}
