/**
 * Goes with the way to a page that is open only to the one who has just given its code. It leaves no trace in the
 * address, in the history or on the device: who comes by any of these comes without it.
 */
export const CODE_GIVEN = { info: 'code given' } as const;
