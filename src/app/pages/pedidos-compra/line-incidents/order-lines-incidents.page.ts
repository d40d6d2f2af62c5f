/*
 * Opens one order under a lock and lets its lines be chosen, one after another, to have incidents
 * entered in a dialog. On start the incidents kept on the device are read first, then the order,
 * whose answer fills the signals from which the rows and the search results are derived. A scan
 * that matches a line ends in editArticleInfo, which puts the saved line into the list at once and
 * then reads the order again. That reading is kept in a field, so that the next scan waits for it.
 * The lock is made before the first load and released when the page is destroyed.
 */
import { Component, computed, DestroyRef, inject, input, OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { CloseFooter } from '../../../components/frame/close-footer';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { LineSearch } from '../../../components/lists/line-search';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { getArticleFromDataBarcode, getDataFromBarcode } from '../../../domain/barcodes/barcode';
import { searchable } from '../../../domain/formats';
import { listOf } from '../../../domain/list';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { isGiven } from '../../../domain/rounding';
import { Numeric } from '../../../models/numeric';
import { CodigoEan, IncidenciaCompra, PedidoCompra, PedidoCompraLinea } from '../../../models/pedido-compra';
import { SETTING } from '../../../models/settings';
import { DeviceStore, ENTRY } from '../../../services/kept/device-store';
import { RecordLock } from '../../../services/kept/record-lock';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { noLines } from '../lines/no-lines';
import { barcodeOf, nameOf } from '../lines/order-line';
import { areAmountsShown } from '../lines/order-totals';
import { OrderInfoButton } from '../order-info/order-info-button';
import { PedidosCompraService } from '../pedidos-compra.service';
import { noted } from './incidents';
import { LineIncidentEntryComponent } from './line-incident-entry.component';

/** Notes what is wrong with the lines of an order, one by one. Nothing is received. */
@Component({
  selector: 'app-order-lines-incidents',
  imports: [
    CloseFooter,
    Icon,
    IonContent,
    KeyboardComponent,
    LineSearch,
    LoadAgain,
    OrderInfoButton,
    PageHeader,
    TextPipe,
  ],
  templateUrl: './order-lines-incidents.page.html',
  styleUrl: './order-lines-incidents.page.scss',
})
export class OrderLinesIncidentsPage extends Dialog implements OnInit {
  static readonly frame: DialogFrame = { label: 'ORDER_INCIDENT_ENTRY', cssClass: 'modal-fullscreen' };

  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly pedidos = inject(PedidosCompraService);
  private readonly settings = inject(SettingsService);
  private readonly store = inject(DeviceStore);

  /** As the list has it. */
  readonly order = input.required<PedidoCompra>();
  readonly historico = input(false);

  private lock?: RecordLock;
  protected readonly pageLoad = new PageLoad();
  /** The order as it was opened; none before. */
  protected readonly pedido = signal<PedidoCompra | undefined>(undefined);
  private readonly lines = signal<readonly PedidoCompraLinea[]>([]);
  /** Whoever assigns a barcode adds it to this very list. */
  private readonly codigos_ean = signal<CodigoEan[]>([]);
  private readonly purchase_incidents = signal<readonly IncidenciaCompra[]>([]);
  /** The articles whose incidents have been saved since the order was opened. */
  private readonly saved = signal<ReadonlySet<string>>(new Set());

  /** The order is being read anew. */
  private reading?: Promise<void>;

  /**
   * Derived anew whenever the lines, the barcodes, the incidents or the saved articles change. The
   * text joins the article's code, its own name and the provider's, so a search finds a line by
   * any of the three.
   */
  protected readonly rows = computed(() =>
    this.lines().map((line) => ({
      line,
      name: nameOf(line),
      amount: amountText(line.extra_data?.importe_linea),
      isDone: !!line.validado || this.saved().has(line.articulo),
      hasBarcode: !!barcodeOf(line, this.codigos_ean()),
      noted: noted(line, this.purchase_incidents()),
      text: searchable(`${line.articulo} ${nameOf(line)} ${line.descripcion_articulo}`),
    })),
  );
  protected readonly term = signal('');
  /**
   * Both sides go through searchable, so "atun" finds "Atún".
   */
  protected readonly found = computed(() => {
    const term = searchable(this.term().trim());
    return this.rows().filter(({ text }) => text.includes(term));
  });

  /** The sign of the currency, where costs are shown. */
  protected readonly currency = computed(() => {
    // Two settings must agree: costs are switched on, and the kind of amount is "0", "1", "2" or
    // empty, which counts as "0". Otherwise the result is undefined. The euro sign stands in while
    // no order is loaded or the order names no symbol.
    const isShown =
      this.settings.value(SETTING.MOSTRAR_COSTES) &&
      areAmountsShown(this.settings.value(SETTING.IMPORTES_PEDIDOS_IVA));
    return isShown ? this.pedido()?.simbolo_divisa || '€' : undefined;
  });

  constructor() {
    super();
    // A change of page closes it without asking.
    inject(DestroyRef).onDestroy(() => void this.release());
  }

  ngOnInit(): void {
    // A required input can't be read in the constructor, so the lock is made here. It has to come
    // before load, since getOrderInfo returns without asking for anything while there is no lock.
    this.lock = this.pedidos.bloqueo(this.order().numped, this.historico());
    void this.load();
  }

  protected async load(): Promise<void> {
    // A failed read of the device's store is passed on as undefined, so it doesn't keep the order
    // from loading.
    this.purchase_incidents.set(
      listOf(await this.store.get(ENTRY.PURCHASE_INCIDENTS).catch(() => undefined)),
    );
    await this.pageLoad.run('A:LOADING_ORDER', () => this.getOrderInfo());
  }

  /** Only what wasn't answered is worth asking again: any other failure leads back to the list. */
  private async getOrderInfo(): Promise<void> {
    const { lock } = this;
    const { numped } = this.order();
    if (!lock) return;
    try {
      const reply = await lock.hold(() => this.pedidos.abrir(numped, { devolver_incidencias_linea: 'S' }));
      // Checked before any signal is set, so an answer without lines leaves what is on screen
      // untouched. The error is caught just below and, not being an outage, closes the page.
      if (!Array.isArray(reply.lineas)) throw noLines(numped, reply, lock);
      this.pedido.set(reply.pedido);
      this.lines.set(reply.lineas);
      this.codigos_ean.set(listOf(reply.codigos_ean));
    } catch (failure) {
      // On opening, this reaches pageLoad; after a save, editArticleInfo swallows it.
      if (isOutage(failure)) throw failure;
      void this.refuse(failure as Error);
    }
  }

  private async refuse(failure: Error): Promise<void> {
    // Closed first, so that the message comes after this page has gone.
    await this.close();
    await this.overlays.tell(failure, 'CLOSE');
  }

  protected readonly checkBarCode = async (code: string): Promise<void> => {
    await this.reading; // the next box is scanned while the last one is being saved
    if (this.overlays.depth() > 1) {
      this.helper.displayToast('E:LINE_EDITOR_OPEN');
      return;
    }
    const data = getDataFromBarcode(code);
    if (!data.codEan) return;
    const cod_art = getArticleFromDataBarcode(this.codigos_ean(), data)?.cod_art;
    // Compared as strings, because 62 and "62" are the same article. A barcode without an article
    // leaves cod_art undefined, which ends in the beep below.
    const line = this.lines().find(({ articulo }) => String(articulo) === String(cod_art));
    if (line) {
      await this.editArticleInfo(line);
    } else {
      this.helper.playBeep();
      this.helper.displayToast('E:BARCODE_NOT_FOUND_IN_ORDER');
    }
  };

  protected readonly editArticleInfo = oneAtATime(async (line: PedidoCompraLinea) => {
    const order = this.pedido();
    if (!order) return;
    const saved = await this.overlays.open(LineIncidentEntryComponent, {
      line,
      order,
      barcodes: this.codigos_ean(),
      purchase_incidents: this.purchase_incidents(),
    });
    // The dialog was handed this very array and may have added to it, which a signal doesn't
    // notice while the reference stays the same. The copy makes the rows look for barcodes again.
    // It comes before the check on saved because a barcode may have been added even when no
    // incident was saved.
    this.codigos_ean.update((barcodes) => [...barcodes]);
    if (!saved) return;
    // Kept by article and not by line object, since the reading below replaces all the objects;
    // the row stays marked as done.
    this.saved.update((articles) => new Set([...articles, line.articulo]));
    this.lines.update((lines) => lines.map((other) => (other === line ? saved : other)));
    // Without an answer the line shows what was saved all the same.
    this.reading = this.overlays
      .loading('Actualizando pedido', () => this.getOrderInfo())
      .catch(() => undefined);
  });

  /** Nobody waits for it: whoever opens the order again keeps it. */
  private async release(): Promise<void> {
    const reply = (await this.lock?.release())?.reply;
    if (reply) this.helper.displayToast(reply, { color: 'secondary', duration: 3000 });
  }
}

const MONEY = new Intl.NumberFormat('es-ES', { minimumFractionDigits: 2, maximumFractionDigits: 2 });
/**
 * An amount that isn't given stays blank, where Number(null) would show as "0,00". "3.5" reads
 * "3,50".
 */
const amountText = (amount: Numeric): string => (isGiven(amount) ? MONEY.format(Number(amount)) : '');
