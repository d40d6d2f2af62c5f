import { Overlays } from './overlays';
import { ON_ITS_WAY, Settled } from './send-once';

/**
 * Settles an earlier try of something that does harm when it is done twice. Sent at that time, in milliseconds, it may
 * still be on its way: then people say whether to send it again. `readsOn`: the page beneath takes the codes
 * that are read meanwhile.
 */
export async function settleEarlier<Reply>(
  overlays: Overlays,
  at: number,
  settle: () => Promise<Settled<Reply>>,
  readsOn = false,
): Promise<Settled<Reply>> {
  const settled = await settle();
  if (settled !== 'nothing' || Date.now() - at >= ON_ITS_WAY) return settled;
  const isWanted = await overlays.confirm({ message: 'A:SEND_ORDER_AGAIN', no: 'NO', readsOn });
  return isWanted ? settle() : 'stop'; // it may have come meanwhile
}
