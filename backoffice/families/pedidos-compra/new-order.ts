/*
 * Answers with a purchase order that is merely proposed: header, lines and the settings its page
 * needs, with nothing stored. The lines come from a template if one is named, else from the
 * provider's assortment. Each offer is enriched by newLine and then handed to lines together with
 * the query.
 */
import type { Family } from '../../api/family.ts';
import { refuse } from '../../api/refusal.ts';
import type { Query } from '../../api/select.ts';
import type { LineaPedidoCompra } from '../../data/assortments.ts';
import { nextWorkingDay } from '../../data/dates.ts';
import type { RestaurantGroup } from '../../data/group.ts';
import { blankOrder } from '../../data/purchase-orders.ts';
import type { Plantilla } from '../../data/purchases.ts';
import { kilos, sum } from '../../goods/amounts.ts';
import { findOffer, ORDERS, PLACE } from './lookup.ts';
import { header, lines } from './records.ts';

/**
 * An order that is not there yet: a provider's assortment, one article of it, or what a template proposes. Goods
 * reception takes an article that was not ordered from here, too.
 */
export const newOrder: Family = (api, data) => {
  // The path ends with the slash after which an existing order would have its number.
  api.get(`${ORDERS}/pedido${PLACE}/`, (c) => {
    const place = c.req.param();
    // The fallbacks below use `??`, which would keep an empty text. With such values gone,
    // `almacen=` leads to the restaurant's default warehouse, and `idArticulo_surtido=null`
    // doesn't search for an article called null.
    const query = given(c.get('query'));
    const template = query.template_id ? findTemplate(data, place, query.template_id) : undefined;
    // The template decides before the query does.
    const proveedor = template?.proveedor ?? query.proveedor ?? '';
    const provider = data.providers.find(({ codigo }) => codigo === proveedor);
    // A template may cover several providers and so have none of its own; without a template there
    // is nothing else to take lines from.
    if (!provider && !template) refuse(404, `No existe el proveedor ${proveedor}`);

    const almacen =
      query.almacen ??
      data.restaurants.find(({ codigo }) => codigo === place.restaurante)?.almacen_defecto_zantivo ??
      '';
    // Later spreads win, so the blank values give way to the place, warehouse and provider.
    const order = {
      ...{ ...blankOrder(), ...place, almacen, proveedor, fec_entrega: nextWorkingDay() },
      ...{ nombre: template?.nombre ?? '', nombre_plantilla: template?.nombre ?? '' },
    };
    const offers = template ? proposedOffers(data, template) : assortment(data, proveedor, query);
    // A null proveedor in the header means that the order has no single provider. The two `&&`
    // spreads add their key just when the query asks with 'S'; otherwise the key is absent, not
    // empty.
    return c.json({
      pedido: { ...header(data, order), proveedor: provider ? proveedor : null },
      ...lines(
        data,
        offers.map((offer) => newLine(data, order, offer)),
        query,
      ),
      entrada_albaranes_pedido_0_zantivo: data.parameters.entrada_pedidos_nuevos,
      enviar_email_proveedor: provider?.forma_envio_email ? 'S' : 'N',
      email: provider?.email ?? '',
      ...(query.devolver_autorizacion_mod_precios_coste === 'S' && {
        autorizacion_mod_precios_coste: data.parameters.autorizacion_mod_precios_coste,
      }),
      ...(query.devolver_observaciones_internas_proveedor === 'S' && {
        observ_internas_proveedor: provider?.observ_internas_proveedor ?? '',
      }),
    });
  });
};

/** A device writes a value that it doesn't have as the text `null`. */
const given = (query: Query): Query =>
  Object.fromEntries(Object.entries(query).filter(([, value]) => value && value !== 'null'));

type Place = Pick<Plantilla, 'empresa' | 'restaurante'>;

const findTemplate = (
  { purchaseTemplates }: RestaurantGroup,
  { empresa, restaurante }: Place,
  code: string,
): Plantilla =>
  purchaseTemplates.find(
    (template) =>
      template.empresa === empresa && template.restaurante === restaurante && template.codigo === code,
  ) ?? refuse(404, `No existe la plantilla de compra ${code}`);

const proposedOffers = (data: RestaurantGroup, { lineas }: Plantilla): LineaPedidoCompra[] =>
  lineas.flatMap((line) => {
    // The line narrows the search and then overrides the offer, so the template's own values
    // stand. A line that nobody supplies any more is left out without an error.
    const offer = findOffer(data, line.articulo, line);
    return offer ? [{ ...offer, ...line }] : [];
  });

/**
 * Article and assortment line each narrow the result when given; with neither, the whole
 * assortment is proposed.
 */
const assortment = (
  { assortments }: RestaurantGroup,
  provider: string,
  { idArticulo_surtido: article, numLineaSurtido: line }: Query,
): LineaPedidoCompra[] =>
  assortments.filter(
    ({ proveedor, articulo, num_linea_surtido }) =>
      proveedor === provider && (!article || articulo === article) && (!line || num_linea_surtido === line),
  );

/** With what somebody who orders wants to know of it. */
function newLine(
  data: RestaurantGroup,
  { restaurante, almacen }: { restaurante: string; almacen: string },
  offer: LineaPedidoCompra,
) {
  const { articulo, unidad_medida_des, mostrar_kilos, extra_data } = offer;
  // Counts the warehouse that the order is for, not the whole restaurant.
  const stock = data.lots.filter(
    (lot) => lot.articulo === articulo && lot.restaurante === restaurante && lot.almacen === almacen,
  );
  // Lots of 3 and 4 units give '7'. Further down, null says that there is no lot at all, which
  // differs from lots that add up to '0'.
  const inStock = mostrar_kilos
    ? kilos(sum(stock.map(({ kgs }) => kgs)))
    : String(sum(stock.map(({ unidades }) => unidades)));
  // extra_data replaces the offer's as a whole, so its old content has to be spread in again. With
  // 'Unidad' as desc_umb and 'Caja' as unidad_medida_des, descripcion_umb_umc reads 'Unidad/Caja',
  // and it stays empty when the equivalence is '1'.
  return {
    ...offer,
    mostrar_cajas: offer.unidades_por_caja !== '1',
    mostrar_peso: mostrar_kilos,
    extra_data: {
      ...extra_data,
      proveedor_nombre: data.providers.find(({ codigo }) => codigo === offer.proveedor)?.nom_comerc ?? '',
      stock_actual: stock.length ? inStock : null,
      desc_umc: unidad_medida_des,
      descripcion_umb_umc:
        offer.equivalencia_con_umb === '1' ? '' : `${extra_data.desc_umb}/${unidad_medida_des}`,
      tipo_precio_coste: offer.tipo_valoracion,
      /** Of a unit when there is none. */
      tipo_precio_coste_desc:
        { B: extra_data.desc_umb, C: 'Caja', P: 'Kilogramo', V: 'Litro' }[offer.tipo_valoracion] ?? '',
    },
  };
}
