import { inject, Injectable } from '@angular/core';

import {
  CRUMBS,
  directScaleOptions,
  parseDirectReading,
  TAKE_OFF,
} from '../../domain/equipment/direct-scale';
import { DirectScaleChannel } from '../../platform/equipment/direct-scale-channel';

/** As much may a scale tremble that shows the same piece again, in kilograms. */
const TREMBLE = 0.002;

/**
 * Reads the scale that is wired to this device. However often it is asked, what lies on the scale counts once:
 * the next weight counts after the scale has come to rest at zero.
 */
@Injectable({ providedIn: 'root' })
export class ScaleService {
  private readonly channel = inject(DirectScaleChannel);

  private isReading = false;
  /** The port as it was opened last, and for which scale; "" while it is closed. */
  private directKey = '';
  private directNeedsZero = false;
  /** What had been counted and lay there when the port was closed, in kilograms. */
  private leftThere = 0;
  /** Counts the closes: a reading that one of them overtook is void. */
  private directGeneration = 0;

  /** The weight in kilograms; fails with what to do while there is none to count. */
  async getDirectWeight(port: string | undefined, model: string, scaleKey: string): Promise<number> {
    if (this.isReading) throw new Error('La balanza está ocupada.');
    this.isReading = true;
    try {
      return await this.readDirectWeight(port, model, scaleKey);
    } finally {
      this.isReading = false;
    }
  }

  /**
   * Gives the port free; a reading under way is void. What lies on the scale counts again, unless it still is the
   * piece of `counted` kilograms: an ingredient is not what is made of it.
   */
  async closeDirectPort(counted = 0): Promise<void> {
    this.leftThere = counted;
    this.directGeneration++;
    this.directKey = '';
    this.directNeedsZero = false;
    await this.channel.directCall('close');
  }

  private async readDirectWeight(port: string | undefined, model: string, scaleKey: string): Promise<number> {
    const options = directScaleOptions(port, model);
    const key = JSON.stringify([options, scaleKey]);
    // Whoever used the port before may have left it open for another scale.
    const closing = key === this.directKey ? undefined : this.closeDirectPort(this.leftThere);
    const generation = this.directGeneration;
    await closing;
    this.checkNotClosedSince(generation);
    this.directKey = key;
    const data = await this.channel.directCall('read', options);
    this.checkNotClosedSince(generation);
    return this.count(data, model);
  }

  private count(data: unknown, model: string): number {
    const reading = parseDirectReading(data, model);
    if (!reading) throw new Error('La balanza no ha devuelto un peso válido.');
    if (!reading.stable) throw new Error('Espere a que se estabilice el peso.');
    if (reading.weight <= CRUMBS) {
      this.directNeedsZero = false;
      this.leftThere = 0;
      throw new Error('Ponga producto en la balanza.');
    }
    const isLeftThere = this.leftThere && Math.abs(reading.weight - this.leftThere) <= TREMBLE;
    if (this.directNeedsZero || isLeftThere) throw new Error(TAKE_OFF);
    this.directNeedsZero = true;
    this.leftThere = 0;
    return reading.weight;
  }

  private checkNotClosedSince(generation: number): void {
    if (generation !== this.directGeneration) throw new Error('Lectura de balanza cancelada.');
  }
}
