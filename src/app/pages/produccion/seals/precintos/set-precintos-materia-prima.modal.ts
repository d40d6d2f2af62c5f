/*
 * Lets someone read the seals of an ingredient's pieces one after another, weigh a piece where
 * that is allowed, and remove it. A read code is looked up through `ProduccionService` and becomes
 * a row in `desglose`, from which the list and the total are computed. Rows that are the recipe
 * line's own objects change on the line at once, while rows read here reach it only through
 * `validate`.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { SealReading } from '../../../../components/barcode-reader/seal-reading';
import { PageHeader } from '../../../../components/frame/page-header';
import { TextPipe } from '../../../../components/text.pipe';
import { listOf } from '../../../../domain/list';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { numberOrZero, sum } from '../../../../domain/rounding';
import { DesgloseLote, Escandallo } from '../../../../models/escandallo';
import { DialogFrame } from '../../../../services/screen/dialog';
import { recalcularPesoTotal } from '../../ingredients/recipe-line';
import { PiezaPrecintada } from '../../produccion-actions';
import { ProduccionService } from '../../produccion.service';
import { PrecintosModal } from './precintos.modal';
import { SealArticle } from './seal-article';
import { SealRow } from './seal-row';

/** The sealed pieces of an ingredient, read one by one. Closes with {`desglose`, `isValidated`}. */
@Component({
  selector: 'app-set-precintos-materia-prima-modal',
  imports: [IonButton, IonContent, IonFooter, PageHeader, SealArticle, SealReading, SealRow, TextPipe],
  templateUrl: './set-precintos-materia-prima.modal.html',
  styleUrl: './precintos.modal.scss',
})
export class SetPrecintosMateriaPrimaModal extends PrecintosModal<{
  desglose: DesgloseLote[];
  isValidated: boolean;
}> {
  static readonly frame: DialogFrame = { label: 'LEER_PRECINTO', cssClass: 'modal-fullscreen95' };

  private readonly producciones = inject(ProduccionService);

  readonly escandallo = input.required<Escandallo>();
  readonly lote_desglose = input<DesgloseLote[]>();
  readonly cod_restaurante = input('');

  /** The line's own rows, then those read here; deleted ones stay. */
  private readonly desglose = linkedSignal(() => [...listOf<DesgloseLote>(this.lote_desglose())]);
  /** Newest first. */
  protected readonly pieces = computed(() =>
    this.desglose()
      .filter(({ borrado }) => !borrado)
      .reverse(),
  );
  protected readonly peso_total = computed(() => sum(this.pieces().map(({ peso }) => peso)));
  /** The piece that was read or weighed last. */
  protected readonly latest = signal<DesgloseLote | undefined>(undefined);

  protected checkBarCode(code: string): Promise<void> {
    // A removed piece is no longer in `pieces`, so its seal doesn't count as listed when it is
    // read again.
    const isListed = this.pieces().some(({ precinto }) => precinto === code);
    return this.readSeal(code, isListed, async () => {
      const { empresa, art_asociado } = this.escandallo();
      const [piece] = await this.producciones.buscarPrecinto(
        String(empresa ?? ''),
        this.cod_restaurante(),
        art_asociado,
        code,
      );
      if (piece) this.createNewDesglose(code, piece);
      return !!piece;
    });
  }

  private createNewDesglose(
    precinto: string,
    { peso, produccion_clave, produccion_idRegistroLote, produccion_lote }: PiezaPrecintada,
  ): void {
    // Where pieces may be weighed here, the row starts at 0 and is editable: a piece of 2.5 enters
    // as 0 until `pesarArticulo` sets its weight. Otherwise it enters as 2.5 and isn't editable.
    const editable = this.permitir_pesar_con_precinto();
    const row: DesgloseLote = {
      precinto,
      peso: editable ? 0 : numberOrZero(peso),
      units: 1,
      produccion_clave,
      produccion_idRegistroLote,
      produccion_lote,
      editable,
    };
    this.desglose.update((rows) => [...rows, row]);
    this.latest.set(row);
  }

  protected readonly pesarArticulo = oneAtATime(async (row: DesgloseLote) => {
    const peso = await this.weigh({ about: row.precinto });
    // No weight, or a weight of 0, leaves the row and `latest` as they were.
    if (!peso) return;
    this.change(row, { peso });
    this.latest.set(row);
  });

  protected deleteDesgloseLote(row: DesgloseLote): void {
    this.change(row, { borrado: true });
  }

  /** The line's own rows change on the line at once, however the dialog is closed, and its totals with them. */
  private change(row: DesgloseLote, change: Partial<DesgloseLote>): void {
    // The object is changed in place because `includes`, below and in `hasWork`, finds rows by
    // identity. The copied array is what makes the signal notify: with the same array, `pieces`
    // and `peso_total` would keep their old values.
    Object.assign(row, change);
    this.desglose.update((rows) => [...rows]);
    if (this.escandallo().desglose_lotes?.includes(row)) recalcularPesoTotal(this.escandallo());
  }

  /** The pieces read here join the line with OK. */
  hasWork(): boolean {
    return this.pieces().some((piece) => !this.escandallo().desglose_lotes?.includes(piece));
  }

  protected validate(): void {
    const desglose = this.desglose();
    // Removed rows count here too and go to the line marked `borrado`. An empty list leaves the
    // line untouched and closes with `isValidated` false.
    const isValidated = desglose.length > 0;
    if (isValidated) {
      const line = this.escandallo();
      line.isValidated = true;
      line.desglose_lotes = desglose;
      recalcularPesoTotal(line);
    }
    void this.close({ desglose, isValidated });
  }
}
