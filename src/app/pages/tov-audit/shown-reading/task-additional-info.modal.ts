/*
 * A dialog that gets one record as its input and shows it through its own template, with a
 * function that puts the record's format into words.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '../../../components/frame/page-header';
import { TextPipe } from '../../../components/text.pipe';
import { Numeric } from '../../../models/numeric';
import { Registro } from '../../../models/registro';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { FORMATO } from '../record/rules';

/**
 * The keys are numbers, and a Map doesn't take "10" for 10, so a format has to be converted before
 * it is looked up.
 */
const TYPES = new Map<number, string>([
  [FORMATO.CHECKLIST, 'CHECKLIST'],
  [FORMATO.MUESTREO_CON_VALOR, 'MUESTREO CON VALOR'],
  [FORMATO.TOMA_VALOR, 'TOMA DE VALOR'],
  [FORMATO.DEPENDE_REGISTRO, 'DEPENDE REGISTRO'],
]);

/** What is known about a record: where it is, how it is checked, and what to do when it is wrong. */
@Component({
  selector: 'app-task-additional-info-modal',
  imports: [IonContent, PageHeader, TextPipe],
  templateUrl: './task-additional-info.modal.html',
  styleUrl: './task-additional-info.modal.scss',
})
export class TaskAdditionalInfoModal extends Dialog {
  static readonly frame: DialogFrame = { label: 'HELP', cssClass: 'modal-fullscreen95' };

  readonly registro_lectura = input.required<Registro>();

  /**
   * The format may come as text: "10" becomes 10 and gives "CHECKLIST". One that isn't in the map,
   * or isn't a number, gives "No encontrado" instead of an empty place.
   */
  protected readonly getDescTipoRegistro = (formato: Numeric): string =>
    TYPES.get(Number(formato)) ?? 'No encontrado';
}
