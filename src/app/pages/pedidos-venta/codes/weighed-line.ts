import { roundTo } from '../../../domain/rounding';
import { PedidoCentralLinea } from '../pedido-venta';
import { countedIn, signOf } from '../picked/line-rules';

/** The line with this weighing in place of the one before. What was counted otherwise stays. */
export function withWeighing(line: PedidoCentralLinea, kilos: number, pieces: number): PedidoCentralLinea {
  const peso = roundTo(kilos, 3);
  if (peso <= 0) return line;
  const sign = signOf(line);
  const counted = countedIn(line);
  const toPick = counted === 'cajasValidadas' ? line.cajasPedidasServidas : line.unidPedidasServidas;
  const others = Math.max(0, Math.trunc(sign * line[counted]) - (line.pesadas ?? 0));
  // Where there would be too many, pieces that were counted already lay on the scale as well.
  const isCounted = others > 0 && others + pieces > sign * toPick;
  const pesadas = isCounted ? Math.max(0, pieces - others) : pieces;
  return { ...line, peso_vol: sign * peso, pesadas, [counted]: sign * (others + pesadas) };
}
