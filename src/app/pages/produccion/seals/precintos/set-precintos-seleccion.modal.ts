/*
 * Reads, weighs and removes the sealed pieces of one production on the server, then pauses that
 * production and goes to the menu or on to its validation. Pieces that are read or changed go
 * through `show` into `detalles`, from which the visible pieces and the totals are computed.
 * `getProductionDetails` has to come first: it sets `production`, which reading, weighing and
 * removing need. Both ways out go through `leave`, which `isLeaving` keeps from running twice at
 * once. While the production holds a scale, the dialog also watches for its end elsewhere and for
 * others on that scale.
 */
import { Component, computed, ErrorHandler, inject, input, OnDestroy, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { SealReading } from '../../../../components/barcode-reader/seal-reading';
import { PageHeader } from '../../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { forAddress, isBeingWeighed, isLive, shownLot, totalsOf } from '../../../../domain/production';
import { ScaleTakeover } from '../../../../modal/select-balanza/scale-takeover';
import { Numeric } from '../../../../models/numeric';
import { Produccion, ProduccionDetalle } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { DialogFrame } from '../../../../services/screen/dialog';
import { DONE } from '../../../../services/screen/helper.service';
import { EndedElsewhere } from '../../ended-elsewhere';
import { ProductionPause } from '../../pause/production-pause';
import { ProduccionService } from '../../produccion.service';
import { PrecintosModal } from './precintos.modal';
import { SealArticle } from './seal-article';
import { SealRow } from './seal-row';
import { checkDatosProduccion, withPieces } from './selection-pieces';
import { SelectionReadings } from './selection-readings';

/** The sealed pieces of a selection production, read one by one. It carries the production on by itself. */
@Component({
  selector: 'app-set-precintos-seleccion-modal',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    LoadAgain,
    PageHeader,
    SealArticle,
    SealReading,
    SealRow,
    TextPipe,
  ],
  templateUrl: './set-precintos-seleccion.modal.html',
  styleUrl: './precintos.modal.scss',
})
export class SetPrecintosSeleccionModal extends PrecintosModal implements OnDestroy, OnInit {
  static readonly frame: DialogFrame = { label: 'LEER_PRECINTO', cssClass: 'modal-fullscreen' };

  private readonly elsewhere = inject(EndedElsewhere);
  private readonly errors = inject(ErrorHandler);
  private readonly nav = inject(NavController);
  private readonly pause = inject(ProductionPause);
  private readonly producciones = inject(ProduccionService);
  private readonly readings = inject(SelectionReadings);
  private readonly takeover = inject(ScaleTakeover);

  readonly produccion = input<Produccion | undefined>();
  /** The same, once it has been found to be whole. */
  private production?: Produccion;

  /** Removed pieces too. */
  private readonly detalles = signal<ProduccionDetalle[]>([]);
  protected readonly pieces = computed(() => this.detalles().filter(isLive));
  protected readonly totals = computed(() => totalsOf(this.pieces()));
  /** The number of the piece that was read or weighed last. */
  protected readonly latest = signal<Numeric>(undefined);

  protected readonly pageLoad = new PageLoad();
  protected readonly shownLot = shownLot;

  private isClosed = false;
  private isLeaving = false;
  /** The pieces with which the production was paused: that isn't done again when the next step fails. */
  private pausedWith?: ProduccionDetalle[];

  ngOnInit(): void {
    void this.getProductionDetails();
    if (!this.holdsScale) return;
    void this.watch();
    void this.share();
  }

  ngOnDestroy(): void {
    this.isClosed = true;
  }

  /** A production would keep its scale. */
  protected override closesByBack(): boolean {
    // Going back doesn't close the dialog in this case. `leave` does so at its end, once the
    // production is paused and the menu has been opened.
    if (this.holdsScale) void this.pausar();
    return !this.holdsScale;
  }

