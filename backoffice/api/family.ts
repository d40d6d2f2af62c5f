import type { Hono, MiddlewareHandler } from 'hono';
import type { RestaurantGroup } from '../data/group.ts';
import { refuse } from './refusal.ts';
import type { Query } from './select.ts';

interface Env {
  Variables: { query: Query; body: unknown };
}
export type Api = Hono<Env>;
export type Middleware = MiddlewareHandler<Env>;
/** Answers the calls of one entity family from the data. */
export type Family = (api: Api, data: RestaurantGroup) => void;

/** Lets in a logged-in user's token or, without one, a device's key. */
export const identified =
  (data: RestaurantGroup): Middleware =>
  async (c, next) => {
    const { token, api_key: key } = c.get('query');
    if (token) {
      if (!data.sessions.has(token)) refuse(401, 'La sesión del usuario ha caducado');
    } else if (!data.devices.some(({ record }) => record.api_key === key)) {
      refuse(401, key ? 'La clave de la API no es válida' : 'Falta la clave de la API');
    }
    await next();
  };
