/*
 * Lets somebody tick what was wrong with a delivery, choose a value and a reason for each incident
 * and add photos. The rows are built from the incidents and from what was recorded earlier, and
 * each edit replaces one row in their signal. An effect follows rows and photos and keeps them on
 * the device, or forgets them once nothing is ticked and no photo is left. Accepting checks all
 * rows first and closes with every one of them, the unticked marked as such; going back drops what
 * was kept.
 */
import { Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { Attachments } from '../../../../components/attachments/attachments';
import { firstProblem } from '../../../../components/fields/first-problem';
import { OptionList } from '../../../../components/fields/option-list';
import { Typing } from '../../../../components/fields/typing';
import { PageHeader } from '../../../../components/frame/page-header';
import { KeyboardComponent } from '../../../../components/keyboard/keyboard.component';
import { TextPipe } from '../../../../components/text.pipe';
import { IncidenciaCompra } from '../../../../models/pedido-compra';
import { KeptWork } from '../../../../services/kept/kept-work';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { HoldsWork } from '../../../../services/screen/holds-work';
import { codeOf, Finding, IncidenciaEntrega, problemOf, reasonOf, toldToServer, valuesOf } from './findings';

/** What was recorded when the app was closed. */
export interface BegunIncidents {
  /**
   * The codigo is what ties a finding to its incident when the rows are built again.
   */
  findings: (Finding & Pick<IncidenciaCompra, 'codigo'>)[];
  photos: readonly File[];
}

/** A type of incident with what can be chosen of it, and what was. */
interface Row extends Finding {
  incident: IncidenciaCompra;
  /**
   * The value is the very object that the row's own value points to, since options are found by
   * identity.
   */
  values: { codigo: string; nombre: string; value: Finding['value'] }[];
}

const PLACEHOLDERS = {
  optional: 'PLACEHOLDER:PURCHASE_INCIDENT_REASON_OPTIONAL',
  mandatory: 'PLACEHOLDER:PURCHASE_INCIDENT_REASON_MANDATORY',
} as const;

/** Asks what was wrong with a delivery. Closes with what was ticked and the photos, each with a name of its own. */
@Component({
  selector: 'app-purchase-incidents',
  imports: [
    Attachments,
    IonButton,
    IonContent,
    IonFooter,
    KeyboardComponent,
    OptionList,
    PageHeader,
    TextPipe,
    Typing,
  ],
  templateUrl: './purchase-incidents.modal.html',
  styleUrl: './purchase-incidents.modal.scss',
})
export class PurchaseIncidentsModal
  extends Dialog<{ incidents: IncidenciaEntrega[]; photos: File[] }>
  implements HoldsWork
{
  static readonly frame: DialogFrame = { label: 'INCIDENTS', cssClass: 'modal-fullscreen95' };

  private readonly kept = inject(KeptWork);
  private readonly showProblem = firstProblem();

  readonly incidents = input.required<readonly IncidenciaCompra[]>();
  /** The device keeps under it what is recorded. */
  readonly name = input.required<string>();
  readonly begun = input<BegunIncidents>();

  /**
   * Can be written to, but starts afresh when incidents or begun changes, and edits made until
   * then are lost.
   */
  protected readonly rows = linkedSignal(() =>
    this.incidents().map((incident) =>
      rowOf(
        incident,
        this.begun()?.findings.find(({ codigo }) => codigo === incident.codigo),
      ),
    ),
  );
  protected readonly photos = linkedSignal(() => this.begun()?.photos ?? []);
  /**
   * A value or a reason on an unticked row doesn't count as work.
   */
  protected readonly isWrong = computed(
    () => this.photos().length > 0 || this.rows().some(({ isChecked }) => isChecked),
  );

  /** What is missing is told once somebody wanted to go on. */
  private readonly isTried = signal(false);

  constructor() {
    super();
    effect(() => {
      const findings = this.rows().map(({ incident: { codigo }, isChecked, value, reason }) => ({
        codigo,
        isChecked,
        value,
        reason,
      }));
      const begun: BegunIncidents = { findings, photos: this.photos() };
      // Once the last tick and photo are gone the kept copy has to go too, or they would come back
      // the next time.
      const keeping = this.isWrong() ? this.kept.keep(this.name(), begun) : this.kept.forget(this.name());
      // A failure to keep must not end as an unhandled rejection; the dialog goes on without the
      // copy.
      keeping.catch(() => undefined);
    });
  }

  protected change(row: Row, change: Partial<Finding>): void {
    // The row has to be the object that is in the list now: one that was replaced since matches
    // nothing, and the change is dropped.
    this.rows.update((rows) => rows.map((other) => (other === row ? { ...row, ...change } : other)));
  }

  protected chosen({ values, value }: Row): Row['values'][number] | undefined {
    return values.find((option) => option.value === value);
  }

  /** What the field for the reason says while it is empty; none without a field. */
  protected placeholder({ incident, value }: Row) {
    const reason = reasonOf(incident, value);
    return reason === 'none' ? undefined : PLACEHOLDERS[reason];
  }

  protected problem(row: Row) {
    return this.isTried() ? problemOf(row.incident, row) : undefined;
  }

  hasWork(): boolean {
    return this.isWrong();
  }

  protected override async closesByBack(): Promise<boolean> {
    // The dialog closes even if forgetting fails.
    await this.kept.forget(this.name()).catch(() => undefined);
    return true;
  }

  protected accept(): void {
    // Has to come before the check, because problem() gives nothing until this is set.
    this.isTried.set(true);
    if (this.rows().some((row) => this.problem(row))) return this.showProblem();
    const incidents = this.rows().map((row) => toldToServer(row.incident, row));
    void this.close({ incidents, photos: [...this.photos()] });
  }
}

function rowOf(incident: IncidenciaCompra, begun?: Finding): Row {
  const values = valuesOf(incident).map((value) => ({ codigo: codeOf(value), nombre: value.valor, value }));
  // A single choice is made beforehand, which includes the fallback for an incident without
  // values.
  const only = values.length === 1 ? values[0]?.value : undefined;
  const code = begun?.value && codeOf(begun.value);
  // Compared by code, because a value read back from the device is another object than the one
  // offered now. A kept '3' picks the option with code '3'; if that is no longer offered, the only
  // option is taken, or none, and a ticked row then has to be answered again.
  const value = values.find(({ codigo }) => codigo === code)?.value ?? only;
  return { incident, values, isChecked: !!begun?.isChecked, value, reason: begun?.reason ?? '' };
}
