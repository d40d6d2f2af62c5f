import { inject, Injectable } from '@angular/core';

import { plainText } from '../../domain/plain-text';
import { AreasProduccion } from '../../models/centro';
import { SETTING } from '../../models/settings';
import { TextKey, Words } from '../../models/texts';
import { Sounds } from '../../platform/sounds';
import { WorkCentre } from '../centre/work-centre';
import { isUnreached } from '../server/api-error';
import { Connection, NO_CONNECTION } from '../server/connection';
import { failureWords } from '../server/failure-words';
import { SettingsService } from '../settings.service';
import { Texts } from '../texts';
import { Message, Messages } from './messages';

export interface ToastOptions {
  /** Milliseconds in which it can be read, unless it is closable. */
  duration?: number;
  color?: Message['color'];
  /** Stays until it is closed or no longer holds, as red ones do unless told otherwise. */
  closable?: boolean;
  /** Messages of one topic are never on screen twice: the later text replaces the earlier one. */
  topic?: string;
  /** A button that does something about it. */
  action?: { text: TextKey; run(): void };
}

/** For what has been done. Nobody waits for it to go. */
export const DONE: ToastOptions = { color: 'secondary', duration: 5000 };

/** Small things that every page needs: messages, the scan beep, names for codes. */
@Injectable({ providedIn: 'root' })
export class HelperService {
  private readonly connection = inject(Connection);
  private readonly messages = inject(Messages);
  private readonly settings = inject(SettingsService);
  private readonly sounds = inject(Sounds);
  private readonly texts = inject(Texts);
  private readonly workCentre = inject(WorkCentre);

  /** Tells the person something, below the title of what is in front: in red unless told otherwise. */
  displayToast(message: Words, options: ToastOptions = {}): void {
    const { duration = 2500, color = 'danger', closable = color === 'danger', action } = options;
    const failure = message instanceof Error ? failureWords(message) : undefined;
    const isOffline = isUnreached(message);
    const text = plainText(this.texts.say(message)).replace(/\n{2,}/g, '\n');
    this.messages.tell({
      text,
      color,
      details: failure?.details,
      topic: options.topic ?? (isOffline ? NO_CONNECTION : failure ? 'failure' : text),
      duration: closable ? undefined : duration,
      action: action && { ...action, text: this.texts.get(action.text) },
    });
    if (isOffline) void this.connection.noteSilence(); // takes the message back when it no longer holds
  }

  /** Takes back what no longer holds, where nobody acts: everything else goes with the next thing that is done. */
  closeMessages(...topics: string[]): void {
    this.messages.takeBack(topics);
  }

  /** Plays the beep that the device is set to, or another one to try it; "0" is silent. */
  playBeep(type = this.settings.value(SETTING.BEEP_TYPE)): void {
    if (type && type !== '0') void this.sounds.play(beepFile(type));
  }

  /** Before the network goes: who reads codes without looking has nothing but the beep. */
  async keepBeep(): Promise<void> {
    const type = this.settings.value(SETTING.BEEP_TYPE);
    if (type && type !== '0') await this.sounds.keep(beepFile(type));
  }

  /** The name of a unit of measure in the back office's language. */
  getUnidadMedidaBase(code: string): string {
    const company = this.workCentre.inForce.empresa;
    const units = this.settings.value(SETTING.UNIDAD_MEDIDA) ?? [];
    const unit = units.find(({ codigo, empresa }) => codigo === code && empresa === company);
    const names = unit?.descripciones ?? {};
    const name = names[this.settings.value(SETTING.LANGUAGE) ?? ''] ?? Object.values(names)[0];
    return name?.nombre ?? this.texts.get('UNITS');
  }

  /** The production areas chosen for this device; "-" stands for all of them. */
  getSelectedProductionAreas(): AreasProduccion[] {
    const areas = this.settings.value(SETTING.PRODUCTION_AREAS) ?? [];
    const chosen = (this.settings.value(SETTING.PRODUCTION_AREAS_SELECTED) ?? '-').split(',');
    const codes = chosen.filter((code) => code !== '-');
    if (!codes.length) return areas;
    return codes.flatMap((code) => areas.find(({ codigo }) => codigo === code) ?? []);
  }
}

const beepFile = (type: string) => `assets/mp3/beep${type}.mp3`;
