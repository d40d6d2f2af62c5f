/*
 * These routes start, read, correct, pause, resume and delete a production. A new production and a
 * waiting order both start through the same helper, which settles the scale, takes the raw
 * material and only then fills in the record. A new production joins the shared list after that
 * helper has returned, so a refused start adds nothing. Pausing and resuming share the scale
 * lookup, and deleting gives the raw material back before the record goes.
 */
import type { Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { pick } from '../../api/select.ts';
import { day, time } from '../../data/dates.ts';
import { isSame, lotOf, production, productionKey, type Produccion } from '../../data/production-records.ts';
import type { RawMaterialLine } from '../../data/taken-lots.ts';
import { changeProducedGoods } from '../../goods/produced-goods.ts';
import { changeRawMaterial, takeRawMaterial } from '../../goods/raw-material.ts';
import { asRead } from './details.ts';
import {
  asChanged,
  findArticle,
  findProduction,
  isEnded,
  isLive,
  PRODUCTION,
  PRODUCTION_KEY,
  refuseEnded,
  type Code,
} from './lookup.ts';

/**
 * The digits required of empresa keep this five-part path from also matching routes that begin
 * with a word, such as anular/:empresa/:restaurante/:articulo/:lote.
 */
const ONE = `${PRODUCTION}/:empresa{[0-9]+}/:restaurante/:num_prod/:num_lin/:articulo`;

/** What people say of a production as a whole; the app sends those fields that the article asks for. */
const STATED = [
  'num_calidad_inicial',
  'num_calidad_final',
  'num_calidad_defectuosos',
  'descripcion_articulo',
  'caducidad_dias',
  'ostrabel_horno',
  'ostrabel_orden_descongelacion',
  'temperatura_coccion',
  'tiempo_abatimiento',
  'valor_medicion_1',
  'descripcion_medicion_1',
] as const;
type Stated = Partial<Record<(typeof STATED)[number], Code>>;

/**
 * The body of both starting calls. Its fields are optional, and begin supplies a value for those
 * that are left out.
 */
interface Start extends Stated {
  materia_prima?: RawMaterialLine[];
  idBalanza?: Code;
  codigo_empleado?: Code;
  estado_articulo?: Code;
  tipo_etiqueta_produccion?: Code;
  etiquetar_al_finalizar?: boolean;
  pausada?: string;
  lote?: string;
}

/** A production from its start to its pause, or until it is deleted. */
export const productionLife: Family = (api, data) => {
  /** What a production says of the scale that it holds. */
  const heldScale = (code: Code) => {
    // Undefined, null, an empty text and 0 all become '0', which stands for no scale and clears
    // the name with it.
    const idBalanza = String(code || 0);
    if (idBalanza === '0') return { idBalanza, nombre_balanza: '' };
    const scale = data.scales.find(({ codigo }) => codigo === idBalanza) ?? refuseMissing('Balanza');
    return { idBalanza, nombre_balanza: scale.nombre };
  };

  // The order matters: an unknown scale is refused before any raw material is taken, and the
  // record itself changes only when both steps have succeeded.
  const begin = (started: Produccion, start: Start) => {
    const scale = heldScale(start.idBalanza);
    takeRawMaterial(data, started, start.materia_prima ?? []);
    // Later spreads win over earlier ones. A lot is derived from the production number only where
    // there is none yet, and a lot sent with the start then replaces both lote and
    // lote_formateado.
    Object.assign(started, scale, {
      fecha: day(),
      hora: time(),
      codigo_empleado: String(start.codigo_empleado || 0),
      pendiente_iniciar: 'N',
      pausada: start.pausada === 'S' ? 'S' : 'N',
      estado_articulo: String(start.estado_articulo || 0),
      tipo_etiqueta_produccion: String(start.tipo_etiqueta_produccion || 0),
      etiquetar_al_finalizar: start.etiquetar_al_finalizar ? 'S' : 'N',
      ...stated(start),
      ...(!started.lote && lotOf(started.num_prod)),
      ...(start.lote && { lote: start.lote, lote_formateado: start.lote }),
    });
    return asChanged(data, started);
  };

  api.post(`${PRODUCTION}/:empresa{[0-9]+}/:restaurante/:almacen/:articulo`, (c) => {
    const { empresa, restaurante, almacen, articulo } = c.req.param();
    findArticle(data, articulo);
    const start = c.get('body') as Start;
    const numbers = data.productions.map(({ num_prod }) => Number(num_prod));
    // Takes the higher of the stored counter and the numbers in use: 1208 and 1210 give 1211. The
    // counter keeps the number of a deleted production from being given out again.
    const number = Math.max(data.lastProduction, ...numbers) + 1;
    const employee = String(start.codigo_empleado || 0);
    const started = production(String(number), articulo, employee, [], { empresa, restaurante, almacen });
    const reply = begin(started, start);
    // The counter moves only after begin has returned, so a refused start uses up no number.
    data.lastProduction = number;
    data.productions.push(started);
    return c.json(reply);
  });

  api.post(`${PRODUCTION}/inicia-orden-produccion${PRODUCTION_KEY}/:articulo`, (c) => {
    const order = findProduction(data, c.req.param());
    // Without this check a second start would take raw material for an order that is already
    // running.
    if (order.pendiente_iniciar !== 'S') {
      refuse(409, `La orden de producción ${order.num_prod}_${order.num_lin} ya está iniciada`);
    }
    return c.json(begin(order, c.get('body') as Start));
  });

  api.get(ONE, (c) => {
    const production = findProduction(data, c.req.param());
    const { detalles, materia_prima, articulo, ...whole } = production;
    const { atributos_devolver, devolver_detalle } = c.get('query');
    // A raw material line has an articulo of its own, the ingredient, so the article of the
    // production travels beside it as articulo_produccion.
    const key = { ...productionKey(production), articulo_produccion: articulo };
    return c.json({
      ...whole,
      articulo: pick(findArticle(data, articulo), atributos_devolver),
      ...(devolver_detalle === 'true' && {
        detalle: detalles.filter(isLive).map((piece) => asRead(data, production, piece)),
      }),
      materia_prima: materia_prima.map((line) => ({ ...key, ...line })),
    });
  });

  api.put(ONE, (c) => {
    const changed = findProduction(data, c.req.param());
    // Only the names in STATED are copied; other fields of the body are ignored.
    Object.assign(changed, stated(c.get('body') as Stated));
    return c.json(asChanged(data, changed));
  });

  api.get(`${PRODUCTION}/pausa${PRODUCTION_KEY}/:articulo`, (c) => {
    const paused = findProduction(data, c.req.param());
    // Refuses only what is closed for good: a production that waits for its final labels can be
    // paused, and pausing twice is accepted.
    if (isEnded(paused)) refuseEnded(paused);
    Object.assign(paused, heldScale(0), { pausada: 'S' });
    return c.json(asChanged(data, paused));
  });

  // The scale is left out, or empty behind a last "/".
  api.get(`${PRODUCTION}/continua-produccion-pausada${PRODUCTION_KEY}/:articulo/:balanza{[0-9]*}?`, (c) => {
    const resumed = findProduction(data, c.req.param());
    // Stricter than the pause: finalizada 'S' is enough to refuse, even while final labels are
    // awaited.
    refuseEnded(resumed);
    Object.assign(resumed, heldScale(c.req.param('balanza')), { pausada: 'N' });
    return c.json(asChanged(data, resumed));
  });

  api.delete(ONE, (c) => {
    const deleted = findProduction(data, c.req.param());
    // An empty list gives back what the production took. This comes first, while the record is
    // still among the productions.
    changeRawMaterial(data, deleted, () => []);
    changeProducedGoods(data, deleted, () => {
      data.productions.splice(data.productions.indexOf(deleted), 1);
      data.producedSubproducts = data.producedSubproducts.filter((one) => !isSame(one, deleted));
    });
    return c.json({ ok: true });
  });
};

/**
 * Names that the body lacks are left out, so Object.assign keeps their old values. A null clears
 * the field: { caducidad_dias: null, tiempo_abatimiento: 90 } gives '' and '90'.
 */
const stated = (fields: Stated): Partial<Produccion> =>
  Object.fromEntries(
    STATED.filter((name) => name in fields).map((name) => [name, String(fields[name] ?? '')]),
  );