  /** One that was started a moment ago is read while it is paused. */
  private get holdsScale(): boolean {
    const production = this.produccion();
    return !!production && isBeingWeighed(production);
  }

  private async watch(): Promise<void> {
    const isOver = () => this.isClosed;
    // A pause made by this dialog counts as busy too, even after a later step has failed and
    // `leave` has reset `isLeaving`.
    const isBusy = () => this.isLeaving || !!this.pausedWith;
    const gone = await this.elsewhere.watch(this.produccion()!, isOver, isBusy);
    if (!gone) return;
    // From here on `checkBarCode` and `leave` return at once, so no further code is read and no
    // pause is begun for a production that is gone.
    this.isLeaving = true;
    await this.elsewhere.explains(this.produccion()!, gone);
  }

  /** Others may have begun on the same scale a moment ago. */
  private async share(): Promise<void> {
    const [scale, production] = [this.selected_balanza(), this.produccion()];
    if (!scale || !(await this.takeover.othersOn(scale, production)).length) return;
    // When the scale isn't taken over, this production gives way and is paused, unless the dialog
    // was destroyed during the wait.
    if (!(await this.takeover.take(scale, production)) && !this.isClosed) await this.pausar();
  }

  protected async getProductionDetails(): Promise<void> {
    // Set before the load, so that a load that fails leaves `production` in place and `leave` can
    // still pause it.
    const production = (this.production = checkDatosProduccion(this.produccion()));
    await this.elsewhere.work(production, async () =>
      this.show(
        await this.pageLoad.run('LOADING_DATA', () => this.producciones.detallesSeleccion(production)),
      ),
    );
  }

  protected async checkBarCode(code: string): Promise<void> {
    if (this.isLeaving) return; // it would be missing from the totals
    const { production } = this;
    if (!production) {
      throw new Error('Para buscar el precinto es necesario que el nº de la producción esté definido.');
    }
    const isListed = this.pieces().some((piece) => piece.codigo_precinto_seleccion === code);
    const find = async () => {
      await this.elsewhere.check(production);
      // Where pieces may be weighed here, no label is asked for yet: `pesarArticulo` asks for it
      // together with the weight.
      const imprimir_etiqueta = !this.permitir_pesar_con_precinto();
      const piece = await this.readings.read(production, code, {
        imprimir_etiqueta,
        idImpresora: this.printer(),
      });
      // A code without a piece leaves the list and `latest` alone and answers false.
      if (piece) this.show([piece], piece.num_det);
      return !!piece;
    };
    await this.elsewhere.work(production, () => this.readSeal(code, isListed, find));
  }

  protected readonly pesarArticulo = oneAtATime(async (piece: ProduccionDetalle) => {
    const { production } = this;
    const { num_det, codigo_precinto_seleccion: seal = '' } = piece;
    const peso = await this.weigh({ about: seal, production, guardar_subproducto: false });
    if (!peso || !production) return;
    const reading = {
      imprimir_etiqueta: true,
      idImpresora: this.printer(),
      peso,
      actualiza_peso_precinto: true as const,
      num_det_actualizar: num_det,
    };
    await this.elsewhere.change(production, 'Actualizando peso...', async () => {
      await this.readings.read(production, seal, reading, piece);
      // The list takes the new weight only after `read` has succeeded; a failure leaves the old
      // one showing.
      this.show([{ ...piece, peso }], num_det);
    });
  });

  protected readonly deleteDetalle = oneAtATime(async (piece: ProduccionDetalle) => {
    const isSure = await this.overlays.confirm({
      header: 'Confirmación de eliminación de precinto',
      message: '¿Está seguro que quiere eliminar el precinto y la materia prima asociada?',
      no: 'NO',
      loses: piece.codigo_precinto_seleccion || true,
    });
    if (!isSure || !this.production) return;
    await this.elsewhere.change(this.production, 'Eliminando...', async () => {
      await this.producciones.eliminarPrecinto(piece);
      // The piece stays in `detalles` with `anulada` set, and `isLive` keeps it out of `pieces`.
      // Without a second argument `show` leaves `latest` as it was.
      this.show([{ ...piece, anulada: 'S' }]);
      this.helper.displayToast('HA SIDO ELIMINADO EL PRECINTO Y LA MATERIA PRIMA ASOCIADA', {
        ...DONE,
        duration: 3000,
      });
    });
  });

