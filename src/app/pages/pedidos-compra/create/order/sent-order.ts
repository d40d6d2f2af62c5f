/** What kind of change it is to send a new order. */
export const NEW_ORDER = 'new-order';
