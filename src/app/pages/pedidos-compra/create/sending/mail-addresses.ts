/** One address or several with ";" between them. None is right, too: the order goes to the provider's own. */
export const areMailAddresses = (text: string): boolean =>
  text
    .split(';')
    .map((address) => address.trim())
    .every((address) => !address || isMailAddress(address));

/** Finds what was mistyped; whether somebody reads it there only a letter can tell. */
function isMailAddress(address: string): boolean {
  const [name, host = '', ...more] = address.split('@');
  const parts = host.split('.');
  return !!name && !more.length && parts.length > 1 && parts.every(Boolean) && !/[\s,:<>()"]/.test(address);
}