  protected pausar(): Promise<void> {
    return this.leave(() => this.nav.navigateRoot('/menu'));
  }

  protected finalizar(): Promise<void> {
    return this.leave(() => {
      // This runs after the pause, so `detalles()` already holds the server's count if that could
      // be had. The paused state and the scale '0' are put on a copy; `this.production` keeps its
      // own values.
      const production = checkDatosProduccion(this.production);
      const { articulo_data: articulo } = production;
      const paused = { ...production, detalles: this.detalles(), pausada: 'S', idBalanza: '0' };
      const data = { ...forAddress(paused), articulo };
      return this.nav.navigateForward(['/end-production/validate-production', JSON.stringify(data)]);
    });
  }

  /** Pauses the production and goes on. The dialog closes last, so that a step that failed can be tried again. */
  private async leave(go: () => Promise<unknown>): Promise<void> {
    if (this.isLeaving) return;
    this.isLeaving = true;
    const { production } = this;
    const leave = async () => {
      // Compared by identity. When only a later step failed, the array is still the same and the
      // pause stands; when it has been replaced since, for instance by another piece that was
      // read, the production is paused again with the new totals.
      if (production && this.pausedWith !== this.detalles()) await this.pauseProduction(production);
      await go();
      await this.close();
    };
    try {
      await (production ? this.elsewhere.work(production, leave) : leave());
    } finally {
      // Reset even when a step throws, or no second try could start.
      this.isLeaving = false;
    }
  }

  private async pauseProduction(production: Produccion): Promise<void> {
    await this.overlays.loading('Actualizando materia prima...', async () => {
      // This check stands outside the `catch`, so its failure stops the pause. A failure to state
      // the total is only reported, and the production is paused all the same.
      await this.elsewhere.check(production);
      await this.actualizarTotalMateriaPrima(production).catch((failure) => this.errors.handleError(failure));
    });
    await this.pause.pause(production);
    // Taken after the count, which may have replaced the array. Taken before it, the two would
    // differ in `leave`, and a second try would pause again.
    this.pausedWith = this.detalles();
  }

  /**
   * States what the pieces come to. The server's count: it may have taken or removed one although its reply was
   * lost.
   */
  private async actualizarTotalMateriaPrima(production: Produccion): Promise<void> {
    const taken = await this.producciones.detallesSeleccion(production);
    // Only pieces that aren't live are kept from the list; the live ones come from the server. If
    // A is live and B removed here, and the server answers A and C, then A is renewed, C is added
    // and B stays as removed. A live piece that the server doesn't know drops out.
    this.detalles.update((listed) =>
      withPieces(
        listed.filter((piece) => !isLive(piece)),
        taken,
      ),
    );
    // The total is sent with the last live piece that has a lot record, but its amounts cover all
    // live pieces. When no piece has such a record, nothing is sent.
    const piece = this.pieces()
      .filter(({ objMateriaPrimaLote }) => objMateriaPrimaLote)
      .at(-1);
    if (!piece?.objMateriaPrimaLote) return;
    await this.producciones.totalMateriaPrima(piece, piece.objMateriaPrimaLote, {
      cantidad_restada: this.totals().peso,
      unidades_en_articulos_peso: this.totals().unidades,
    });
  }

  private printer(): string | undefined {
    return this.settings.value(SETTING.PRINTER);
  }

  private show(pieces: ProduccionDetalle[], latest: Numeric = this.latest()): void {
    this.detalles.update((listed) => withPieces(listed, pieces));
    this.latest.set(latest);
  }
}
