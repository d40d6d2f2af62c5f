import { Component, computed, ElementRef, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AmountField } from '../../../../components/fields/amount-field';
import { Typing } from '../../../../components/fields/typing';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../../components/text.pipe';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';

/** What the dialog closes with, as it stands in the fields: whoever asked decides what is missing. */
export interface QualityNumbers {
  qualityNumber?: number;
  /** Separated by commas. */
  defectiveQualityNumbers?: string;
}

/** Asks for the quality number with which a production begins or ends. Closes with nothing when it is closed. */
@Component({
  selector: 'app-set-quality-number',
  imports: [AmountField, IonButton, IonContent, IonFooter, KeyboardComponent, PageHeader, TextPipe, Typing],
  templateUrl: './set-quality-number.page.html',
  styleUrl: './set-quality-number.page.scss',
})
export class SetQualityNumberPage extends Dialog<QualityNumbers> {
  static readonly frame: DialogFrame = { label: 'SET-QUALITY-NUMBER' };

  readonly initialFinal = input<'Initial' | 'Final'>('Initial');
  /** The article that begins or ends. */
  readonly about = input<string>();

  protected readonly isFinal = computed(() => this.initialFinal() === 'Final');
  protected readonly qualityNumber = signal<number | null>(null);
  private readonly number = viewChild.required<ElementRef<HTMLInputElement>>('number');
  private readonly defective = viewChild<ElementRef<HTMLTextAreaElement>>('defective');

  ionViewDidEnter(): void {
    this.number().nativeElement.focus();
  }

  protected accept(): void {
    const numbers: QualityNumbers = {
      qualityNumber: this.qualityNumber() ?? undefined,
      defectiveQualityNumbers: this.defective()?.nativeElement.value || undefined,
    };
    void this.close(numbers);
  }
}
