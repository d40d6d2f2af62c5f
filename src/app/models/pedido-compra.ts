import type { Numeric } from './numeric';

/** A line of a purchase order: what the server sends, and the prices worked out on the device. */
export interface PedidoCompraLinea {
  /** Boxes. */
  cajas?: Numeric;
  /** Loose units. */
  unids?: Numeric;
  kgs?: Numeric;
  /** Units per box. */
  unid_caja?: Numeric;
  /** Base units of measure in one unit. */
  equivalencia_con_umb?: Numeric;
  /** "K": bought by weight, so the weight is entered; else it follows from the units. */
  tipo_compra?: string;
  /** What the cost is for: "U" unit, "B" base unit, "C" box, "P" kilogram, "V" volume. */
  tipo_valoracion?: string;
  coste_bruto?: Numeric;
  /** Cost of a line that has no `coste_bruto`. */
  precio_coste?: Numeric;

  /** Discounts: two percentages, the second on what the first leaves, and an amount. */
  dto?: Numeric;
  dto2?: Numeric;
  dto_i?: Numeric;
  /** Charges: a percentage and an amount. */
  car?: Numeric;
  car_i?: Numeric;
  /** Extra amounts per box, unit and kilogram. */
  pvc?: Numeric;
  pvu?: Numeric;
  pvkg?: Numeric;

  /** Quantities that the page shows, and what the purchase template proposes for them. */
  mostrar_cajas?: boolean;
  mostrar_unidades?: boolean;
  mostrar_peso?: boolean;
  plantilla_cant_cajas?: Numeric;
  plantilla_cant_unid?: Numeric;
  plantilla_cant_kgs?: Numeric;

  num_kgs?: Numeric;
  extra_data: PedidoCompraLineaExtra;

  /** The line is ordered. */
  validado?: boolean | string;
  /** The line was ordered before its last pricing. */
  validado_anterior?: boolean;
  /** Net price of what the cost is for. */
  precio_neto_calculado?: number;
  importe_neto_formateado?: string;
  /** Amount with VAT. */
  importe_calculado?: string | number;
  /** Net price of one base unit of measure. */
  precio_equiv_umb_calculado?: string | number;
  unidades_totales_equivalentes?: number;
  /** The line carries a discount, a charge or an extra amount. */
  tiene_dtos_car?: boolean;
}

/** How the article of a purchase line is valued and rounded. */
export interface PedidoCompraLineaExtra {
  num_decimales?: Numeric;
  num_decimales_coste?: Numeric;
  /** VAT as a factor of the net amount: 0.1 for 10 %. */
  iva_porc?: Numeric;
  vol_unid?: Numeric;
  /** Average weight of one unit. */
  peso_medio_unid_surtido?: Numeric;
  /** Base unit of measure: "K" kilogram, "L" litre. */
  tipo_umb?: string;
}
