import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../app/components/page-header';
import { PreciseNumberFormatPipe } from '../app/components/pipes/precise-number-format.pipe';
import { TextPipe } from '../app/components/text.pipe';
import { CRUMBS } from '../app/domain/direct-scale';
import { chooseScale } from '../app/modal/select-balanza/choose-scale';
import { Balanza } from '../app/models/centro';
import { BalanzasService, WEIGH_ONLY, WeightError } from '../app/services/balanzas.service';
import { Overlays } from '../app/services/overlays';

/** Weighs piece after piece on the chosen scale, as production does: each weight that the scale gives counts. */
@Component({
  imports: [IonButton, IonContent, IonFooter, PageHeader, PreciseNumberFormatPipe, TextPipe],
  template: `
    <app-page-header [title]="'WEIGHT-SCALE' | text" />
    <ion-content>
      <div class="weighing">
        <p>{{ 'PON_PRODUCTO' | text }}</p>
        <p class="weight">
          <output [attr.aria-label]="'WEIGHT' | text">{{
            weights().at(-1) ?? 0 | preciseNumberFormat
          }}</output>
          {{ 'KILOGRAMS' | text }}
        </p>
        <p class="message">{{ message() }}</p>
        <p>
          <output [attr.aria-label]="'UNITS' | text">{{ weights().length }}</output> ·
          {{ 'TOTAL_WEIGHT' | text }}: {{ total() | preciseNumberFormat }}
        </p>
      </div>
    </ion-content>
    <ion-footer>
      <ion-button expand="block" size="large" (click)="choose()">
        {{ scale()?.nombre ?? ('SELECT_BALANZA' | text) }}
      </ion-button>
    </ion-footer>
  `,
  styles: `
    .weighing {
      display: grid;
      align-content: center;
      min-block-size: 100%;
      font-size: var(--text-large);
      text-align: center;
    }
    .weight output {
      font-size: var(--figure);
      font-weight: 750;
      font-variant-numeric: tabular-nums;
    }
    .message {
      min-block-size: 3em;
    }
  `,
})
export default class WeighingPage {
  private readonly balanzas = inject(BalanzasService);
  private readonly overlays = inject(Overlays);

  protected readonly scale = signal<Balanza | undefined>(undefined);
  protected readonly weights = signal<number[]>([]);
  protected readonly total = computed(() => this.weights().reduce((sum, weight) => sum + weight, 0));
  protected readonly message = signal('');

  async ionViewWillLeave(): Promise<void> {
    const scale = this.scale();
    this.scale.set(undefined);
    await this.balanzas.closeDirectScale(scale);
  }

  protected async choose(): Promise<void> {
    const { balanzas_validas } = this.balanzas.checkIfExistsValidScales(WEIGH_ONLY);
    const chosen = await chooseScale(this.overlays, balanzas_validas);
    if (!chosen) return;
    await this.ionViewWillLeave();
    const scale = { ...chosen }; // another object ends the earlier loop, also for the same scale
    this.scale.set(scale);
    this.weights.set([]);
    while (this.scale() === scale) {
      await this.read(scale);
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  }

  private async read(scale: Balanza): Promise<void> {
    try {
      const { peso } = await this.balanzas.readWeight(scale);
      if (this.scale() !== scale || peso <= CRUMBS) return;
      this.weights.update((weights) => [...weights, peso]);
      this.message.set('');
    } catch (failure) {
      this.message.set((failure as WeightError).error);
    }
  }
}
