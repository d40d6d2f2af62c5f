import { roundTo } from '../../../domain/rounding';
import { countedIn, signOf } from '../order/line-rules';
import { PedidoCentralLinea } from '../pedido-venta';

/** The line with this weighing in place of the weight that it had. What was counted without a weight stays. */
export function withWeighing(line: PedidoCentralLinea, kilos: number, pieces: number): PedidoCentralLinea {
  const peso = roundTo(kilos, 3);
  if (peso <= 0) return line;
  const sign = signOf(line);
  const counted = countedIn(line);
  const toPick = counted === 'cajasValidadas' ? line.cajasPedidasServidas : line.unidPedidasServidas;
  const others = Math.max(0, Math.trunc(sign * line[counted]) - haveWeight(line));
  // Where there would be too many, pieces that were counted already lay on the scale as well.
  const isCounted = others > 0 && others + pieces > sign * toPick;
  const cantidad = isCounted ? Math.max(0, pieces - others) : pieces;
  const peso_vol = sign * peso;
  return { ...line, peso_vol, pesada: { peso: peso_vol, cantidad }, [counted]: sign * (others + cantidad) };
}

/** For how many its weight stands: for all, when it was typed, came with their codes or from the server. */
function haveWeight(line: PedidoCentralLinea): number {
  if (line.peso_vol === line.pesada?.peso) return line.pesada.cantidad;
  return line.peso_vol ? Math.abs(line[countedIn(line)]) : 0;
}
