import { inject, Injectable, signal } from '@angular/core';

import { PedidoCompra } from '../../../models/pedido-compra';
import { SETTING } from '../../../models/settings';
import { WorkCentre } from '../../../services/centre/work-centre';
import { DeviceCopy } from '../../../services/kept/device-copy';
import { KeptWork } from '../../../services/kept/kept-work';
import { RecordLock } from '../../../services/kept/record-lock';
import { HelperService } from '../../../services/screen/helper.service';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { noLines } from '../lines/no-lines';
import { withBarcodes } from '../lines/order-line';
import { PedidosCompraService } from '../pedidos-compra.service';
import { RecepcionGuardada, receptionName } from './kept-reception';
import { LineaRecepcion } from './reception-line';
import { settled } from './rules/line-changes';
import { openReception, Reception } from './rules/open-reception';
import { resume } from './rules/resume';

/** Which order is received, as the page's address names it. */
export interface ReceptionAddress {
  orderNumber: string;
  deliveryNote?: string;
  deliveryNoteDate?: string;
  /** "true": it is taken out of the history. */
  historico?: string;
  /** Whose order it is: each has numbers of its own. */
  restaurante?: string;
}

/** The reception of one page: the server holds its order for it, and the device keeps every change. */
@Injectable()
export class ReceptionWork {
  private readonly helper = inject(HelperService);
  private readonly kept = inject(KeptWork);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly settings = inject(SettingsService);
  private readonly workCentre = inject(WorkCentre);

  private readonly opened = signal<Reception | undefined>(undefined);
  /** None until it has been loaded. */
  readonly reception = this.opened.asReadonly();
  /** Under which the device keeps it. */
  name = '';
  /** The server has it: nothing changes any more, and nothing is kept. */
  isBooked = false;
  readonly copy = new DeviceCopy();
  private lock?: RecordLock;

  /** The browser's back leads here from the menu too, where another restaurant is in force again. */
  isElsewhere({ restaurante }: ReceptionAddress): boolean {
    return !!restaurante && restaurante !== String(this.workCentre.inForce.restaurante);
  }

  /** Names the order of this page, before anything is loaded. */
  begin({ orderNumber }: ReceptionAddress): void {
    this.name = receptionName(this.workCentre.inForce, orderNumber);
    this.opened.set(undefined);
    this.isBooked = false;
    this.copy.begin();
  }

  /** Gives the lines on which something was recorded here that another device has received since. */
  async load(address: ReceptionAddress): Promise<LineaRecepcion[]> {
    const { orderNumber, historico } = address;
    const lock = this.pedidos.bloqueo(orderNumber, historico === 'true');
    this.lock = lock;
    try {
      if (historico === 'true') await this.pedidos.volverAPendiente(orderNumber);
      const reply = await lock.hold(() => this.pedidos.abrir(orderNumber));
      if (!reply.lineas?.length) throw noLines(orderNumber, reply, lock);
      const isManualHere = this.settings.value(SETTING.ENTRADA_MANUAL_CANT_ALB_PED) ?? true;
      const opened = openReception(reply, isManualHere);
      const kept = await this.kept.read<RecepcionGuardada>(this.name);
      const { reception, changed } = kept ? resume(opened, kept) : { reception: opened, changed: [] };
      if (this.lock !== lock) return []; // left meanwhile
      this.copy.begin(!!kept);
      // The note of one that goes on may have been corrected since the address was made.
      const begun = kept ? reception : { ...reception, order: withNote(reception.order, address) };
      this.opened.set(begun);
      if (!kept && address.deliveryNote) this.keep(begun); // it is the first thing to be kept
      return changed;
    } catch (failure) {
      if (!isOutage(failure)) void lock.release(); // else it is asked for again, or released by leaving
      throw failure;
    }
  }

  /** What comes of it is worked out for every line, shown and kept. */
  change(alter: (lines: readonly LineaRecepcion[]) => readonly LineaRecepcion[]): void {
    const reception = this.opened();
    if (!reception) return;
    const { barcodes, isOriginCentral } = reception;
    const lines = withBarcodes(alter(reception.lines), barcodes).map((line) =>
      settled(line, isOriginCentral),
    );
    this.publish({ ...reception, lines });
  }

  /** Codes may have been given to its articles. */
  nameCodes(): void {
    this.change((lines) => lines);
  }

  add(line: LineaRecepcion): void {
    const reception = this.opened();
    if (!reception) return;
    this.publish({ ...reception, lines: withBarcodes([...reception.lines, line], reception.barcodes) });
  }

  note(numalb_prov: string, fecha_albaran: string): void {
    const reception = this.opened();
    if (reception) this.publish({ ...reception, order: { ...reception.order, numalb_prov, fecha_albaran } });
  }

  end(): void {
    this.isBooked = true;
    this.copy.end();
    void this.lock?.release();
  }

  /** People learn where their work is, or else what the server says to the end of its lock. */
  async leave(): Promise<void> {
    const released = this.lock?.release();
    this.lock = undefined;
    if (await this.copy.leave()) return;
    const reply = (await released)?.reply;
    if (reply) this.helper.displayToast(reply, { color: 'secondary', duration: 3000 });
  }

  private publish(reception: Reception): void {
    if (this.isBooked) return;
    this.opened.set(reception);
    this.keep(reception);
  }

  private keep({ order, lines }: Reception): void {
    const work: RecepcionGuardada = { cabecera: order, lineas: [...lines] };
    void this.copy.write(this.name, work);
  }
}

const withNote = (order: PedidoCompra, { deliveryNote, deliveryNoteDate }: ReceptionAddress) => ({
  ...order,
  numalb_prov: deliveryNote || order.numalb_prov,
  fecha_albaran: deliveryNoteDate || order.fecha_albaran,
});
