import { inject, Injectable, Injector, reflectComponentType, Signal, signal } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

import { inTurn } from '../../domain/in-turn';
import { once } from '../../domain/once';
import { plainText } from '../../domain/plain-text';
import { Question } from '../../models/question';
import { Words } from '../../models/texts';
import { LogService } from '../log.service';
import { Texts } from '../texts';
import type { Dialog, DialogFrame, DialogType, ExactInputs, ResultOf } from './dialog';
import { HoldsWork } from './holds-work';
import { Messages } from './messages';

/** What the device's back closes a dialog with, as the kit calls it. */
export const BACK = 'back';
/** What closes a dialog that waits for the server: somebody went back and waits no longer. */
export const IMPATIENCE = 'impatience';
/** What closes a dialog that is in the way of the next code, unless something was recorded there. */
export const NEXT_CODE = 'next-code';

const LEAVE: Question = { message: 'LEAVE_WITHOUT_SAVING', yes: 'EXIT', no: 'STAY' };

interface Work {
  message: Signal<string>;
}

/** What lies over the pages: work under way, questions, dialogs. */
@Injectable({ providedIn: 'root' })
export class Overlays {
  private readonly injector = inject(Injector);
  private readonly modals = inject(ModalController);
  private readonly log = inject(LogService);
  private readonly messages = inject(Messages);
  private readonly texts = inject(Texts);

  private readonly inTurn = inTurn();
  /** The dialog that was opened last, until it is on the screen. */
  private opening?: Promise<void>;
  private readonly works = signal<readonly Work[]>([]);
  /** The work that covers the screen, newest last. */
  readonly underWay = this.works.asReadonly();

  /** What questions are made of: the first screen asks none, so it doesn't wait for this. */
  readonly loadQuestions = once(async () => {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    return this.injector.get(AlertController);
  });

  /** Covers the screen with the message while `work` runs, whatever becomes of it. Long work tells how far it is. */
  async loading<T>(message: Words, work: (tell: (message: Words) => void) => Promise<T>): Promise<T> {
    const shown = signal(this.texts.say(message));
    const entry: Work = { message: shown };
    this.messages.clearRead();
    this.works.update((works) => [...works, entry]);
    try {
      return await work((latest) => shown.set(this.texts.say(latest)));
    } finally {
      this.works.update((works) => works.filter((other) => other !== entry));
    }
  }

  /** The same while files are sent, with the share that has been. */
  upload<T>(send: (onProgress: (share: number) => void) => Promise<T>): Promise<T> {
    return this.loading('SENDING_TO_API', (tell) =>
      send((share) => tell(['SENDING_SHARE', { percent: Math.floor(share * 100) }])),
    );
  }

  /** Asks a yes/no question. Only the yes button means yes. */
  async confirm(question: Question): Promise<boolean> {
    return (await this.ask(question)) === 'yes';
  }

  /** The same where a no does something too: nothing when the question was closed without an answer. */
  async decide(question: Question): Promise<boolean | undefined> {
    const answer = await this.ask({ no: 'NO', ...question });
    return answer && answer === 'yes';
  }

  /** Asks before something that was recorded goes, unless its place sees to that: only the explicit "leave" leaves. */
  async mayLeave(place: Partial<HoldsWork> | null): Promise<boolean> {
    if (!place?.hasWork?.()) return true;
    if (place.saveAndLeave) {
      void place.saveAndLeave();
      return false;
    }
    const { leaveQuestion = LEAVE, readsOn } = place;
    return this.confirm({ ...leaveQuestion, loses: true, readsOn });
  }

  private async ask({ header, message, yes = 'YES', no = 'CANCEL', loses, readsOn }: Question) {
    this.messages.clearRead();
    const alerts = await this.loadQuestions();
    const subHeader = typeof loses === 'string' ? loses : undefined;
    const alert = await alerts.create({
      header: header && this.texts.say(header),
      subHeader,
      ...this.sayOnce(message, !!(header || subHeader)),
      cssClass: this.underWay().length ? 'alert-yes-no over-work' : 'alert-yes-no',
      backdropDismiss: false, // a second tap on what asked would land there
      buttons: [
        { text: this.texts.say(no), role: 'no', cssClass: loses ? 'inviting' : 'no' },
        { text: this.texts.say(yes), role: 'yes', cssClass: loses ? 'losing' : 'yes' },
      ],
    });
    // Not for the barcode reader, until it is answered: the next code may come while the question fades.
    const keep = (event: Event) => readsOn || event.stopPropagation();
    alert.addEventListener('keypress', keep);
    alert.addEventListener('ionAlertWillDismiss', () => alert.removeEventListener('keypress', keep));
    const { role } = await this.present(alert);
    return role === 'yes' || role === 'no' ? role : undefined;
  }

