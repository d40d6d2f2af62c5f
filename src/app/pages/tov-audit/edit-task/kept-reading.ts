import { inject } from '@angular/core';

import { Capitulo } from '../../../models/capitulo';
import { Registro } from '../../../models/registro';
import { DeviceCopy } from '../../../services/kept/device-copy';
import { KeptWork } from '../../../services/kept/kept-work';
import { changesOf, withChanges } from '../reading/changes';
import { Reading } from '../reading/reading';

interface Kept {
  changes: readonly Registro[];
}

const nameOf = ({ empresa, restaurante, codigo, fecha, idRepeticion }: Capitulo): string =>
  ['audit-reading', empresa, restaurante, codigo, fecha, idRepeticion].join('_');

/** What people have filled in of a reading: the device has it from each change on until it is saved. */
export class KeptReading {
  private readonly copy = new DeviceCopy('E:READING_NOT_KEPT');
  private readonly works = inject(KeptWork);

  /** None before people have said what becomes of what was kept earlier. */
  private name?: string;
  private isKept = false;

  /**
   * Gives the reading to go on with: the one that was opened, or that with what was filled in before the app was closed.
   * Nothing when people haven't said which.
   */
  async begin(opened: Reading): Promise<Reading | undefined> {
    const name = nameOf(opened.task);
    const kept = await this.works.read<Kept>(name);
    const resumed = kept && withChanges(opened, kept.changes);
    const isNews = !!resumed && changesOf(opened, resumed).length > 0; // or its save has arrived, though not the answer
    const offered = isNews ? await this.works.offer<Kept>(name, 'RESUME_READING') : {};
    if (!offered) return undefined;
    this.name = name;
    this.isKept = !!kept;
    if (offered.work) return resumed;
    await this.forget();
    return opened;
  }

  keep(changes: readonly Registro[]): void {
    if (!this.name || !(changes.length || this.isKept)) return;
    this.isKept = changes.length > 0;
    void this.copy.write(this.name, this.isKept ? { changes } : undefined);
  }

  /** It was saved, or isn't wanted any more. */
  async forget(): Promise<void> {
    if (!this.name || !this.isKept) return;
    this.isKept = false;
    this.copy.end();
    await this.works.done(this.name);
  }
}
