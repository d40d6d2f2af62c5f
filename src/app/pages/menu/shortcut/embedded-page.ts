/**
 * The address of a back-office page with what it has to know. A page without a whole address of its own
 * continues the server's, with nothing in between.
 */
export function embeddedAddress(page: string, server: string, query: Record<string, string>): string {
  const address = isWhole(page) ? page : `${isWhole(server) ? '' : 'http://'}${server}${page}`;
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${address}${address.includes('?') ? '&' : '?'}${pairs.join('&')}`;
}

const isWhole = (address: string) => /^https?:\/\//i.test(address);

/** What a page sent, as people read it: a text as it came, an object line by line. */
export function messageText(data: unknown): string {
  if (typeof data !== 'object' || data === null) return String(data);
  return Object.entries(data)
    .map(([name, value]) => (value && typeof value === 'object' ? messageText(value) : `${name}: ${value}`))
    .join('\n');
}
