import { Component, computed, inject, input, OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../../components/frame/page-header';
import { TextPipe } from '../../../../components/text.pipe';
import { articleCode } from '../../../../domain/articles/article-name';
import { CRUMBS } from '../../../../domain/equipment/direct-scale';
import { formatWeight } from '../../../../domain/formats';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { shownLot } from '../../../../domain/production';
import { ScaleTakeover } from '../../../../modal/select-balanza/scale-takeover';
import { WeighingBoard } from '../../../../modal/weighing/weighing-board/weighing-board';
import { WeighingDialog } from '../../../../modal/weighing/weighing-dialog';
import { WeighingFoot } from '../../../../modal/weighing/weighing-foot';
import { Articulo } from '../../../../models/articulo';
import { Numeric } from '../../../../models/numeric';
import { LineaSubproducto, Produccion } from '../../../../models/produccion';
import { Words } from '../../../../models/texts';
import { DialogFrame } from '../../../../services/screen/dialog';
import { HelperService } from '../../../../services/screen/helper.service';
import { Overlays } from '../../../../services/screen/overlays';
import { ApiError } from '../../../../services/server/api-error';
import { EndedElsewhere, OpenProduction } from '../../ended-elsewhere';
import { Given, ProductionDetails } from '../../production-details';
import { Precinto } from '../../seals/set-precinto/set-precinto.component';
import { Classification, classificationError } from './classification';
import { WeighedProduction } from './weighed-production';

export interface Weighed {
  /** As the server holds it by now. */
  production?: Produccion;
  /** It is paused: its scale is left to others. */
  needsScale?: boolean;
}

/**
 * Weighs piece after piece and records each one: of a production, or of what it gives besides. Closes with what was
 * {@link Weighed}, or with nothing when the production is left paused.
 */
@Component({
  selector: 'app-leer-peso-balanza',
  imports: [IonButton, IonContent, IonFooter, PageHeader, TextPipe, WeighingBoard, WeighingFoot],
  templateUrl: './leer-peso-balanza.page.html',
})
export class LeerPesoBalanzaPage extends WeighingDialog<Weighed> implements OnInit {
  static readonly frame: DialogFrame = { label: 'WEIGHT-SCALE', cssClass: 'modal-fullscreen' };

  private readonly classification = inject(Classification);
  private readonly details = inject(ProductionDetails);
  private readonly elsewhere = inject(EndedElsewhere);
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(WeighedProduction);
  private readonly takeover = inject(ScaleTakeover);

  /** The article that is produced, or the line of what it gives besides. */
  readonly article = input.required<Partial<Articulo> & Partial<LineaSubproducto>>();
  readonly production = input.required<Produccion>();
  /** The state of what is weighed; 0 for none. */
  readonly estado = input<Numeric>(0);
  /** Each piece gets a class by its weight, and a seal. */
  readonly is_clasificacion = input<boolean>();
  readonly pesar_subproducto = input<boolean>();
  /** The last weighing of a production that waits to be closed for good. */
  readonly pesar_actualizar_produccion = input<boolean>();
  /** The pieces get their final labels later. */
  readonly detalles_fake = input<boolean>();
  /** The label to print in place of the production's own. */
  readonly idEtiqueta = input<Numeric>();

  protected readonly lot = computed(() => shownLot(this.production()) || undefined);
  protected readonly shownArticle = computed(() => {
    if (this.pesar_subproducto()) return this.article().articulo;
    // A production that has just started knows its article by the code alone.
    const produced = this.production().articulo;
    return produced?.desc_corta ? produced : this.article();
  });

  protected readonly decimals = 4;
  /** Whether the piece that is on its way to the server gets there. */
  private recording = Promise.resolve(true);
  /** The number of the last piece on the server, as far as it is known. */
  private lastDetail?: Promise<number | undefined>;
  /** The scale is read only while it `weighs`, not while people decide whose it is (`shares`) or whether they leave. */
  private state: 'weighs' | 'shares' | 'leaves' | 'isOver' = 'weighs';
  /** The production was to be paused for its end: it may have been, although the answer got lost. */
  private isEnding = false;

  ngOnInit(): void {
    if (this.holdsScale) {
      void this.watch();
      void this.share();
    }
    void this.weighPieces();
  }

  protected override isPaused(): boolean {
    return this.state !== 'weighs';
  }

  private async weighPieces(): Promise<void> {
    const error = this.is_clasificacion() && classificationError(this.article());
    if (error) return this.alertArticleSeleccion(error);
    await this.beginWhereItStands();
    for await (const peso of this.weigh((weight) => weight > CRUMBS)) {
      const seal = (await this.isReady(peso)) && (await this.readSeal(peso));
      if (seal) {
        this.recording = this.record(peso, seal);
        await this.recording;
        this.recording = Promise.resolve(true);
      } else this.piece.set('lost'); // also one that stays without its seal
    }
  }

  private async watch(): Promise<void> {
    const isOver = () => this.closed || this.state === 'isOver';
    const isBusy = () => this.state === 'leaves' || this.piece() === 'weighed';
    const gone = await this.elsewhere.watch(this.opened, isOver, isBusy);
    if (!gone) return;
    this.state = 'isOver';
    await (this.isEnding ? this.liberarBalanzaSoloPeso(true) : this.isGone(gone));
  }

  /** Others may have begun on the same scale a moment ago: until that is known, what lies on it is theirs. */
  private async share(): Promise<void> {
    const [scale, production] = [this.balanza(), this.production()];
    this.state = 'shares';
    const others = scale ? await this.takeover.othersOn(scale, production) : [];
    if (this.state !== 'shares') return; // somebody has left, or others were faster
    const isTaken = !scale || !others.length || (await this.takeover.take(scale, production));
    if (this.state !== 'shares') return;
    this.state = isTaken ? 'weighs' : 'leaves';
    if (isTaken) return;
    try {
      await this.overlays.loading('Liberando balanza...', () =>
        this.server.liberarBalanzaSoloPeso(production),
      );
      this.finish({ needsScale: true });
    } catch (failure) {
      if (await this.isGone(failure)) return;
      this.helper.displayToast(failure as Error);
      await this.share(); // it is still held here
    }
  }

  /** A production would keep its scale. */
  protected override closesByBack(): boolean {
    if (this.holdsScale) void this.pausar();
    return !this.holdsScale;
  }

  /** What is weighed is the production itself, while it runs. */
  private get holdsScale(): boolean {
    return !this.pesar_subproducto() && !this.pesar_actualizar_produccion();
  }

  protected pausar(): Promise<void> {
    return this.leave(
      '¿Quiere pausar la producción definitivamente?',
      'NO, reanudar la lectura de peso',
      false,
    );
  }

  protected finalizar(): Promise<void> {
    return this.leave('¿Quiere finalizar la producción definitivamente?', 'NO, seguir leyendo el peso', true);
  }

  protected finalizarLeer(): Promise<void> {
    return this.leave('¿Ya ha acabado de leer el subproducto?', 'NO, seguir leyendo el peso', true);
  }

  /** What the last weighing has left open is told first. */
  private async beginWhereItStands(): Promise<void> {
    const { given } = this;
    const open = await this.details.recallOf(given);
    if (open) this.tellNotRecorded(Number(open.peso));
    // Nobody waits for it here. After a failure it is read again with the first piece.
    this.lastDetail = this.details.last(given).catch(() => undefined);
  }

  /** The next piece has to wait until it is known what became of the last one. */
  private async isReady(peso: number): Promise<boolean> {
    try {
      await this.settleLost();
      return !this.isPaused() && !this.closed; // somebody may want to end it meanwhile
    } catch (failure) {
      return this.tellLost(peso, failure as ApiError);
    }
  }

  private async settleLost(): Promise<void> {
    await this.details.settle(this.given);
  }

  /** Nothing for a piece that needs a seal and got none. */
  private async readSeal(peso: number): Promise<Partial<Precinto> | undefined> {
    if (!this.is_clasificacion()) return {};
    const seal = await this.classification.readSeal(peso, this.article(), this.production());
    return this.closed ? undefined : seal;
  }

  private async record(peso: number, seal: Partial<Precinto>): Promise<boolean> {
    const save = () => this.save(peso, seal);
    try {
      await (seal.barcode ? this.overlays.loading('PROCESSING', save) : save());
      return true;
    } catch (failure) {
      return this.tellLost(peso, failure as ApiError);
    }
  }

  private async tellLost(peso: number, failure: ApiError): Promise<false> {
    const { status, message } = failure;
    this.piece.set('lost');
    if (await this.isGone(failure)) {
      this.helper.displayToast(['E:PIECE_LEFT_OUT', { peso: formatWeight(peso) }]);
    } else if (status) this.helper.displayToast(message, { topic: REFUSAL });
    else this.tellNotRecorded(peso);
    return false;
  }

  private tellNotRecorded(peso: number): void {
    const message: Words = ['E:PIECE_NOT_RECORDED', { peso: formatWeight(peso, '') }];
    this.helper.displayToast(message, { topic: lossOf(peso) });
  }

  /** Whether something failed because others have put an end to the production: then nothing more is weighed. */
  private async isGone(failure: unknown): Promise<boolean> {
    const isGone = await this.elsewhere.explains(this.opened, failure);
    if (isGone) this.finish();
    return isGone;
  }

  private async save(peso: number, seal: Partial<Precinto>): Promise<void> {
    const { given } = this;
    await this.check();
    const piece = { peso, balanza: this.balanza()!, estado: this.estado() };
    const detail = given.isSubproduct
      ? this.server.subproductDetail(piece)
      : this.server.pieceDetail(piece, {
          detalle_fake: this.detalles_fake() ? 'S' : 'N',
          idEtiqueta: this.idEtiqueta(),
          codigo_precinto: seal.barcode,
          print_label_precinto: seal.print_label,
        });
    const last = await this.lastDetail;
    const number = await this.details.record({ ...given, detail }, { seen: () => this.count(peso), last });
    this.lastDetail = Promise.resolve(number);
    this.helper.closeMessages(REFUSAL, lossOf(peso));
  }

  /** Fails when others have put an end to the production. */
  private async check(): Promise<void> {
    await this.elsewhere.check(this.opened, this.holdsScale);
    this.isEnding = false;
  }

  private get opened(): OpenProduction {
    const production = { ...this.production(), idBalanza: this.balanza()?.codigo };
    return production.articulo?.desc_corta ? production : { ...production, articulo: this.article() };
  }

  /** What a piece is recorded as. */
  private get given(): Omit<Given, 'detail'> {
    const article = this.article();
    const { empresa, restaurante, num_prod, num_lin, lote, lote_formateado } = this.production();
    const isSubproduct = this.pesar_subproducto();
    return {
      production: { empresa, restaurante, num_prod, num_lin, lote, lote_formateado },
      articulo: isSubproduct ? article.art_asociado! : articleCode(article),
      nombre: this.shownArticle()?.desc_corta,
      isSubproduct,
    };
  }

  /** Asks, frees the scale and closes. After a failure only what has not been done is tried again. */
  private readonly leave = oneAtATime(async (message: string, no: string, returning: boolean) => {
    const { recording } = this;
    try {
      if (this.state !== 'isOver') {
        this.state = 'leaves';
        const header = this.shownArticle()?.desc_corta;
        // Others may have taken the scale while the question was open.
        if (!(await this.overlays.confirm({ header, message, no }))) return await this.check();
      }
      await this.overlays.loading('Liberando balanza...', async () => {
        // A piece that did not get to the server is to be weighed again first.
        if (await recording) await this.liberarBalanzaSoloPeso(returning);
      });
    } catch (failure) {
      if (!(await this.isGone(failure))) throw failure;
    } finally {
      if (this.state === 'leaves') this.state = 'weighs';
    }
  });

  private async liberarBalanzaSoloPeso(returning: boolean): Promise<void> {
    const production = this.production();
    if (this.state !== 'isOver') {
      await this.settleLost();
      this.isEnding = returning;
      await this.server.liberarBalanzaSoloPeso(production);
    }
    this.state = 'isOver';
    this.finish(
      returning ? { production: await this.server.getProduccionActualizada(production) } : undefined,
    );
  }

  /** No piece of this article can be classified: the only way is out. */
  private async alertArticleSeleccion(error: string): Promise<void> {
    await this.overlays.tell(error, 'SALIR');
    this.finish();
    await this.server.liberarBalanzaSoloPeso(this.production());
  }
}

/** What the server has against a piece holds until one counts. */
const REFUSAL = 'piece refused';
/** A piece that got lost stays on the screen, whatever is weighed after it, until one of its weight counts. */
const lossOf = (peso: number): string => `lost ${formatWeight(peso)}`;
