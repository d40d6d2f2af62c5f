import { Directive, inject, Injector, InputSignal, Type } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { oneAtATime } from '../../domain/one-at-a-time';
import { TextKey } from '../../models/texts';
import { HoldsWork } from './holds-work';
import { BACK, IMPATIENCE, NEXT_CODE, Overlays } from './overlays';

/** How a dialog is framed. */
export interface DialogFrame {
  /** Names it to a screen reader. */
  label: TextKey;
  /** A size of the theme; without one the kit's own box. */
  cssClass?: 'modal-fullscreen' | 'modal-fullscreen95' | 'modal-fullscreen80' | 'modal-small';
}

/**
 * What every dialog extends, with its `frame` as a static member. `Result` is what it closes with; one that is left
 * without an answer gives nothing. One that holds work is not left without a question.
 */
@Directive()
export abstract class Dialog<Result = never> {
  private readonly element = inject(IonModalToken, { optional: true });
  /** Opened by its address: there is nothing to close, but an earlier page to go back to. */
  protected readonly isPage = !this.element;
  private isSending = false;

  constructor() {
    if (!this.element) return;
    const injector = inject(Injector);
    this.element.canDismiss = async (_, role) => {
      const place = this as Partial<HoldsWork>;
      if (role === IMPATIENCE) return !this.isSending;
      if (role === NEXT_CODE) return this.givesWay() && !this.isSending && !place.hasWork?.();
      return role !== BACK || ((await injector.get(Overlays).mayLeave(place)) && this.closesByBack());
    };
  }

  /** Somebody has tapped a field while the dialog was still coming: what is typed next belongs there. */
  protected isFieldChosen(): boolean {
    return !!this.element?.querySelector('input:focus');
  }

  protected readonly close = async (result?: Result): Promise<void> => {
    await this.element?.dismiss(result);
  };

  /** For a button that leaves it without an answer, as the device's back does. */
  protected readonly dismiss = oneAtATime(async () => {
    await this.element?.dismiss(undefined, BACK);
  });

  /** For what is sent from here: only its answer says what to do next, and nobody leaves before. */
  protected async untilSent<T>(send: () => Promise<T>): Promise<T> {
    this.isSending = true;
    try {
      return await send();
    } finally {
      this.isSending = false;
    }
  }

  /** Whether it goes for what comes of a code that was read for the page beneath. */
  protected givesWay(): boolean {
    return true;
  }

  /** Puts in order what has to be before it is left without an answer; false when it stays. */
  protected closesByBack(): boolean | Promise<boolean> {
    return true;
  }
}

export type DialogType<D> = Type<D> & { readonly frame: DialogFrame };

export type ResultOf<D> = D extends Dialog<infer Result> ? Result : never;

type Inputs<D> = { [K in keyof D as [Given<D[K]>] extends [never] ? never : K]: Given<D[K]> };
type Given<Member> = Member extends InputSignal<infer Value> ? Value : never;
type Optional<T> = { [K in keyof T]: undefined extends T[K] ? K : never }[keyof T];

/** What has to be given to a dialog: each of its inputs, but for those that take `undefined` too. */
export type InputsOf<D> = Omit<Inputs<D>, Optional<Inputs<D>>> & Partial<Inputs<D>>;
/** The same, and no others: a name that is mistyped in a record made before would go unseen. */
export type ExactInputs<D, Given> = InputsOf<D> &
  Given &
  Record<Exclude<keyof Given, keyof InputsOf<D>>, never>;
