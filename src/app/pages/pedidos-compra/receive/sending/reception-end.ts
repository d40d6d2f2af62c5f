import { inject, Injectable } from '@angular/core';

import { SETTING } from '../../../../models/settings';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { ValidateOrderModal } from '../../delivery-note/validate-order.modal';
import { isNumber } from '../../pedidos-compra.service';
import { LineaRecepcion } from '../reception-line';
import { ReceptionWork } from '../reception-work';
import { doubtsAboutReception } from '../rules/send-check';
import { Booked, Receptions } from './receptions';

/** What is asked before a reception is sent, and told afterwards. */
@Injectable()
export class ReceptionEnd {
  private readonly overlays = inject(Overlays);
  private readonly receptions = inject(Receptions);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly work = inject(ReceptionWork);

  isSending = false;
  /** The server said no to what was sent last. */
  private isRefused = false;
  /** The date of the delivery note, once somebody has given it. */
  private day?: string;

  /** Gives the lines that somebody wants to look at again instead. */
  async send(): Promise<LineaRecepcion[]> {
    if (this.work.isBooked) return [];
    const lines = this.work.reception()?.lines ?? [];
    const doubts = doubtsAboutReception(lines).map((doubt) => this.texts.say(doubt));
    if (!(await this.requestNumAlbProvIfNecessary())) return [];
    const message = doubts.length
      ? [...doubts, this.texts.get('A:SEND_ANYWAY')].join('\n\n')
      : 'A:EVERYTHING_CORRECT';
    if (!(await this.overlays.confirm({ message, no: 'NO' }))) {
      return lines.filter((line) => !line.deleted && doubtsAboutReception([line]).length);
    }
    await this.postOrder();
    return [];
  }

  /**
   * What has been sent without an answer keeps its note: it would be refused as its own duplicate. After a refusal the
   * note may be what is wrong.
   */
  private async requestNumAlbProvIfNecessary(): Promise<boolean> {
    const order = this.work.reception()?.order;
    if (!order) return false;
    const moment = this.settings.value(SETTING.WARE_VALIDATION_MOMENT_ASK_DELIVERY_NOTE_DATA);
    const isKnown = !!order.numalb_prov && !!order.fecha_albaran;
    const holds = !this.isRefused && (moment === 'A' || (await this.receptions.isOpen(this.work.name)));
    if (isKnown && holds) return true;
    const note = await this.overlays.open(ValidateOrderModal, { order, day: this.day });
    if (!note?.deliveryNote || !note.deliveryNoteDate) return false;
    this.day = note.deliveryNoteDate;
    this.work.note(note.deliveryNote, note.deliveryNoteDate);
    return true;
  }

  private async postOrder(): Promise<void> {
    const reception = this.work.reception();
    if (!reception) return;
    const { order, lines } = reception;
    this.isSending = true;
    this.isRefused = false;
    try {
      await this.receptions.book(this.work.name, order, lines, (reply) => {
        this.work.end();
        return this.tellBooked(reply);
      });
    } catch (failure) {
      this.isRefused = failure instanceof ApiError && failure.refused;
      throw failure;
    } finally {
      this.isSending = false;
    }
  }

  /** In place of a number the server may say something. */
  private tellBooked(booked: Booked): Promise<void> {
    const numalb = booked.num_albaran_tov;
    const outcome = this.texts.say(
      isNumber(numalb)
        ? ['A:ORDER_PROCESSED_OK_NUMALB', { numalb }]
        : numalb
          ? String(numalb)
          : 'ORDER_VALIDATED',
    );
    return this.overlays.tell([outcome, this.receptions.aboutLabels(booked)].filter(Boolean).join('\n\n'));
  }
}
