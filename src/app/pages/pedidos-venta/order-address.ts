import { ParamMap } from '@angular/router';

import { OrderKey } from './pedido-venta';

/** Which order is picked, as the address of its page names it. */
export interface OrderAddress extends OrderKey {
  /** It was opened from the tasks of the day: its goods may be for several people, one after the other. */
  isTask: boolean;
}

/** A task may be of another company than the one in force. */
export const orderAddress = (params: ParamMap, empresa = ''): OrderAddress => ({
  empresa: params.get('empresa') || empresa,
  anyped: Number(params.get('anyped')),
  numped: Number(params.get('numped')),
  isTask: params.get('origin') === 'tasks-today',
});
