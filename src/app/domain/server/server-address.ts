export interface CheckedAddress {
  address: string;
  valid: boolean;
}

/** The address as a base to append a path to: with a scheme and a final "/". */
export function withScheme(address: string): string {
  const base = address.endsWith('/') ? address : `${address}/`;
  return /https?:/i.test(base) ? base : `http://${base}`;
}

/**
 * Checks the address typed for a new device. What follows the first path segment is dropped, so that an
 * address copied from a browser serves.
 */
export function checkServerURL(typed: string): CheckedAddress {
  const address = typed.replace(/\/+$/, '');
  const url = parsed(address);
  if (!url) return { address, valid: false };
  if (isWeb(url)) {
    url.pathname = url.pathname.split('/').slice(0, 2).join('/');
    url.search = '';
    url.hash = '';
  }
  return { address: url.href, valid: isWeb(url) && url.pathname !== '/' };
}

/** Checks an address of the wizard: the server's or that of central orders. Either may be left empty. */
export function checkWizardURL(typed: string | null | undefined): CheckedAddress {
  if (!typed) return { address: typed ?? '', valid: true };
  const url = parsed(typed.split('/').slice(0, 4).join('/'));
  return url
    ? { address: url.href, valid: isWeb(url) && url.pathname !== '/' }
    : { address: typed, valid: false };
}

/** Two ways to write one address. */
export const isSameServer = (one: string, other: string): boolean =>
  checkWizardURL(one).address === checkWizardURL(other).address;

const isWeb = (url: URL) => url.protocol === 'http:' || url.protocol === 'https:';

const parsed = (address: string) => (URL.canParse(address) ? new URL(address) : undefined);

/**
 * The corrections to try, in turn, on an address at which no server answers. Each gives the corrected
 * address, or nothing when there is nothing to correct.
 */
const CORRECTIONS: readonly ((address: string) => string | undefined)[] = [
  (address) => (/\/user\.html./.test(address) ? address.replace(/\/user\.html.*/, '') : undefined),
  (address) => (/^https?:/i.test(address) ? undefined : `http://${address}`),
  (address) => (/^https:/i.test(address) ? undefined : address.replace(/^http:/i, 'https:')),
  (address) => (/\/Marbelo\/?$/.test(address) ? undefined : `${new URL(address).origin}/Marbelo`),
  (address) => address.replace(/^https:/i, 'http:'),
  (address) => address.replace(/^(http:\/\/[^/:]+)\//, '$1:81/'),
];

/** Applies the first correction from this step on that changes something; gives the step to go on with. */
export function changeUrl(address: string, step: number): { address: string; step: number } {
  for (const [index, correct] of [...CORRECTIONS.entries()].slice(step - 1)) {
    const corrected = correct(address);
    if (corrected !== undefined) return { address: corrected, step: index + 2 };
  }
  return { address, step: CORRECTIONS.length + 1 };
}

/** Server address and configuration token of the QR code that the back office shows for a device. */
export function readQrText(text: string): { address: string; token: string } | undefined {
  const address = /^(.+?)\/mants\/app_device\/splash\.html/s.exec(text)?.[1];
  const token = /token_config=(.+)/s.exec(text)?.[1];
  return address && token ? { address, token } : undefined;
}

const SECRETS = [
  'token',
  'api_key',
  'auth_token',
  'token_config',
  'app_device_token_bloqueo',
  'token_dispositivo_bloqueo',
  'dispositivo_cambio',
  'password',
  'password_usuario',
];

// A value may hold blanks or quotes, so only "&", the line's end or the status of a failed request end it.
const SECRET_VALUE = new RegExp(`((?:^|[?&])(?:${SECRETS.join('|')})=).*?(?=&|: \\d{1,3}\\b|$)`, 'gim');

/** In a record that can't be read: a reply that begins with a warning, or was cut off. Records lie in it as texts too. */
const SECRET_FIELD = new RegExp(`("(?:${SECRETS.join('|')})\\\\*"\\s*:\\s*\\\\*")[^"\\\\]*`, 'g');

/** A text without the secrets in the addresses and records that it holds: their names stay, their values go. */
export const shownAddress = (text: string): string =>
  text.replace(SECRET_VALUE, '$1').replace(SECRET_FIELD, '$1');

/** A copy for the log of a request's parameters or body, its secrets emptied at any depth. */
export function withoutSecrets(data: unknown): unknown {
  if (typeof data === 'string') return textWithoutSecrets(data);
  if (Array.isArray(data)) return data.map(withoutSecrets);
  if (typeof data !== 'object' || data === null) return data;
  return Object.fromEntries(
    Object.entries(data).map(([name, value]) => [name, SECRETS.includes(name) ? '' : withoutSecrets(value)]),
  );
}

function textWithoutSecrets(text: string): string {
  if (!SECRETS.some((name) => text.includes(name))) return text;
  try {
    return JSON.stringify(withoutSecrets(JSON.parse(text)));
  } catch {
    return shownAddress(text);
  }
}
