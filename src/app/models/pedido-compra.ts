import type { Numeric } from './numeric';

/** A purchase order, as the list and its own page have it. */
export interface PedidoCompra {
  numped: Numeric;
  empresa: string;
  restaurante: string;
  almacen?: string;
  /** None for an order of several providers. */
  proveedor?: string | null;
  nombre_proveedor?: string;
  nombre_restaurante?: string;
  desc_restaurante?: string;
  nombre_almacen?: string;
  nombre_plantilla?: string;
  simbolo_divisa?: string;
  /** The central kitchen's delivery note; "0" when a provider delivers. */
  numalb_central?: Numeric;
  /** The provider's delivery note, written when the goods are received. */
  numalb_prov?: string | null;
  fecha_albaran?: string | null;
  fecha_pedido?: string;
  fec_entrega?: string;
  observ?: string;
  observ_logistica?: string;
  /** "E": it goes to the provider by e-mail. */
  enviar?: string;
  direccion_envio_mail?: string;

  /** In lists: the name of the order and what it costs, as people read them. */
  nombre?: string;
  importe_total_iva_formateado?: string;
  /** "S" once it has been received. */
  en_historico?: string;
  /** "S" while a device is receiving it, and which one. */
  bloqueado_validando_pedido?: string;
  client_id_bloqueo?: string;
}

/** A line of a purchase order: what the server sends, and the prices worked out on the device. */
export interface PedidoCompraLinea {
  articulo: string;
  descripcion_articulo?: string;
  numped?: Numeric;
  num_linea?: Numeric;
  /** Its place in what the provider supplies, and the provider. */
  num_linea_surtido?: Numeric;
  proveedor?: Numeric;
  /** Its place in the order. */
  ordenLinea?: Numeric;
  /** The name of a picture on the server. */
  foto?: string;
  nombre_familia?: string;
  nombre_subfamilia?: string;
  observaciones?: string;
  observaciones_logistica?: string;

  /** What was ordered, and what has come of it by earlier receptions. */
  cant_unid?: Numeric;
  cant_cajas?: Numeric;
  cant_kgs?: Numeric;
  cant_rec_unid?: Numeric;
  cant_rec_cajas?: Numeric;
  /** The same of an order that the central kitchen delivers. */
  unid_pedidas_central?: Numeric;
  cajas_pedidas_central?: Numeric;
  unidad_medida_des?: string;
  /** Units per box as people read them; "1" when the line has no boxes. */
  unidades_por_caja?: Numeric;

  /** What the provider's goods are asked for: "S" it is a must, "SO" it may be given, else nothing. */
  pedir_lotes?: string;
  pedir_caducidad?: string;
  pedir_temperatura?: string;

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
  /** For how much it is sold. */
  precio_PVP?: Numeric;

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
  mostrar_kilos?: boolean;
  mostrar_peso?: boolean;
  plantilla_cant_cajas?: Numeric;
  plantilla_cant_unid?: Numeric;
  plantilla_cant_kgs?: Numeric;

  num_kgs?: Numeric;
  extra_data: PedidoCompraLineaExtra;
  /** What is wrong with the line, by the code of the incident's type. */
  incidencias?: Record<string, IncidenciaLinea>;

  /** The line is ordered; of goods being received, it has been seen to. */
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
  /** Weight and volume of one unit. */
  peso_unid?: Numeric;
  vol_unid?: Numeric;
  /** Average weight of one unit. */
  peso_medio_unid_surtido?: Numeric;
  /** Base unit of measure: "K" kilogram, "L" litre. */
  tipo_umb?: string;
  desc_umb?: string;
  /** A name that people read in place of the line's. */
  descri?: string;
  /** The provider's code of the article. */
  cod_art_prov?: string;
  /** The states in which it may arrive. */
  estados?: EstadoCompra[];
  /** "0": no labels are printed when it arrives. */
  tipo_etiquetas_compra?: Numeric;
  importe_linea?: Numeric;

  /** Of a line that is being made: the provider's name, and what has to be thought of when it is ordered. */
  proveedor_nombre?: string;
  recordatorio?: string | null;
  /** The unit that it is bought in, and what of the base unit is in one; "" when both are the same. */
  desc_umc?: string;
  descripcion_umb_umc?: string;
  /** How much of it lies in the warehouse. */
  stock_actual?: Numeric;
  /** "S": nobody changes its price. */
  precio_fijado?: string;
  /** What the price is for, "P" for a weight, and its name. */
  tipo_precio_coste?: string;
  tipo_precio_coste_desc?: string;
}

export interface EstadoCompra {
  codigo: string;
  nombre?: string;
  /** Days until it expires. */
  caducidad_estandard_dias?: Numeric;
  estado_por_defecto?: string;
}

/** A barcode of an article, as an order carries those of its lines. */
export interface CodigoEan {
  cod_art: string;
  cod_ean: string;
  unidades?: Numeric;
}

/** A purchase order with its lines. */
export interface DetallePedidoCompra {
  pedido: PedidoCompra;
  lineas?: PedidoCompraLinea[];
  descripciones?: { desc_corta?: string }[];
  codigos_ean?: CodigoEan[];
  /** How received quantities are entered: "S" by hand, "L" against what was ordered; empty: as the device is set. */
  entrada_albaranes_pedido_0_zantivo?: string;
  /** The order counts in units of measure. */
  usar_unidades_medida?: boolean;
  /** Of an order that is being made: the level from which on somebody may change its prices. */
  autorizacion_mod_precios_coste?: Numeric;
  /** What the house has noted on the provider. */
  observ_internas_proveedor?: string | null;
  /** "S": the order may go to the provider by e-mail, to these addresses. */
  enviar_email_proveedor?: string;
  email?: string | null;
  error?: string;
  error_class?: string;
}

/** What can be wrong with a delivery or with one of its lines. */
export interface IncidenciaCompra {
  codigo: string;
  nombre: string;
  /** What can be chosen, at times as JSON text. */
  valores?: ValorIncidencia[] | string | null;
  /** "N": the value chosen says it all; "O": a reason is a must; anything else: it may be given. */
  pedir_motivo?: string;
  /** "S": a reason is a must with the value that asks for one. */
  obligatoria?: string;
  /** "S": it can be told of each line. */
  pedir_en_linea_pedido?: string;
  valor_minimo?: Numeric;
  valor_maximo?: Numeric;
}

export interface ValorIncidencia {
  codigo?: string;
  valor: string;
  /** "S": this value asks for a reason. */
  pedir_motivo?: string;
}

/** One incident of a line: a measure, and between which it should lie. */
export interface IncidenciaLinea {
  valor?: Numeric;
  valor_minimo?: Numeric;
  valor_maximo?: Numeric;
  valor0?: boolean;
}
