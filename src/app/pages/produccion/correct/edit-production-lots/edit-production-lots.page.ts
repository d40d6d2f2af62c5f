/*
 * Loads the lots of one ingredient when the dialog starts, keeps them in a signal while they are
 * corrected, and derives from it both the number of touched lots and the total weight. Saving asks
 * first if something was touched, writes those lots, and then hands the total to whoever opened
 * the dialog. The count and the total follow the signal, so nothing has to refresh them.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { sum } from '../../../../domain/rounding';
import { DialogFrame } from '../../../../services/screen/dialog';
import { Overlays } from '../../../../services/screen/overlays';
import { ProduccionService } from '../../produccion.service';
import { ProductionDialog } from '../production-dialog';
import { correctedLots, LoteCorregido } from '../taken-lots/corrections';
import { LotCorrections } from '../taken-lots/lot-corrections';
import { TakenLots } from '../taken-lots/taken-lots';

/**
 * The lots that a production took of an ingredient, as the server has them, to correct their weights. Closes with
 * {`peso_actualizado`}, the kilograms of all of them.
 */
@Component({
  selector: 'app-edit-production-lots',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    LoadAgain,
    PageHeader,
    TakenLots,
    TextPipe,
    WeightPipe,
  ],
  templateUrl: './edit-production-lots.page.html',
  styleUrl: './edit-production-lots.page.scss',
})
export class EditProductionLotsPage
  extends ProductionDialog<{ peso_actualizado?: number }>
  implements OnInit
{
  static readonly frame: DialogFrame = { label: 'EDIT_PRODUCTION_LOTS' };

  private readonly corrections = inject(LotCorrections);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);

  readonly articulo = input.required<string>();
  readonly articulo_produccion = input.required<string>();
  readonly nombre_materia_prima = input.required<string>();

  /** None until they have arrived. */
  protected readonly production_lots = signal<readonly LoteCorregido[] | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();
  /**
   * Counts touched lots, not changed figures. With three lots of which one was touched this is 1,
   * while the total below still adds up all three.
   */
  protected readonly cant_lotes_modificados = computed(
    () => correctedLots(this.production_lots() ?? []).length,
  );
  /** Kilograms. */
  protected readonly pesoTotal = computed(() => {
    const lots = this.production_lots();
    // Undefined until the lots have arrived, which differs from an empty list: that one is summed.
    return lots && sum(lots.map(({ pesoVolRestado }) => pesoVolRestado));
  });

  /**
   * The required inputs have their values from here on; reading them in the constructor would
   * throw.
   */
  ngOnInit(): void {
    void this.getProductionLots();
  }

  protected async getProductionLots(): Promise<void> {
    // Here `articulo` is the article produced, wrapped in an object; the ingredient goes as the
    // second argument. Saving uses the same names the other way round: there `articulo` is the
    // ingredient.
    const production = { ...this.production(), articulo: { codigo: this.articulo_produccion() } };
    // Replaces the whole list, so a further load also drops corrections not yet saved.
    this.production_lots.set(
      await this.pageLoad.run('LOADING_LOTS', () =>
        this.producciones.lotesMateriaPrima(production, this.articulo()),
      ),
    );
  }

  protected readonly grabarLotesModificados = oneAtATime(async () => {
    const count = this.cant_lotes_modificados();
    if (count) {
      // A no leaves the dialog open with the corrections still in it.
      if (!(await this.overlays.confirm({ message: ['ASK_MODIFY_LOTS', { count }], no: 'NO' }))) return;
      const [articulo, articulo_produccion] = [this.articulo(), this.articulo_produccion()];
      await this.corrections.save(
        { ...this.production(), articulo, articulo_produccion },
        this.production_lots() ?? [],
      );
    }
    // Reached without a question or a request when no lot was touched. A save that fails throws
    // before this, so the dialog doesn't close with a weight the server hasn't taken.
    await this.close({ peso_actualizado: this.pesoTotal() });
  });
}
