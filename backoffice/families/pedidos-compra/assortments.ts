/*
 * Answers the lookups from which a purchase order is begun: providers with the size of their
 * assortment, templates with the number of their lines that can be supplied, and the offer behind
 * a barcode or article. Nothing is stored; the counts are worked out for each request, so the
 * filters on them follow the current assortments.
 */
import type { Family } from '../../api/family.ts';
import { select } from '../../api/select.ts';
import { plain } from '../../api/where.ts';
import { eanIn } from '../../goods/lot-codes.ts';
import { findOffer, ORDERS } from './lookup.ts';

/** Where a purchase order begins: with a provider, a template or an article that somebody supplies. */
export const assortments: Family = (api, data) => {
  api.get('/ElementoGestion/Proveedor/all', (c) => {
    const {
      atributos_devolver: attributes,
      filtro_proveedor,
      solo_con_articulos_surtido,
      ...query
    } = c.get('query');
    // Name and search text both go through plain, so CARNICAS finds Cárnicas. Without a filter
    // everybody matches, since any text includes the empty one.
    const part = plain(filtro_proveedor?.trim() ?? '');
    // Grouped once, so that the assortments are not searched again for each provider.
    const supplied = Map.groupBy(data.assortments, ({ proveedor }) => proveedor);
    const found = data.providers
      .filter(({ codigo, nom_comerc }) => codigo.includes(part) || plain(nom_comerc).includes(part))
      .map((provider) => ({ ...provider, cantidad_surtidos: supplied.get(provider.codigo)?.length ?? 0 }))
      .filter(({ cantidad_surtidos }) => cantidad_surtidos || solo_con_articulos_surtido !== 'true');
    // The list shows who takes e-mail, and never asks for it.
    const atributos_devolver = attributes ? `${attributes},forma_envio_email` : '';
    return c.json(select(found, { ...query, atributos_devolver }));
  });

  // The line itself serves as the filter for findOffer, so a provider or assortment line that it
  // names must match too.
  const templates = () =>
    data.purchaseTemplates.map(({ lineas, ...template }) => ({
      ...template,
      nom_comerc:
        data.providers.find(({ codigo }) => codigo === template.proveedor)?.nom_comerc ??
        'Varios proveedores',
      cantidad_surtidos: lineas.filter((line) => findOffer(data, line.articulo, line)).length,
    }));

  api.get(`${ORDERS}/Plantilla/Cabecera/all`, (c) => c.json(select(templates(), c.get('query'))));

  api.get(`${ORDERS}/Plantilla/Cabecera/plantillas-con-surtidos`, (c) =>
    c.json(
      select(
        templates().filter(({ cantidad_surtidos }) => cantidad_surtidos),
        c.get('query'),
      ),
    ),
  );

  api.get('/ElementoGestion/SurtidoProveedor/:empresa{[0-9]+}', (c) => {
    const { codEan, idArticulo, idProveedor: proveedor } = c.get('query');
    const scanned = data.barcodes.find(({ cod_ean }) => codEan && cod_ean === eanIn(codEan));
    // A barcode that is recognised wins over idArticulo; one that isn't falls back to it. When
    // nobody supplies the article the reply is an empty object, not an error.
    const offer = findOffer(data, scanned?.cod_art ?? idArticulo ?? '', { proveedor });
    if (!offer) return c.json({});
    return c.json({
      proveedor: offer.proveedor,
      articulo: offer.articulo,
      num_linea: offer.num_linea_surtido,
    });
  });
};
