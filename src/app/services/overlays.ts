import { inject, Injectable, signal, Type } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { ModalController } from '@ionic/angular/modal-controller';

import { plainText } from '../domain/plain-text';
import { LogService } from './log.service';
import { Texts } from './texts';

/** What a question says; its buttons read YES and CANCEL unless told otherwise. */
export interface Question {
  header?: string;
  message: string;
  yes?: string;
  no?: string;
}

interface Work {
  message: string;
}

/** What lies over the pages: work under way, questions, dialogs. */
@Injectable({ providedIn: 'root' })
export class Overlays {
  private readonly alerts = inject(AlertController);
  private readonly modals = inject(ModalController);
  private readonly log = inject(LogService);
  private readonly texts = inject(Texts);

  private readonly works = signal<readonly Work[]>([]);
  /** The work that covers the screen, newest last. */
  readonly underWay = this.works.asReadonly();

  /** Covers the screen with the message while `work` runs, whatever becomes of it. */
  async loading<T>(message: string, work: () => Promise<T>): Promise<T> {
    const entry: Work = { message };
    this.works.update((works) => [...works, entry]);
    try {
      return await work();
    } finally {
      this.works.update((works) => works.filter((other) => other !== entry));
    }
  }

  /** Asks a yes/no question. Only the yes button means yes: not a tap beside the box, nor the back button. */
  async confirm({ header, message, yes, no }: Question): Promise<boolean> {
    const alert = await this.alerts.create({
      header,
      message: plainText(message),
      cssClass: 'alert-yes-no',
      buttons: [
        { text: no ?? this.texts.get('CANCEL'), role: 'cancel', cssClass: 'no' },
        { text: yes ?? this.texts.get('YES'), role: 'yes', cssClass: 'yes' },
      ],
    });
    await alert.present();
    return (await alert.onDidDismiss()).role === 'yes';
  }

  /** Tells something that the person has to confirm having read. */
  async tell(message: string): Promise<void> {
    const alert = await this.alerts.create({ message: plainText(message), buttons: ['OK'] });
    await alert.present();
    await alert.onDidDismiss();
  }

  /** Opens a dialog and gives what it closes with; nothing when it was closed without a result. */
  async open<Result>(
    component: Type<unknown>,
    inputs: Record<string, unknown> = {},
    options: { cssClass?: string; backdropDismiss?: boolean } = {},
  ): Promise<Result | undefined> {
    const modal = await this.modals.create({ component, componentProps: inputs, ...options });
    this.log.logInfo(`\n\tModal Opened: ${component.name}`);
    await modal.present();
    return (await modal.onDidDismiss<Result>()).data;
  }

  /** The dialog on top, as the back button closes it. */
  async closeTopModal(): Promise<boolean> {
    const top = await this.modals.getTop();
    return !!top && top.dismiss();
  }

  /** After a failure that nobody handled nothing may stay in the way. */
  async closeAll(): Promise<void> {
    this.works.set([]);
    for (let top = await this.alerts.getTop(); top; top = await this.alerts.getTop()) await top.dismiss();
  }
}
