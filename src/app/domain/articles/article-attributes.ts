/** What the app needs to know of an article that is to be produced or labelled. */
export const ATRIBUTOS_ARTICULO = [
  'desc_corta',
  'desc_front',
  'lleva_etiqueta_peso',
  'unidad_medida_base',
  'articulo_varios_produccion',
  'produccion_pedir_num_calidad',
  'situacion',
  'path_imagen',
  'produccion_etiquetas_adicionales',
  'tipo_etiqueta_produccion',
  'tipo_articulo',
  'peso_medio_unid',
  'vol_unid',
  'unid_caja',
  'tipo_etiqueta_orden_fabricacion',
  'desc_larga',
  'cantidad_escandallo_base',
  'escandallo_manual_produccion',
  'lleva_precinto',
  'lotes_proveedor_produccion',
  'produccion_pedir_temperatura_coccion',
  'temperatura_minima_coccion',
  'produccion_pedir_tiempo_abatimiento',
  'tiempo_maximo_abatimiento',
  // How an article picked from its tile is made: by selection or classification.
  'produccion_es_producto_seleccion',
  'etiquetar_despues_cerrar_prod',
  'peso_minimo_seleccion',
  'peso_maximo_seleccion',
  // What its labels say besides.
  'ostrabel_produccion_pedir_horno',
  'ostrabel_produccion_pedir_orden_descongelacion',
].join(', ');

/** The same for the articles of productions. */
export const ATRIBUTOS_PRODUCCION =
  'codigo,  desc_corta,  desc_front,  lleva_etiqueta_peso,  tipo_etiqueta_produccion,  ' +
  'produccion_etiquetas_adicionales,  tipo_etiqueta_orden_fabricacion,  etiquetar_despues_cerrar_prod,  ' +
  'produccion_pedir_num_calidad,  produccion_pedir_subproductos,  situacion,  path_imagen,  tipo_articulo,  ' +
  'peso_medio_unid,  vol_unid,  unid_caja,  art_peso_venta,  unidad_medida_base,  articulo_varios_produccion,  ' +
  'finalizar_produccion_peso_materia_prima_igual_produccion,  lleva_precinto,  peso_minimo_seleccion,  ' +
  'peso_maximo_seleccion,  produccion_es_producto_seleccion,  escandallo_manual_produccion,  ' +
  'lotes_proveedor_produccion,  desc_larga, produccion_pedir_temperatura_coccion, ' +
  'produccion_temperatura_minima_coccion, produccion_pedir_tiempo_abatimiento, ' +
  'produccion_tiempo_maximo_abatimiento, ostrabel_produccion_pedir_horno, ' +
  'ostrabel_produccion_pedir_orden_descongelacion';

/** The same for the article of a production that has been weighed, to check and close it. */
export const ATRIBUTOS_PESADO =
  'codigo, desc_corta, desc_front, produccion_pedir_subproductos, produccion_pedir_num_calidad,  ' +
  'etiquetar_despues_cerrar_prod, tipo_etiqueta_orden_fabricacion, lleva_etiqueta_peso, peso_medio_unid,  ' +
  'finalizar_produccion_peso_materia_prima_igual_produccion, desc_larga ';

/** The same for what a production gives besides. */
export const ATRIBUTOS_SUBPRODUCTO =
  'desc_corta, desc_front, codigo, lleva_etiqueta_peso, peso_medio_unid, tipo_etiqueta_produccion, desc_larga, ' +
  'unid_caja, tipo_etiqueta_totales';
