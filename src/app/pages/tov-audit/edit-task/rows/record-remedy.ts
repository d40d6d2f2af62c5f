/*
 * Lists what a record still lacks under the form's rules and puts next to it the control that
 * supplies it: camera, choice of corrective action or comments. What is lacking is computed from
 * the record, and each control hands its result to TaskForm, which alters the reading. The changed
 * record then comes in through the input and the list is worked out again. A lacking photo is the
 * exception when the form is offline: it gets another text, isn't styled as invalid and has no
 * button.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { SelectField } from '../../../../components/fields/select-field';
import { Icon } from '../../../../components/icon';
import { TextPipe } from '../../../../components/text.pipe';
import { Registro } from '../../../../models/registro';
import { hasCode, lacksOf } from '../../record/incidents';
import { LACKS } from '../../shown-reading/record-texts';
import { TaskForm } from '../task-form';

/** What a record needs for the mark that it has, each with the way to give it. */
@Component({
  selector: 'app-record-remedy',
  imports: [Icon, IonButton, SelectField, TextPipe],
  template: `
    @for (lack of lacks(); track lack) {
      @let isForLater = lack === 'photo' && form.isOffline;
      <p [class.invalid]="!isForLater">
        <app-icon name="warning" />{{ (isForLater ? 'LACKS_PHOTO_LATER' : LACKS[lack]) | text }}
      </p>
      @if (lack === 'photo' && !isForLater) {
        <ion-button fill="outline" expand="block" (click)="form.showImagesTask(registro())">
          <app-icon slot="start" name="camera" />{{ 'TAKE_PHOTO' | text }}
        </ion-button>
      }
    }
    @if (choosesAction()) {
      <app-select-field
        [name]="'CORRECTIVE_ACTION_TO_APPLY' | text"
        [placeholder]="'SELECT_CORRECTIVE_ACTION' | text"
        [options]="actions()"
        [value]="chosen()"
        (valueChange)="choose($event)"
      />
    } @else if (registro().koChecked) {
      <ion-button fill="outline" expand="block" (click)="form.showAccionesCorrectoras(registro())">
        <app-icon slot="start" name="wrench" />{{ 'CORRECTIVE_ACTION' | text }}
      </ion-button>
    }
    @if (lacks().includes('actionOrComment')) {
      <ion-button fill="outline" expand="block" (click)="form.showComments(registro())">
        <app-icon slot="start" name="comment" />{{ 'COMMENTS' | text }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 8px;
    }
    p {
      display: flex;
      align-items: center;
      gap: 8px;
      margin: 0;
    }
  `,
})
export class RecordRemedy {
  protected readonly form = inject(TaskForm);
  /**
   * Templates reach just the members of their class, so the imported texts are exposed here.
   */
  protected readonly LACKS = LACKS;

  readonly registro = input.required<Registro>();

  /**
   * Also decides which controls appear: 'actionOrComment' brings both the choice of action and the
   * comments button, as either will do.
   */
  protected readonly lacks = computed(() => lacksOf(this.form.rules(), this.registro()));
  /**
   * Codes become strings because the field's value, chosen and choose all compare them as text. A
   * record without a list of actions gives an empty choice.
   */
  protected readonly actions = computed(() =>
    (this.registro().acciones_correctoras_data ?? []).map(({ codigo, accion_desc }) => ({
      value: String(codigo),
      text: accion_desc,
    })),
  );
  /**
   * An empty string while no action has been applied. The code goes through String like those of
   * the options, so that the two can match.
   */
  protected readonly chosen = computed(() => String(this.registro().accion_correctora_aplicar?.codigo ?? ''));
  /** At once where an action is missing; where none has to be, somebody asks for it. What is correct needs none. */
  protected readonly choosesAction = computed(
    () =>
      !!this.registro().showAcciones ||
      (!!this.registro().koChecked && hasCode(this.chosen())) ||
      this.lacks().some((lack) => lack === 'action' || lack === 'actionOrComment'),
  );

  protected choose(code: string | undefined): void {
    // Looks the whole action up again, since the field reports just its code. With code 12 in the
    // list, "12" finds it; undefined or a code that isn't offered finds nothing.
    const action = this.registro().acciones_correctoras_data?.find(({ codigo }) => String(codigo) === code);
    // Without a match nothing is saved, so emptying the field leaves the earlier action in place.
    if (action) this.form.saveAccion(this.registro(), action);
  }
}