  /** Tells something that the person has to confirm having read. */
  async tell(message: Words, ok: Words = 'OK', header?: Words): Promise<void> {
    const alerts = await this.loadQuestions();
    const alert = await alerts.create({
      header: header && this.texts.say(header),
      ...this.sayOnce(message, !!header),
      cssClass: this.underWay().length ? 'over-work' : '',
      backdropDismiss: false, // the second tap on what led here would land there
      buttons: [{ text: this.texts.say(ok), cssClass: 'yes' }],
    });
    await this.present(alert);
  }

  /** What lacks a title has its message for a name, or a screen reader would call it a dialog and no more. */
  private sayOnce(words: Words, hasTitle: boolean) {
    const message = plainText(this.texts.say(words));
    const htmlAttributes = hasTitle ? undefined : { 'aria-label': message, 'aria-describedby': null };
    return { message, htmlAttributes };
  }

  /** One after the other: what has to be read is not to lie beneath the next question. */
  private present(alert: HTMLIonAlertElement) {
    return this.inTurn(async () => {
      await alert.present();
      return alert.onDidDismiss();
    });
  }

  /**
   * Opens a dialog with what it takes and gives what it closes with; nothing when it was left without an answer.
   * A tap beside it doesn't close it: the second tap on what asked would land there.
   */
  async open<D extends Dialog, Given = object>(
    dialog: DialogType<D>,
    inputs: ExactInputs<D, Given>,
    { label, cssClass }: DialogFrame = dialog.frame,
  ): Promise<ResultOf<D> | undefined> {
    this.messages.clearRead();
    const creating = this.modals.create({
      component: dialog,
      componentProps: inputs,
      htmlAttributes: { 'aria-label': this.texts.get(label) },
      cssClass,
      backdropDismiss: false,
    });
    const name = reflectComponentType(dialog)?.selector;
    this.log.logInfo(`\n\tModal Opened: ${name}`);
    this.opening = creating.then((modal) => modal.present());
    await this.opening;
    const modal = await creating;
    const { data } = await modal.onDidDismiss<ResultOf<D>>();
    this.messages.clearRead();
    this.log.logInfo(`\n\tModal Closed: ${name}`);
    return data;
  }

  /**
   * Closes what lies on top without an answer, as a back button does, or lets it ask. Work under way can't be called off,
   * but what it asks can be left. False when there is nothing in the way.
   */
  async closeTop(): Promise<boolean> {
    if (this.closeCamera()) return true;
    if (this.underWay().length && !openDialogs('.over-work').length) return true;
    await this.opening?.catch(() => undefined); // or it would open over the next page
    const top = openDialogs().at(-1);
    await top?.dismiss(undefined, BACK);
    return !!top;
  }

  /**
   * Closes the dialog that waits for the work under way, which goes on unseen, unless that sends what was typed there; or
   * a question over the work. False when it is the page that waits.
   */
  async stopWaiting(): Promise<boolean> {
    await this.opening?.catch(() => undefined);
    const top = openDialogs().at(-1);
    const works = this.works();
    if ((await top?.dismiss(undefined, IMPATIENCE)) && top?.matches('ion-modal')) {
      this.works.update((latest) => latest.filter((work) => !works.includes(work)));
    }
    return !!top;
  }

  /** Clears the way for the next code. False when a question waits for its answer, or a dialog for what was typed there. */
  async giveWay(): Promise<boolean> {
    await this.opening?.catch(() => undefined);
    const top = openDialogs().at(-1);
    if (!top?.matches('ion-modal')) return !top;
    const isGone = (await top.dismiss(undefined, NEXT_CODE)) || !openDialogs().includes(top); // it was on its way out
    return isGone && this.giveWay(); // another may lie below it, or have been opened by a tap meanwhile
  }

  /** The camera's view lies over everything, also over the work that waits for its code. False when there is none. */
  closeCamera(): boolean {
    const view = document.querySelector<HTMLDialogElement>('dialog[open]');
    view?.close();
    return !!view;
  }

  /** How many dialogs and questions lie over the page. */
  depth(): number {
    return openDialogs().length;
  }

  /** After a failure that nobody handled no question may stay in the way; what has to be read does. */
  closeQuestions(): void {
    void this.uncover('ion-alert.alert-yes-no');
  }

  /** What lay over a page goes with it, but for what has to be read. */
  leavePage(): void {
    this.closeCamera();
    void this.uncover('ion-alert.alert-yes-no, ion-action-sheet, ion-modal, ion-popover');
  }

  /** One after the other: when two close at once, the kit leaves the page hidden from screen readers. */
  private async uncover(kinds: string): Promise<void> {
    this.works.set([]);
    for (const dialog of openDialogs(kinds).reverse()) await dialog.dismiss();
  }
}

type Covering = HTMLElement & { dismiss(data?: unknown, role?: string): Promise<boolean> };

/** Dialogs and choices on the screen, whoever opened them, the newest last. */
const openDialogs = (kinds = 'ion-alert, ion-action-sheet, ion-modal, ion-popover') =>
  [...document.querySelectorAll<Covering>(kinds)].filter(
    (dialog) => !dialog.classList.contains('overlay-hidden'),
  );
