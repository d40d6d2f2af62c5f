import { inject, Injectable } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';

import { Words } from '../../models/texts';
import { Texts } from '../texts';

/** Asks for one of a few, below the page that goes on with it. */
@Injectable({ providedIn: 'root' })
export class ChoiceSheet {
  private readonly sheets = inject(ActionSheetController);
  private readonly texts = inject(Texts);

  /** Nothing when the person thinks better of it. */
  async ask<T>(header: Words, options: readonly T[], textOf: (option: T) => string): Promise<T | undefined> {
    const sheet = await this.sheets.create({
      header: this.texts.say(header),
      backdropDismiss: false, // the second tap on what asked would land there
      buttons: [
        ...options.map((option) => ({ text: textOf(option), data: option })),
        { text: this.texts.get('CANCEL'), role: 'cancel' },
      ],
    });
    await sheet.present();
    return (await sheet.onDidDismiss<T | undefined>()).data;
  }
}
