import { numberOrZero } from '../../../../domain/rounding';
import { PedidoCompraLinea } from '../../../../models/pedido-compra';
import { quantityText } from '../../lines/quantity-text';
import { LineaRecepcion } from '../reception-line';

/** Writes what was ordered as people read it. Each quantity that it names can be filled in; so can the weight of what is priced by it. */
export function setDescripcionCantPedida(line: LineaRecepcion, isInUnitsOfMeasure: boolean): void {
  const { unidad_medida_des: unit, cant_cajas, cant_unid, kgs_pedidos } = line;
  const { cajas_pedidas_central, unid_pedidas_central } = line;
  const isWeightShown = isInUnitsOfMeasure ? line.mostrar_kilos === true : kgs_pedidos !== 0;
  const kilos = isWeightShown ? kgs_pedidos : 0;
  line.desc_unidades_cajas_pedidas = quantityText(unit, cant_cajas, cant_unid, kilos);
  line.desc_unidades_cajas_pedidas_central = quantityText(
    unit,
    cajas_pedidas_central,
    unid_pedidas_central,
    kilos,
  );
  line.mostrar_cajas = !!(numberOrZero(cant_cajas) || numberOrZero(cajas_pedidas_central));
  line.mostrar_unidades = !!(numberOrZero(cant_unid) || numberOrZero(unid_pedidas_central));
  line.mostrar_kilos = isWeightShown || isPricedByWeight(line);
}

/** Of what wasn't ordered anything may have come. */
export function showAllQuantities(line: LineaRecepcion): void {
  line.mostrar_unidades = true;
  line.mostrar_cajas = numberOrZero(line.unid_caja) > 1 || numberOrZero(line.unidades_por_caja) > 1;
  line.mostrar_kilos = line.tipo_compra === 'K' || isPricedByWeight(line);
}

const isPricedByWeight = (line: PedidoCompraLinea) => line.tipo_valoracion === 'P';
