import { isLive, totalsOf } from '../../../../domain/production';
import { numberOrZero } from '../../../../domain/rounding';
import { ProduccionSubproductoDetalle } from '../../../../models/produccion';

/** The tickets, the last of each box with what is in it. They come box by box; annulled ones are in none. */
export function markLastOfEachBox(tickets: ProduccionSubproductoDetalle[]): ProduccionSubproductoDetalle[] {
  const live = tickets.filter(isLive);
  return tickets.map((ticket) => {
    const next = live[live.indexOf(ticket) + 1];
    const isLastOfBox = isLive(ticket) && next?.num_caja !== ticket.num_caja;
    if (!isLastOfBox) return { ...ticket, isLastOfBox };
    const { peso, unidades } = totalsOf(live.filter(({ num_caja }) => num_caja === ticket.num_caja));
    return { ...ticket, isLastOfBox, totalPeso: peso, totalUnidades: unidades };
  });
}

/** The label of a box is printed from its last ticket. */
export const isBoxLabelled = ({ isLastOfBox, es_tara, num_caja }: ProduccionSubproductoDetalle): boolean =>
  !!isLastOfBox && es_tara !== 'S' && numberOrZero(num_caja) > 0;
