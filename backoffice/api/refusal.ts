import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

/** Ends a request with the text that the person at the device will read. */
export function refuse(status: ContentfulStatusCode, text: string): never {
  throw new HTTPException(status, { message: text });
}

export const refuseMissing = (entity: string): never => refuse(404, `No existe el elemento ''${entity}''`);
