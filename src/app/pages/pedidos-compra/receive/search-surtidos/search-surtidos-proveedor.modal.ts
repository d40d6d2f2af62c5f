import { Component, input } from '@angular/core';

import { CodigoEan, PedidoCompra, PedidoCompraLinea } from '../../../../models/pedido-compra';
import { Dialog, DialogFrame } from '../../../../services/dialog';

export interface Surtido {
  linea: PedidoCompraLinea;
  codigos_ean: CodigoEan[];
}

/** Picks an article that the provider supplies, to be added to the order. Closes with its line and barcodes. */
@Component({ selector: 'app-search-surtidos-proveedor', template: '' })
export class SearchSurtidosProveedorModal extends Dialog<Surtido> {
  static readonly frame: DialogFrame = { label: 'SELECT_ARTICLE_TO_ADD', cssClass: 'modal-fullscreen95' };

  readonly order = input.required<PedidoCompra>();
}
