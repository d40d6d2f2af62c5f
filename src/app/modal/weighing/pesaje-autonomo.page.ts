/*
 * Collects the weight of one piece after another until the person confirms that they are done,
 * then closes with the list, the count and the total. Weighing starts when the dialog opens and
 * runs as a loop beside the screen; each accepted weight goes both into the list kept here and
 * into the running figures of `WeighingDialog`. The finish button and `saveAndLeave` share the
 * same question, so neither closes the dialog without a yes.
 */
import { Component, computed, inject, input, OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { PageHeader } from '../../components/frame/page-header';
import { TextPipe } from '../../components/text.pipe';
import { CRUMBS } from '../../domain/equipment/direct-scale';
import { oneAtATime } from '../../domain/one-at-a-time';
import { DesglosePeso } from '../../models/escandallo';
import { DialogFrame } from '../../services/screen/dialog';
import { HoldsWork } from '../../services/screen/holds-work';
import { Overlays } from '../../services/screen/overlays';
import { WeighingBoard } from './weighing-board/weighing-board';
import { WeighingDialog } from './weighing-dialog';
import { WeighingFoot } from './weighing-foot';

/** What was weighed. */
export interface Pesaje {
  /** Kilograms, one for each piece. */
  pesos_desglose: number[];
  cant_etiquetas: number;
  peso_total: number;
}

/** Weighs piece after piece for whoever opened it, and records none. Closes with a {@link Pesaje}. */
@Component({
  selector: 'app-pesaje-autonomo',
  imports: [IonButton, IonContent, IonFooter, PageHeader, TextPipe, WeighingBoard, WeighingFoot],
  templateUrl: './pesaje-autonomo.page.html',
})
export class PesajeAutonomoPage extends WeighingDialog<Pesaje> implements HoldsWork, OnInit {
  static readonly frame: DialogFrame = { label: 'WEIGHT-SCALE', cssClass: 'modal-fullscreen' };

  private readonly overlays = inject(Overlays);

  /** Names what is weighed. */
  readonly about = input<string>();
  /** What has been weighed of the same before. */
  readonly desglose_peso = input<DesglosePeso | undefined>();

  /**
   * Renames the earlier breakdown to the fields that `lastWeighing` reads. Both are undefined when
   * nothing was handed in.
   */
  protected readonly before = computed(() => {
    const { peso_total: peso_actual, cantidad: cant_etiquetas } = this.desglose_peso() ?? {};
    return { peso_actual, cant_etiquetas };
  });

  protected readonly decimals = 4;
  /**
   * A plain array and not a signal: templates don't react to it, and `hasWork` reads it afresh at
   * each call.
   */
  private readonly pesos: number[] = [];

  ngOnInit(): void {
    void this.weighPieces();
  }

  private async weighPieces(): Promise<void> {
    // Weights at or below `CRUMBS` don't pass as a piece.
    for await (const peso of this.weigh((weight) => weight > CRUMBS)) {
      this.pesos.push(peso);
      this.count(peso);
    }
  }

  protected readonly finalizar = oneAtATime(async () => {
    const question = {
      header: this.about(),
      message: '¿Acabar de pesar?',
      no: 'NO, seguir leyendo el peso',
      readsOn: true, // as while it weighs
    };
    // Any answer but yes leaves the dialog open with its pieces kept.
    if (await this.overlays.confirm(question)) this.finish(this.pesaje());
  });

  /**
   * True while the closing question is open, from the tap until it is answered.
   */
  protected override isPaused(): boolean {
    return this.finalizar.isUnderWay();
  }

  private pesaje(): Pesaje {
    const cant_etiquetas = this.cant_articulos_producidos();
    // Hands over the list itself and not a copy, so a piece pushed later would show up in the
    // result too.
    return { pesos_desglose: this.pesos, cant_etiquetas, peso_total: this.peso_total() };
  }

  /** Only this dialog knows the pieces. */
  hasWork(): boolean {
    return this.pesos.length > 0;
  }

  /**
   * Resolves after a no as well, with the dialog still open, so its end alone doesn't mean that
   * the work was handed over.
   */
  saveAndLeave(): Promise<void> {
    return this.finalizar();
  }
}
