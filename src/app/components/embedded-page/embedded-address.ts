import { User } from '../../models/usuario';

/**
 * The address of a back-office page with what it has to know. A page without a whole address of its own
 * continues the server's, with nothing in between. Who is logged in is for the server itself, not for other hosts.
 */
export function embeddedAddress(
  page: string,
  server: string,
  query: Record<string, string | null | undefined>,
  { nombre, password }: Pick<User, 'nombre' | 'password'>,
): string {
  const base = isWhole(server) ? server : `http://${server}`;
  const address = isWhole(page) ? page : base + page;
  const login = { nombre_usuario: nombre, password_usuario: password };
  const isOwn = haveSameOrigin(address, base);
  const pairs = Object.entries({ ...query, in_tov_zantivo: 'true', ...(isOwn && login) }).map(
    ([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`,
  );
  return `${address}${address.includes('?') ? '&' : '?'}${pairs.join('&')}`;
}

/** As the browser reads them, whatever they look like: "https://cocina@otro" leads to "otro". */
export const haveSameOrigin = (...addresses: string[]) =>
  addresses.every((address) => URL.canParse(address)) &&
  new Set(addresses.map((address) => new URL(address).origin)).size === 1;

const isWhole = (address: string) => /^https?:\/\//i.test(address);

/** What a page sent, as people read it: a text as it came, an object line by line. */
export function messageText(data: unknown): string {
  if (typeof data !== 'object' || data === null) return String(data);
  return Object.entries(data)
    .map(([name, value]) => (value && typeof value === 'object' ? messageText(value) : `${name}: ${value}`))
    .join('\n');
}
