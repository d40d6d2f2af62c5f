import type { ScalePan } from '../backoffice/equipment/scale-pan.ts';
import type { DirectScaleOptions } from '../src/app/domain/equipment/direct-scale.ts';

/** What a scale of each protocol says; its request tells which one it speaks. */
const ANSWERS: Record<string, (weight: string, stable: boolean) => string> = {
  '': (weight, stable) => `${stable ? '\0' : '\x01'}\r${weight.padStart(7)}\r${'0.000'.padStart(7)}`,
  'SI\r\n': (weight, stable) => `S ${stable ? 'S' : 'D'} ${weight.padStart(10)} kg`,
  'READ\r\n': (weight, stable) => `${stable ? 'ST' : 'US'},GS,${weight.padStart(8)},kg`,
};

/** Answers as a real scale would with what lies on the pan. */
export function readDemoScale(pan: ScalePan, { request }: DirectScaleOptions): string {
  const answer = ANSWERS[request];
  if (!answer) throw new Error('La balanza de demostración no conoce este modelo');
  const { weight, stable } = pan.read();
  return answer(weight.toFixed(3), stable);
}
