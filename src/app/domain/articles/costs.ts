import type { Numeric } from '../../models/numeric';
import { SETTING, Settings } from '../../models/settings';
import { numberOrZero } from '../rounding';
import type { ParamRow } from '../server/app-params';

/** The parameters to ask the back office for. */
export const COST_PARAM_KEYS = [
  'mostrar_coste',
  'aut_minima_mostrar_costes',
  'entrada_albaranes_pedido_0',
  'tov_zantivo_iva_importe_total_pedidos_compra',
] as const;

/** Whether a user of this level may see costs, and how purchase orders take quantities and VAT. */
export function costSettings(rows: readonly ParamRow[], authorisation: Numeric): Settings {
  /** Empty without a row, null for a row without a value. */
  const param = (key: (typeof COST_PARAM_KEYS)[number]) => {
    const row = rows.find(({ clave }) => clave === key);
    return row ? (row.valor ?? null) : '';
  };
  const showCosts = param('mostrar_coste');
  const minimum = param('aut_minima_mostrar_costes');
  const entry = param('entrada_albaranes_pedido_0');
  const allowed = showCosts !== 'N' && numberOrZero(authorisation) >= (minimum === 'N' ? 0 : Number(minimum));
  return {
    [SETTING.MOSTRAR_COSTES]: showCosts === null || minimum === null || allowed,
    [SETTING.ENTRADA_MANUAL_CANT_ALB_PED]: entry === null || entry === 'S' || entry === 'L',
    [SETTING.IMPORTES_PEDIDOS_IVA]: param('tov_zantivo_iva_importe_total_pedidos_compra') ?? '0',
  };
}
