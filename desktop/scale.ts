import type { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import type { DirectScaleOptions } from '../src/app/domain/equipment/direct-scale.ts';
import { readDemoScale } from './demo-scale.ts';
import { SerialScale } from './serial-scale.ts';

/** The port name that stands for the simulated scale. */
const DEMO = 'demo';

/** The scale that is wired to this machine. */
export class Scale {
  private readonly pan: ScalePan;
  private readonly wired = new SerialScale();

  constructor(pan: ScalePan) {
    this.pan = pan;
  }

  /** One answer of the scale, without its end. */
  async read(options: DirectScaleOptions): Promise<string> {
    if (!options.path) throw new Error('Falta el puerto de la balanza en la configuración del dispositivo');
    if (options.path.toLowerCase() === DEMO) return readDemoScale(this.pan, options);
    return this.wired.read(options);
  }

  close(): Promise<void> {
    return this.wired.close();
  }
}
