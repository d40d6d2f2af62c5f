import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { BarcodeReaderComponent } from '../../../../components/barcode-reader/barcode-reader.component';
import { PageHeader } from '../../../../components/frame/page-header';
import { Icon } from '../../../../components/icon';
import { WeightPipe } from '../../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { Numeric } from '../../../../models/numeric';
import { Produccion } from '../../../../models/produccion';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { StockService } from '../../stock.service';

/** The seal of a weighed piece. */
export interface Precinto {
  barcode: string;
  /** The label with the weight is printed too. */
  print_label: boolean;
}

/** Shows the class of a weighed piece and reads its supplier's seal. Closes with a {@link Precinto}. */
@Component({
  selector: 'app-set-precinto',
  imports: [BarcodeReaderComponent, Icon, IonButton, IonContent, IonFooter, PageHeader, TextPipe, WeightPipe],
  templateUrl: './set-precinto.component.html',
  styleUrl: './set-precinto.component.scss',
})
export class SetPrecintoComponent extends Dialog<Precinto> {
  static readonly frame: DialogFrame = { label: 'CLASSIFICATION', cssClass: 'modal-fullscreen80' };

  private readonly stock = inject(StockService);

  /** Kilograms, as the next two. */
  readonly peso = input(0);
  readonly peso_minimo = input<Numeric>(0);
  readonly peso_maximo = input<Numeric>(0);
  readonly texto_cribaje = input<string | undefined>('');
  readonly color_texto_cribaje = input<string | undefined>('');
  readonly produccion = input.required<Produccion>();

  /** The seal that was read last. */
  protected readonly barcode = signal('');
  /** The server takes it for this production. */
  protected readonly isPrecintoLeido = signal(false);

  protected async setBarcode(code: string): Promise<void> {
    this.barcode.set(code);
    this.isPrecintoLeido.set(false);
    const refusal = await this.stock.validarBrida(this.produccion(), code).catch((failure: Error) => failure);
    if (this.barcode() !== code) return; // another one has been read meanwhile
    if (refusal) throw refusal;
    this.isPrecintoLeido.set(true);
  }

  protected accept(print_label: boolean): void {
    const seal: Precinto = { barcode: this.barcode(), print_label };
    void this.close(seal);
  }
}
