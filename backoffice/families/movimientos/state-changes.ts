/*
 * Looks up one article state and records that goods of a lot have gone over to such a state. The
 * POST resolves and checks its input first, builds the labels, and then raises
 * cantidad_modificada_estado on the lot's productions and appends one entry to data.stateChanges.
 * What a production can still give is its unidades less that counter, and both the check and the
 * distribution rest on this. The unidades themselves are not altered here.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import type { EstadoArticulo } from '../../data/catalogue.ts';
import { day } from '../../data/dates.ts';
import type { Produccion } from '../../data/production-records.ts';
import { kilos, sum } from '../../goods/amounts.ts';
import { expiry, lotLabels, readCopies } from '../etiquetas/lot-labels.ts';
import { now } from '../produccion/details.ts';
import { PRODUCTION, productionsOfLot, type Code } from '../produccion/lookup.ts';

interface StateChange {
  num_etiquetas: Code;
  estado: Code;
  idImpresora: Code;
  /** 0 for all that is left. */
  cantidad_cambio_estado_parcial: Code;
  almacen_cambio: Code;
  usuario_cambio: string;
  /** The configuration token of the device. */
  dispositivo_cambio?: string;
  valor_medicion_1?: Code;
  cod_articulo: Code;
}

/** What has been produced goes over to another state, a part of it or all. */
export const stateChanges: Family = (api, data) => {
  api.get('/ElementoGestion/Articulo/Estado/:empresa{[0-9]+}/:articulo/:estado', (c) => {
    const { empresa, estado } = c.req.param();
    const { codigo, ...state } =
      data.articleStates.find((one) => one.empresa === empresa && one.codigo === estado) ??
      refuseMissing('EstadoArticulo');
    return c.json({ estado: codigo, ...state });
  });

  api.post(`${PRODUCTION}/cambio_estado/:empresa/:restaurante/:lote`, (c) => {
    const { lote, ...place } = c.req.param();
    const change = c.get('body') as StateChange;
    // `||` turns an empty token away as well as an absent one. A token that no device has is
    // accepted, and the record then names the device 'Dispositivo'.
    const token = change.dispositivo_cambio || refuse(400, 'Falta el identificador del dispositivo');
    const productions = productionsOfLot(data, place, lote, String(change.cod_articulo));
    const state =
      data.articleStates.find(({ codigo }) => codigo === String(change.estado)) ??
      refuseMissing('EstadoArticulo');
    const measured = readMeasurement(state, change.valor_medicion_1);
    const quantity = readQuantity(productions, change.cantidad_cambio_estado_parcial, lote);
    const copies = readCopies(change.num_etiquetas, 0);
    // Built before the counters move, while an error can still end the request with the
    // productions untouched.
    const impresiones_ip = lotLabels(data, productions[0]!, {
      copies,
      printer: change.idImpresora,
      notes: [
        state.descripcion_para_etiquetas || state.nombre,
        expiry(day(Number(state.caducidad_estandard_dias))),
      ],
    });

    // Nothing is refused from here on. The newest production of a lot gives first.
    let rest = quantity;
    // With 3 and 5 left and 6 wanted, the first production gives 3 and the second the other 3.
    // Those after them give 0. readQuantity has made sure that the lot as a whole has enough.
    for (const production of productions) {
      const moved = Math.min(rest, left(production));
      production.cantidad_modificada_estado = amount(Number(production.cantidad_modificada_estado) + moved);
      rest -= moved;
    }
    data.stateChanges.push({
      ...place,
      almacen: String(change.almacen_cambio ?? ''),
      articulo: productions[0]!.articulo,
      lote: productions[0]!.lote,
      estado: state.codigo,
      cantidad: amount(quantity),
      num_etiquetas: String(copies),
      descripcion_medicion_1: state.descripcion_medicion,
      valor_medicion_1: measured,
      usuario: change.usuario_cambio,
      dispositivo:
        data.devices.find(({ record }) => record.token_config === token)?.record.nombre ?? 'Dispositivo',
      fecha: now(),
    });
    return c.json({ ok: true, impresiones_ip });
  });
};

const amount = (quantity: number) => String(Number(kilos(quantity)));

/**
 * Stops at 0, so that a production with 4 units and 6 moved does not lessen what the others of its
 * lot offer.
 */
const left = ({ unidades, cantidad_modificada_estado: moved }: Produccion) =>
  Math.max(Number(unidades) - Number(moved), 0);

/**
 * With 8 left, 3 stays 3, 9 is refused, and 0, null or nothing at all means the whole 8. The test
 * is written as a negation because NaN, which is what 'dos' becomes, fails every comparison.
 */
function readQuantity(productions: Produccion[], sent: Code, lote: string): number {
  const quantity = Number(sent ?? 0);
  if (!(quantity >= 0)) refuse(400, 'La cantidad no es válida');
  const available = Number(amount(sum(productions.map(left))));
  if (!available) refuse(409, `Del lote ${lote} no queda nada que cambiar de estado`);
  if (quantity > available) refuse(409, `Del lote ${lote} solo quedan ${written(available)}`);
  return quantity || available;
}

/** What the state asks for; '' when it asks for nothing. */
function readMeasurement(state: EstadoArticulo, value: Code): string {
  // A value sent for a state that asks for none is dropped, not refused.
  if (state.cambio_estado_pedir_medicion !== 'S') return '';
  const { descripcion_medicion: name, valor_minimo_medicion_1: least, valor_maximo_medicion_1: most } = state;
  // Has to come before the conversion: Number('') and Number(null) are 0, which might lie within
  // the limits and pass as a measurement.
  if (value === undefined || value === null || value === '') refuse(400, `Falta un valor para "${name}"`);
  const measured = Number(value);
  // Both limits are allowed values: from 0 to 4, '4' passes and '4.5' does not. Text that is no
  // number becomes NaN and is refused here too.
  return measured >= Number(least) && measured <= Number(most)
    ? String(measured)
    : refuse(
        400,
        `El valor de "${name}" debe estar entre ${written(Number(least))} y ${written(Number(most))}`,
      );
}

const written = (value: number) => value.toLocaleString('es');
