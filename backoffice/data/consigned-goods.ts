/** Who makes what is sold without being ordered. */
export interface ArticuloDeposito {
  articulo: string;
  proveedor: string;
  cod_art_prov: string;
}

/**
 * Provider '14' and article '103' give 'D14-103'. Together the lists cover each drink without a
 * barcode once.
 */
export const consignedGoods = (): ArticuloDeposito[] =>
  Object.entries({
    '14': ['103', '104', '106', '107', '109'],
    '16': ['101', '105', '108', '110'],
    '18': ['102', '111', '112'],
  }).flatMap(([proveedor, articles]) =>
    articles.map((articulo) => ({ articulo, proveedor, cod_art_prov: `D${proveedor}-${articulo}` })),
  );
