import { Question } from '../../models/question';
import { Overlays } from '../screen/overlays';
import { ON_ITS_WAY, Settled } from './send-once';

/**
 * Settles an earlier try of something that does harm when it is done twice. Sent at that time, in milliseconds, it may
 * still be on its way: then people say whether to send it again. `asked`: what the question says besides, or in place of
 * an order's words.
 */
export async function settleEarlier<Reply>(
  overlays: Overlays,
  at: number,
  settle: () => Promise<Settled<Reply>>,
  asked: Partial<Question> = {},
): Promise<Settled<Reply>> {
  const settled = await settle();
  if (settled !== 'nothing' || Date.now() - at >= ON_ITS_WAY) return settled;
  const isWanted = await overlays.confirm({ message: 'A:SEND_ORDER_AGAIN', no: 'NO', ...asked });
  return isWanted ? settle() : 'stop'; // it may have come meanwhile
}
