/*
 * Puts together the name of one record: a warning icon if it has an incident, its name in title
 * case, its zone in brackets and its references in small letters below. The texts are computed
 * from the record by the helpers of record-texts, while the setting that allows zones comes
 * through the injected ShownReading.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { Registro } from '../../../models/registro';
import { nameOf, referencesOf } from './record-texts';
import { ShownReading } from './shown-reading';

/** What a record is about, where that is, and what is written on it. */
@Component({
  selector: 'app-record-name',
  imports: [Icon, TitleCasePipe],
  template: `
    @if (registro().tiene_incidencia) {
      <app-icon name="warning" />
    }
    <strong>{{ name() | titlecase }}</strong>
    @if (zone()) {
      ({{ zone() }})
    }
    @if (references()) {
      <small>{{ references() }}</small>
    }
  `,
  styles: `
    :host {
      min-inline-size: 0;
      overflow-wrap: anywhere;
    }
    strong {
      font-size: clamp(var(--text), 5.6vw, var(--text-large));
      line-height: 1.2;
    }
    small {
      display: block;
      color: var(--muted);
      font-size: var(--text-small);
    }
    app-icon {
      margin-inline-end: 4px;
      color: var(--ion-color-danger);
      vertical-align: bottom;
    }
  `,
})
export class RecordName {
  private readonly shown = inject(ShownReading);

  readonly registro = input.required<Registro>();

  protected readonly name = computed(() => nameOf(this.registro()));
  protected readonly references = computed(() => referencesOf(this.registro()));
  /**
   * The zone helps to tell apart records that are named by their element alone. With no
   * description, the element "nevera" and the zone "Cocina", the line reads "Nevera (Cocina)";
   * with a description the zone is left out, as it is when the setting is off.
   */
  protected readonly zone = computed(() => {
    const { descripcion_registro, zona_desc } = this.registro();
    return this.shown.show_zona_name() && !descripcion_registro ? zona_desc : '';
  });
}
