/*
 * Weighs a single piece on demand and hands its weight back to whoever opened the dialog. A tap
 * starts `leerBalanza`, which takes the first weight other than zero from the inherited `weigh`
 * and, if a production is given, has it recorded as a by-product. Only after that does `pesoLeido`
 * become true, and `finalizar` closes with the weight. The signals `pulsarParaPesar` and
 * `pesoLeido` hold how far the dialog has come.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../../components/frame/page-header';
import { TextPipe } from '../../../../components/text.pipe';
import { shownLot } from '../../../../domain/production';
import { WeighingBoard } from '../../../../modal/weighing/weighing-board/weighing-board';
import { WeighingDialog } from '../../../../modal/weighing/weighing-dialog';
import { Numeric } from '../../../../models/numeric';
import { Produccion } from '../../../../models/produccion';
import { DialogFrame } from '../../../../services/screen/dialog';
import { ProductionDetails } from '../../production-details';
import { WeighedProduction } from '../leer-peso-balanza/weighed-production';

/** Weighs one piece when it is told to. Closes with {`peso`}. */
@Component({
  selector: 'app-pesar-articulo-balanza',
  imports: [IonButton, IonContent, IonFooter, PageHeader, TextPipe, WeighingBoard],
  templateUrl: './pesar-articulo-balanza.page.html',
})
export class PesarArticuloBalanzaPage extends WeighingDialog<{ peso: number }> {
  static readonly frame: DialogFrame = { label: 'WEIGHT-SCALE', cssClass: 'modal-fullscreen' };

  private readonly details = inject(ProductionDetails);
  private readonly server = inject(WeighedProduction);

  /** Names what is weighed where no article does: a sealed piece. */
  readonly about = input<string>();
  readonly article = input<{ art_asociado?: string } | undefined>();
  readonly production = input<Produccion | undefined>();
  /** The state of what is weighed; 0 for none. */
  readonly estado = input<Numeric>(0);
  /** The production, when one is given, records the piece as something that it gave besides. */
  readonly guardar_subproducto = input<boolean | undefined>(true);

  /**
   * Shows a dash both without a production and for one whose lot comes out empty.
   */
  protected readonly lot = computed(() => {
    const production = this.production();
    return (production && shownLot(production)) || '-';
  });

  /**
   * True until weighing is asked for. No method here sets it back, so one opening of the dialog
   * starts one weighing.
   */
  protected readonly pulsarParaPesar = signal(true);
  /** The piece has its weight, recorded where it had to be. */
  protected readonly pesoLeido = signal(false);

  protected readonly decimals = 3;

  protected async leerBalanza(): Promise<void> {
    // The flag is lowered before the first wait, so a second tap finds it down and does nothing.
    // Without a scale it stays up, and a later tap can still start.
    if (!this.balanza() || !this.pulsarParaPesar()) return;
    this.pulsarParaPesar.set(false);
    // Zero is refused as an empty scale, while a weight below zero passes. Returning from the loop
    // also ends the series of readings.
    for await (const peso of this.weigh((weight) => weight !== 0)) {
      try {
        await this.saveProductionSubproducto(peso);
      } catch (failure) {
        // Marked before the error is passed on. `pesoLeido` stays false, so a piece that failed to
        // be recorded doesn't count as weighed.
        this.piece.set('lost');
        throw failure;
      }
      // Reached also when there was nothing to record: the weight then only had to be counted.
      this.piece.set('recorded');
      this.pesoLeido.set(true);
      return;
    }
  }

  protected finalizar(): void {
    this.finish({ peso: this.peso() });
  }

  private async saveProductionSubproducto(peso: number): Promise<void> {
    const production = this.production();
    // Without a production, or when recording is switched off, the piece is counted on the screen
    // and no request is made.
    if (!production || !this.guardar_subproducto()) return this.count(peso);
    // The scale is certain here, because `leerBalanza` returns early without one.
    const detail = this.server.subproductDetail({ peso, balanza: this.balanza()!, estado: this.estado() });
    const articulo = this.article()?.art_asociado ?? '';
    const given = { production, articulo, isSubproduct: true, detail };
    // Counting is handed over as `seen` instead of being done here, so the weight counts when the
    // recorder says so and not before.
    await this.details.record(given, { seen: () => this.count(peso) });
  }
}
