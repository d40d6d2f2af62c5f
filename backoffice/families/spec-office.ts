import { afterEach, beforeEach } from 'vitest';
import { startBackOffice, type BackOffice } from '../server.ts';

/** A back office of its own for each test of a file, and calls to it. */
export function useOffice() {
  let office: BackOffice;
  beforeEach(async () => {
    office = await startBackOffice({ port: 0 });
  });
  afterEach(() => office.close());

  /** `device` is the configuration token that a device sends along. */
  const below = (root: string) => async (method: string, path: string, body?: unknown, device?: string) => {
    const separator = path.includes('?') ? '&' : '?';
    const address = `${office.apiUrl}/api/${root}/${path}${separator}api_key=clave-api-demo`;
    const response = await fetch(address, {
      method,
      headers: { 'Content-Type': 'application/json', ...(device && { 'Device-Token': device }) },
      body: body ? JSON.stringify(body) : undefined,
    });
    // eslint-disable-next-line @typescript-eslint/no-unsafe-assignment -- tests read replies as they come
    return { status: response.status, reply: await response.json() };
  };
  const call = below('ElementoGestion');
  return {
    office: () => office,
    call,
    audit: below('plugins/tov_audit/Gestion'),
    production: (method: string, path: string, body?: unknown) => call(method, `Produccion/${path}`, body),
    /** Kilograms and pieces of a lot. */
    stock: (lote: string) => {
      const { kgs, unidades } = office.data.lots.find((lot) => lot.lote === lote) ?? {};
      return [kgs, unidades];
    },
  };
}
