/** One address or several with ";" between them. None is right, too: the order goes to the provider's own. */
export const areMailAddresses = (text: string): boolean => mailAddresses(text).every(isMailAddress);

export const mailAddresses = (text: string): string[] =>
  text
    .split(';')
    .map((address) => address.trim())
    .filter(Boolean);

/** Finds what was mistyped; whether somebody reads it there only a letter can tell. */
function isMailAddress(address: string): boolean {
  const [name, host = '', ...more] = address.split('@');
  const parts = host.split('.');
  return !!name && !more.length && parts.length > 1 && parts.every(Boolean) && !/[\s,:<>()"]/.test(address);
}
