import { inject, Injectable } from '@angular/core';

import { SETTING } from '../../../../models/settings';
import { Overlays } from '../../../../services/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Texts } from '../../../../services/texts';
import { ValidateOrderModal } from '../../delivery-note/validate-order.modal';
import { ReceptionWork } from '../reception-work';
import { doubtsAbout } from '../rules/send-check';
import { DeliveryIncidents } from './delivery-incidents';
import { Booked, isNumber, Receptions } from './receptions';

/** What is asked before a reception is sent, and told afterwards. */
@Injectable()
export class ReceptionEnd {
  private readonly incidents = inject(DeliveryIncidents);
  private readonly overlays = inject(Overlays);
  private readonly receptions = inject(Receptions);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly work = inject(ReceptionWork);

  async send(): Promise<void> {
    if (this.work.isBooked) return;
    const lines = this.work.reception()?.lines ?? [];
    const doubts = doubtsAbout(lines).map((doubt) => this.texts.say(doubt));
    if (!(await this.requestNumAlbProvIfNecessary())) return;
    const message = doubts.length
      ? [...doubts, this.texts.get('A:SEND_ANYWAY')].join('\n\n')
      : 'A:EVERYTHING_CORRECT';
    if (await this.overlays.confirm({ message, no: 'NO' })) await this.postOrder();
  }

  /** What has been sent without an answer keeps its note: it would be refused as its own duplicate. */
  private async requestNumAlbProvIfNecessary(): Promise<boolean> {
    const order = this.work.reception()?.order;
    if (!order) return false;
    const moment = this.settings.value(SETTING.WARE_VALIDATION_MOMENT_ASK_DELIVERY_NOTE_DATA);
    const isKnown = !!order.numalb_prov && !!order.fecha_albaran;
    if (isKnown && (moment === 'A' || (await this.receptions.isOpen(this.work.name)))) return true;
    const note = await this.overlays.open(ValidateOrderModal, { order });
    if (!note?.deliveryNote || !note.deliveryNoteDate) return false;
    this.work.note(note.deliveryNote, note.deliveryNoteDate);
    return true;
  }

  private async postOrder(): Promise<void> {
    const reception = this.work.reception();
    if (!reception) return;
    const { order, lines } = reception;
    const booked = await this.receptions.book(this.work.name, order, lines, (reply) => {
      this.work.end();
      return this.tellBooked(reply);
    });
    const numalb = booked?.num_albaran_tov;
    if (isNumber(numalb)) await this.incidents.ask(order, numalb);
  }

  /** In place of a number the server may say something. */
  private tellBooked({ num_albaran_tov: numalb }: Booked): Promise<void> {
    if (isNumber(numalb)) return this.overlays.tell(['A:ORDER_PROCESSED_OK_NUMALB', { numalb }]);
    return this.overlays.tell(numalb ? String(numalb) : 'ORDER_VALIDATED');
  }
}
