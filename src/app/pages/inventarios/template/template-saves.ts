import { inject, Injectable } from '@angular/core';

import { KeptWork } from '../../../services/kept/kept-work';
import { Change, Recall, SendOnce } from '../../../services/kept/send-once';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { InventariosService } from '../inventarios.service';
import { InventoryAddress } from '../inventory-address';
import { dropKept, TemplateCounts, templateKey } from './template-counts';
import { CountedUnits, countedUnits } from './template-lines';

/** What has been sent, for whoever has to find out whether it arrived. */
interface SentTemplate {
  address: InventoryAddress;
  name: string;
  units: CountedUnits;
}

/** The kind of these changes. */
export const TEMPLATE = 'template';

/** Brings what was counted by template to the server, once: it ends the lock, and others may count from then on. */
@Injectable({ providedIn: 'root' })
export class TemplateSaves implements Recall<SentTemplate> {
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly overlays = inject(Overlays);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);
  private readonly works = inject(KeptWork);

  /** Without any counts it ends the lock alone. False when the person would rather not send them again. */
  async send(address: InventoryAddress, counts: TemplateCounts): Promise<boolean> {
    do {
      const sent = await this.sendOnce.send(this.change(address, counts), (units) => counts.drop(units));
      if (!sent) return false;
    } while (!counts.isEmpty()); // counted after an earlier try that has arrived
    return true;
  }

  /** After the end of the app. Where others have counted since, what differs is offered with the inventory. */
  async recall(lost: SentTemplate): Promise<boolean> {
    const arrived = await this.arrived(lost);
    if (!arrived) return false;
    await dropKept(this.works, templateKey(lost.address), arrived);
    const isDone = isWhole(arrived, lost);
    if (isDone) this.helper.displayToast(`${this.texts.get('INVENTORY_SAVED')}: ${lost.name}`, DONE);
    return isDone;
  }

  private change(address: InventoryAddress, counts: TemplateCounts): Change<CountedUnits, SentTemplate> {
    const { nombre } = counts.header;
    return {
      kind: TEMPLATE,
      name: templateKey(address),
      what: `${this.texts.get('INVENTORY')}: ${nombre}`,
      mark: () => ({ address, name: nombre, units: countedUnits(Object.values(counts.lines())) }),
      send: async ({ units }) => {
        await this.inventarios.guardarPlantilla(address, counts.header, counts.lines());
        return units;
      },
      settle: async (lost) => {
        const arrived = await this.arrived(lost);
        if (!arrived) return 'nothing';
        await counts.drop(arrived);
        if (isWhole(arrived, lost)) return { reply: arrived };
        const question = { message: 'A:UPLOAD_AGAIN', no: 'NO' } as const;
        return (await this.overlays.confirm(question)) ? 'undone' : 'stop';
      },
    };
  }

  /** What of it stands on the server, or has left the inventory; nothing while the lock holds that it ends. */
  private async arrived({ address, units }: SentTemplate): Promise<CountedUnits | undefined> {
    const { inventario, lineas } = await this.inventarios.abrirPlantilla(address);
    if (this.inventarios.isHeldAlone(inventario)) return undefined;
    const now = countedUnits(lineas);
    const standing = Object.entries(units).filter(([cod, counted]) => (now[cod] ?? counted) === counted);
    return Object.fromEntries(standing);
  }
}

const isWhole = (arrived: CountedUnits, { units }: SentTemplate): boolean =>
  Object.keys(arrived).length === Object.keys(units).length;
