/*
 * Shows the labels it is given with the default one selected, lets the person select another, and
 * hands the selection to whoever opened it.
 */
import { Component, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { OptionList } from '../../../../components/fields/option-list';
import { PageHeader } from '../../../../components/frame/page-header';
import { TextPipe } from '../../../../components/text.pipe';
import { EtiquetaArticulo } from '../../../../services/articles/production-label.service';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';

/** Asks which label to print of an article. Closes with {`etiqueta`}, null when none was chosen, or with nothing. */
@Component({
  selector: 'app-select-label',
  imports: [IonButton, IonContent, IonFooter, OptionList, PageHeader, TextPipe],
  templateUrl: './select-label.page.html',
})
export class SelectLabelPage extends Dialog<{ etiqueta: EtiquetaArticulo | null }> {
  static readonly frame: DialogFrame = { label: 'SELECT_LABEL', cssClass: 'modal-fullscreen80' };

  readonly labels = input<readonly EtiquetaArticulo[]>([]);
  readonly articleDesc = input('');

  /**
   * The first label marked 'S', or undefined without one. A choice made by the person replaces it
   * until `labels` changes, which works out the default again.
   */
  protected readonly selectedLabel = linkedSignal(() => this.labels().find((label) => label.default === 'S'));

  protected accept(): void {
    // Null tells an acceptance without a choice apart from a dialog that closed with nothing.
    void this.close({ etiqueta: this.selectedLabel() ?? null });
  }
}
