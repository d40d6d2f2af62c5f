/*
 * Shapes orders and their lines for replies and tells how far the picking of them has got. A line
 * is complete when its validated amounts equal what `toPick` says is due, and the colour of an
 * order rests on that test. Optional parts are spread in when the query carries the exact value,
 * 'true' for one and 'S' for the others.
 */
import type { Query } from '../../api/select.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import {
  isTraced,
  type DatosArticulo,
  type PedidoCentral,
  type PedidoCentralLinea,
} from '../../data/sale-order-records.ts';

/** An order without its lines, with as much about it as the request asks for. */
export function header({ customers }: RestaurantGroup, order: PedidoCentral, query: Query) {
  // The undefined keys must follow `...order`: they hide its own values, and JSON then leaves them
  // out.
  return {
    ...order,
    ...{ lineas: undefined, consolidados: undefined, bloqueos: undefined },
    ...{ aviso: undefined, ultimo_guardado: undefined },
    ...(query.add_customer_info === 'true' && {
      customer_data: customers.find(({ codigo }) => codigo === order.cliente),
    }),
    ...(query.devuelve_estado_pedidos === 'S' && { color_status: color(order) }),
  };
}

function color({ lineas }: PedidoCentral): string {
  // An order without lines is green too, since `every` holds for an empty array.
  if (lineas.every(isComplete)) return 'green';
  // `Number` is needed because the amounts are text: '0.000' would be truthy as it stands. With 5
  // of 10 units validated the order is orange; with nothing validated on a line that is due it is
  // red.
  return lineas.some((line) => Number(line.unidValidadas) || Number(line.cajasValidadas)) ? 'orange' : 'red';
}

export function toPick(line: PedidoCentralLinea): { units: number; boxes: number } {
  return line.mostrar_unidades_pedidas_en_validacion === 'S'
    ? { units: Number(line.unidPedidas), boxes: Number(line.cajasPedidas) }
    : { units: Number(line.unidServidas), boxes: Number(line.cajasServidas) };
}

export function isComplete(line: PedidoCentralLinea): boolean {
  const { units, boxes } = toPick(line);
  return Number(line.unidValidadas) === units && Number(line.cajasValidadas) === boxes;
}

export function lineRecord(data: RestaurantGroup, { ficha, ...line }: PedidoCentralLinea, query: Query) {
  // `ficha` is taken out of the line, so it shows up within `datos_articulo` alone, where its
  // fields win over those of the card.
  return {
    ...line,
    ...(query.add_datos_articulo === 'S' && { datos_articulo: { ...card(data, line.articulo), ...ficha } }),
    articulos_asociados:
      query.add_detalle_lineas_si_combinado_lote === 'S'
        ? line.articulos_asociados.map((one) => ({
            ...one,
            data: {
              ...card(data, one.articulo),
              ...{ cod_articulo: one.articulo, tipo_cantidad_desc: 'Unidades' },
            },
          }))
        : undefined,
  };
}

/** Orders count pieces, whatever their articles are produced and priced in. */
function card({ articles }: RestaurantGroup, articulo: string): DatosArticulo {
  const article = articles.find(({ codigo }) => codigo === articulo);
  return {
    nombre: article?.desc_corta ?? '',
    art_peso_venta: article?.art_peso_venta ?? 'N',
    controlar_lotes: isTraced(articulo) ? 'S' : 'N',
    ...{ umb: '1', tipo_combinado: '', asignar_lote_actualizar_pedidos: 'N' },
  };
}
