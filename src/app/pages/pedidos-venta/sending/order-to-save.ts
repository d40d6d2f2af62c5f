import { numberOrZero, roundTo } from '../../../domain/rounding';
import { lacksWeight, nameOf, weightOf } from '../order/line-rules';
import { lineKey } from '../order/order-lines';
import { LoteServido, PedidoCentral, PedidoCentralLinea } from '../pedido-venta';
import { lacksItsWeight } from './words';

/** What was picked of a line, as the server takes it. */
interface LineToSave extends Pick<
  PedidoCentralLinea,
  'articulo' | 'control' | 'ordlin' | 'tipoDetalle' | 'unidValidadas' | 'cajasValidadas' | 'peso_vol'
> {
  lotes: readonly LoteServido[];
}

/** What is done with the order once it is saved. */
export interface SaveOptions {
  /** Nothing more is picked here: others may go on with it. */
  desbloquea: boolean;
  /** Where delivery notes are made while picking: "0" for none yet, "1" for one now, "2" for one on these printers. */
  picking_venta_generar_albaran?: string;
  printer_reparto?: string;
  printer_label_reparto?: string;
}

export interface OrderToSave extends SaveOptions {
  num_bultos: number;
  observ_reparto: string;
  lineas: LineToSave[];
}

/** Fails as {@link linesToSave}. */
export function orderToSave(
  { num_bultos, observReparto }: PedidoCentral,
  lines: readonly PedidoCentralLinea[],
  options: SaveOptions,
): OrderToSave {
  return {
    num_bultos: numberOrZero(num_bultos),
    observ_reparto: observReparto ?? '',
    lineas: linesToSave(lines),
    ...options,
  };
}

/** Fails when something that is sold by weight hasn't been weighed. */
export function linesToSave(lines: readonly PedidoCentralLinea[]): LineToSave[] {
  const unweighed = lines.find(lacksWeight);
  if (unweighed) throw new Error(lacksItsWeight(nameOf(unweighed)));
  return lines.map((line) => {
    const { articulo, control, ordlin, tipoDetalle, unidValidadas, cajasValidadas } = line;
    const lotes = (line.lotes ?? []).map((lot) => ({ ...lot, guardado: undefined }));
    const peso_vol = weightOf(line);
    return { articulo, control, ordlin, tipoDetalle, unidValidadas, cajasValidadas, lotes, peso_vol };
  });
}

/** A delivery note is made with it, and the labels of its packages. */
export const isDelivered = ({ picking_venta_generar_albaran: choice }: SaveOptions): boolean =>
  ['1', '2'].includes(String(choice));

/** The server has these lines as they were sent. What it adds to them, such as a weight, is its own. */
export const isRecorded = (sent: readonly LineToSave[], recorded: readonly PedidoCentralLinea[]): boolean =>
  sent.every((line) => {
    const key = lineKey(line);
    const found = recorded.find((other) => lineKey(other) === key);
    return !!found && amountsOf(line) === amountsOf({ ...found, peso_vol: line.peso_vol && weightOf(found) });
  });

type Amounts = Pick<PedidoCentralLinea, 'unidValidadas' | 'cajasValidadas' | 'peso_vol'> & {
  lotes?: readonly LoteServido[];
};

const amountsOf = ({ unidValidadas, cajasValidadas, peso_vol, lotes = [] }: Amounts): string =>
  JSON.stringify([
    ...[unidValidadas, cajasValidadas, peso_vol].map((amount) => roundTo(amount, 3)),
    lotes
      .map(({ lote, unidServidas, cajasServidas }) =>
        [lote ?? '', numberOrZero(unidServidas), numberOrZero(cajasServidas)].join('/'),
      )
      .sort(),
  ]);

/** A copy on the device, once the server has these lines. What was changed since is still new. */
export function withoutNews<Kept extends { order: PedidoCentral }>(
  kept: Kept | undefined,
  sent: readonly LineToSave[],
): Kept | undefined {
  if (!kept) return undefined;
  const lineas = kept.order.lineas.map((line) => {
    const own = sent.filter((one) => lineKey(one) === lineKey(line));
    return own.length && isRecorded(own, [line]) ? { ...line, sin_enviar: undefined } : line;
  });
  return { ...kept, order: { ...kept.order, lineas } };
}
