import { afterNextRender, Component, inject, Injector, input, linkedSignal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AskedFields } from '../../../components/fields/asked-fields';
import { FormField } from '../../../components/fields/form-field';
import { PageHeader } from '../../../components/frame/page-header';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { limitNumericValue, numberOrZero } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';

/** How an order goes out: in so many packages, and what the driver has to know. */
export interface Packages {
  bultos: number;
  observ_reparto: string;
}

/** Nobody fills more crates for one order: the rest are slips of the finger. */
const MOST = 1000;

const inPackages = (typed: number | null): number =>
  Number.isInteger(typed) ? limitNumericValue(typed, MOST) : 0;

/** Asks for the packages of an order, of which each gets a label, and for remarks on its delivery. */
@Component({
  selector: 'app-packages-input',
  imports: [FormField, IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe],
  templateUrl: './packages-input.page.html',
  host: { '(keydown.enter)': 'asked.goOn($event, save)' },
})
export class PackagesInputPage extends Dialog<Packages> implements HoldsWork {
  static readonly frame: DialogFrame = { label: 'DELIVERY_LABEL_HEADER', cssClass: 'modal-fullscreen80' };

  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);

  readonly quantity = input.required<Numeric>();
  readonly observaciones = input.required<string>();
  /** The order goes out next. */
  readonly isLeaving = input.required<boolean>();

  protected readonly bultos = linkedSignal(() => numberOrZero(this.quantity()));
  protected readonly observ_reparto = linkedSignal(() => this.observaciones());

  protected readonly asked = new AskedFields();
  private readonly first = viewChild.required(FormField);

  ionViewDidEnter(): void {
    if (!this.isFieldChosen()) this.first().focus();
  }

  protected count(typed: number | null): void {
    this.bultos.set(typed ?? 0);
    if (inPackages(typed) === typed || !typed) return;
    // Not before the field has seen what was typed there: it would go on showing it.
    this.afterwards(() => {
      this.bultos.set(0);
      this.afterwards(() => this.first().focus()); // what is typed next takes the place of the 0
    });
  }

  private afterwards(work: () => void): void {
    afterNextRender(work, { injector: this.injector });
  }

  protected readonly save = (): Promise<void> =>
    this.close({ bultos: inPackages(this.bultos()), observ_reparto: this.observ_reparto() });

  /** What is sent next goes with what was known before. */
  protected readonly closeAsItWas = oneAtATime(async () => {
    if (!(await this.overlays.mayLeave(this))) return;
    await this.close({ bultos: numberOrZero(this.quantity()), observ_reparto: this.observaciones() });
  });

  hasWork(): boolean {
    return this.bultos() !== numberOrZero(this.quantity()) || this.observ_reparto() !== this.observaciones();
  }

  protected override givesWay(): boolean {
    return !this.isLeaving();
  }
}
