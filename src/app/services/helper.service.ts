import { inject, Injectable } from '@angular/core';
import { ToastController } from '@ionic/angular/toast-controller';
import { close } from 'ionicons/icons';
import { fromEvent, skipUntil, take, takeUntil, timer } from 'rxjs';

import { plainText } from '../domain/plain-text';
import { AreasProduccion } from '../models/centro';
import { SETTING } from '../models/settings';
import { Sounds } from '../platform/sounds';
import { SettingsService } from './settings.service';
import { Texts } from './texts';

type Toast = Awaited<ReturnType<ToastController['create']>>;

export interface ToastOptions {
  /** Milliseconds; red and closable messages stay until they are closed. */
  duration?: number;
  color?: 'danger' | 'warning' | 'success' | 'primary' | 'secondary';
  closable?: boolean;
  cssClass?: string;
  position?: 'top' | 'middle' | 'bottom';
  /** Takes the place of the last message. */
  closePrevious?: boolean;
  /** Messages of one topic are never on screen twice: the later text replaces the earlier one. */
  topic?: string;
}

/** For what has been done. Nobody waits for it to go, so it stands clear of what comes next. */
export const DONE: ToastOptions = { color: 'secondary', duration: 5000, position: 'top' };

/** Small things that every page needs: messages, the scan beep, names for codes. */
@Injectable({ providedIn: 'root' })
export class HelperService {
  private readonly toasts = inject(ToastController);
  private readonly settings = inject(SettingsService);
  private readonly sounds = inject(Sounds);
  private readonly texts = inject(Texts);

  /** The message shown last. */
  private toast?: Toast;
  /** What is on screen, by topic: several failures with one cause are told once. */
  private readonly onScreen = new Map<string, Promise<Toast>>();

  /** Shows a message: red unless told otherwise. Resolves when it is on screen. */
  async displayToast(message: string, options: ToastOptions = {}): Promise<void> {
    const topic = options.topic ?? message;
    const shown = this.onScreen.get(topic);
    if (shown) {
      (await shown).message = plainText(message);
      return;
    }
    const creating = this.createToast(message, options);
    this.onScreen.set(topic, creating);
    const toast = await creating;
    if (this.onScreen.get(topic) !== creating) {
      toast.remove(); // closed before it was shown
      return;
    }
    this.toast = toast;
    void toast.onWillDismiss().then(() => {
      if (this.onScreen.get(topic) === creating) this.onScreen.delete(topic);
    });
    await toast.present();
    if (toast.duration) goWithNextTap(toast);
  }

  /** Takes messages away that no longer hold: those of the topics, else all. */
  async closeMessages(...topics: string[]): Promise<void> {
    const closing = (topics.length ? topics : [...this.onScreen.keys()]).map((topic) => {
      const toast = this.onScreen.get(topic);
      this.onScreen.delete(topic); // a message that comes now is a new one
      return toast;
    });
    await Promise.all(closing.map(async (toast) => (await toast)?.dismiss()));
  }

  private async createToast(message: string, options: ToastOptions): Promise<Toast> {
    const {
      duration = 2500,
      color = 'danger',
      closable = false,
      cssClass = '',
      position = 'middle',
    } = options;
    if (options.closePrevious) await this.toast?.dismiss().catch(() => undefined);
    const stays = closable || color === 'danger';
    return this.toasts.create({
      message: plainText(message),
      color,
      position,
      duration: stays ? 0 : duration,
      cssClass: ['toast', cssClass, message.length > 1000 ? 'long_message' : ''].filter(Boolean),
      buttons: [
        {
          icon: close,
          side: 'end',
          role: 'cancel',
          htmlAttributes: { 'aria-label': this.texts.get('CLOSE') },
        },
      ],
    });
  }

  /** Plays the scan beep of the given type; "0" is silent. */
  playBeep(type: string | undefined): void {
    if (type && type !== '0') void this.sounds.play(`assets/mp3/beep${type}.mp3`);
  }

  /** The name of a unit of measure in the back office's language. */
  getUnidadMedidaBase(code: string): string {
    const company = this.settings.value(SETTING.COD_EMPRESA);
    const units = this.settings.value(SETTING.UNIDAD_MEDIDA) ?? [];
    const unit = units.find(({ codigo, empresa }) => codigo === code && empresa === company);
    const names = unit?.descripciones ?? {};
    const name = names[this.settings.value(SETTING.LANGUAGE) ?? ''] ?? Object.values(names)[0];
    return name?.nombre ?? 'Unidades';
  }

  /** The production areas chosen for this device; "-" stands for all of them. */
  getSelectedProductionAreas(): AreasProduccion[] {
    const areas = this.settings.value(SETTING.PRODUCTION_AREAS) ?? [];
    const chosen = (this.settings.value(SETTING.PRODUCTION_AREAS_SELECTED) ?? '-').split(',');
    const codes = chosen.filter((code) => code !== '-');
    if (!codes.length) return areas;
    return codes.flatMap((code) => areas.find(({ codigo }) => codigo === code) ?? []);
  }

  /** What a date picker offers: days from today on, weeks that begin on Monday, in Spanish. */
  get datetimeObj() {
    const today = new Date().toLocaleDateString('sv-SE'); // as YYYY-MM-DD, in the device's own time
    return {
      value: today,
      min: today,
      firstDayOfWeek: 1,
      locale: 'es-ES',
      doneText: 'Seleccionar',
      cancelText: 'Cerrar',
    };
  }
}

/** Milliseconds in which a message can be read; an earlier tap is still one of those before it. */
const READ_AFTER = 1000;

/** Whoever goes on has no use for it any more, and it would lie over the next page. */
function goWithNextTap(toast: Toast): void {
  fromEvent(document, 'pointerdown')
    .pipe(skipUntil(timer(READ_AFTER)), take(1), takeUntil(toast.onWillDismiss()))
    .subscribe(() => void toast.dismiss());
}
