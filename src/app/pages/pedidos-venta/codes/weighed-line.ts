import { roundTo } from '../../../domain/rounding';
import { PedidoCentralLinea } from '../pedido-venta';
import { countedIn, signOf } from '../picked/line-rules';

/** The line with this weighing in place of the one before. What was counted otherwise stays. */
export function withWeighing(line: PedidoCentralLinea, kilos: number, pesadas: number): PedidoCentralLinea {
  const peso = roundTo(kilos, 3);
  if (peso <= 0) return line;
  const sign = signOf(line);
  const counted = countedIn(line);
  const others = Math.max(0, Math.trunc(sign * line[counted]) - (line.pesadas ?? 0));
  return { ...line, peso_vol: sign * peso, pesadas, [counted]: sign * (others + pesadas) };
}
