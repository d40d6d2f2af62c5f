import { inject, Injectable } from '@angular/core';

import { formatTyped } from '../../../domain/formats';
import { Question } from '../../../models/question';
import { Words } from '../../../models/texts';
import { Recall, SendOnce, Settled } from '../../../services/kept/send-once';
import { settleEarlier } from '../../../services/kept/settle-earlier';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { MovedStock, movedStock, outcomeOf, StatusChange } from './status-change';
import { ChangedArticle, StatusChangeService } from './status-change.service';

/** A change of state, on its way to the server. */
interface LotChange extends ChangedArticle {
  /** The article's name, for people. */
  nombre?: string;
  change: StatusChange;
}

interface SentChange extends LotChange {
  /** What the lot had moved to other states before. */
  before: MovedStock;
  /** In milliseconds. */
  at: number;
}

/** The labels come with the answer, and get lost with it. */
type Done = 'with labels' | 'without labels';

/** Changes the state of a lot, once: a second time would move as much again. */
@Injectable({ providedIn: 'root' })
export class StatusChanges implements Recall<SentChange> {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly requests = inject(StatusChangeService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** True once it is done, which the person learns; false when they decided against it. */
  async make(wanted: LotChange): Promise<boolean> {
    const done = await this.sendOnce.send<Done, SentChange>(
      {
        kind: 'status-change',
        isLocal: true,
        name: JSON.stringify([wanted.articulo, wanted.change.lote]),
        what: said(wanted),
        mark: async () => ({ ...wanted, before: await this.stockOf(wanted), at: Date.now() }),
        send: async () => {
          await this.requests.cambiar(wanted, wanted.change);
          return 'with labels';
        },
        settle: (lost, isEarlier) => {
          const settle = () => this.settle(lost, wanted);
          if (!isEarlier) return settle();
          const asked = this.question(['A:STATUS_CHANGE_STILL_COMING', { what: said(lost) }]);
          return settleEarlier(this.overlays, lost.at, settle, asked);
        },
      },
      async (reply) => {
        if (reply === 'without labels') await this.overlays.tell(this.toldOf(wanted, 'done'));
        else this.helper.displayToast('STATUS_CHANGE_OK', { ...DONE, duration: 3000 });
      },
    );
    return !!done;
  }

  async recall(sent: SentChange): Promise<boolean> {
    const outcome = await this.outcome(sent);
    if (outcome === 'nothing') return false;
    await this.overlays.tell(this.toldOf(sent, outcome));
    return true;
  }

  private async settle(lost: SentChange, wanted: LotChange): Promise<Settled<Done>> {
    const outcome = await this.outcome(lost);
    if (outcome === 'nothing') return 'nothing';
    if (outcome === 'done' && said(lost) === said(wanted)) return { reply: 'without labels' };
    const question = this.question(this.toldOf(lost, outcome));
    return (await this.overlays.confirm(question)) ? 'undone' : 'stop';
  }

  private async outcome(sent: SentChange) {
    return outcomeOf(sent.change.cantidad, sent.before, await this.stockOf(sent));
  }

  private async stockOf(lot: LotChange): Promise<MovedStock> {
    return movedStock(await this.requests.deLote(lot, lot.change.lote));
  }

  /** Before more of a lot is moved. */
  private question(told: Words): Question {
    const message = [this.texts.say(told), this.texts.get('ASK_STATUS_CHANGE_NOW')].join('\n\n');
    return { message, no: 'NO', loses: true };
  }

  /** What people read of a change whose answer got lost. */
  private toldOf(sent: LotChange, outcome: 'done' | 'doubtful'): Words {
    const what = said(sent);
    if (outcome === 'doubtful') return ['A:STATUS_PERHAPS_CHANGED', { what }];
    const { texts } = this;
    return [what, texts.get('STATUS_CHANGE_OK'), texts.get('A:RECEPTION_LABELS_LOST')].join('\n\n');
  }
}

/** What people know it by. */
const said = ({ articulo, nombre = articulo, change }: LotChange): string => {
  const { lote, estado, cantidad } = change;
  const goods = [nombre, lote, cantidad && formatTyped(cantidad)].filter(Boolean).join(' · ');
  return `${goods} → ${estado?.nombre ?? estado?.codigo ?? ''}`;
};
