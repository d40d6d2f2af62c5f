/*
 * Assembles the HTTP API of the demo back office over one shared set of data. Each request is
 * recorded, may then be met by a trouble, and otherwise goes on to the entity families. Hono runs
 * handlers in the order they are registered, so that order decides which calls need identification
 * and which fall through to the 404.
 */
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { HTTPException } from 'hono/http-exception';
import type { RestaurantGroup } from '../data/group.ts';
import { families, openFamilies } from '../families/index.ts';
import { type Api, identified } from './family.ts';
import { refuse } from './refusal.ts';
import type { Query } from './select.ts';
import type { Troubles } from './troubles.ts';

export interface ApiRequest {
  method: string;
  /** As it came, from `api/` on. */
  path: string;
  query: Query;
  /** Read from its JSON; a text that is no JSON as it came, and nothing for a file. */
  body: unknown;
  headers: Record<string, string>;
}

const REMEMBERED_REQUESTS = 10_000;

export function createApi(data: RestaurantGroup, requests: ApiRequest[], troubles: Troubles): Api {
  const api: Api = new Hono();
  api.use(cors({ allowHeaders: ['Accept', 'Content-Type', 'Device-Token'], maxAge: 600 }));

  api.use(async (c, next) => {
    const { pathname, searchParams } = new URL(c.req.url);
    const request: ApiRequest = {
      method: c.req.method,
      path: pathname.slice(pathname.indexOf('/api/') + 1),
      query: Object.fromEntries(searchParams),
      body: await readBody(c.req),
      headers: c.req.header(),
    };
    requests.push(request);
    // The oldest request goes first, in the caller's own array.
    if (requests.length > REMEMBERED_REQUESTS) requests.shift();
    c.set('query', request.query);
    c.set('body', request.body);
    c.header('Cache-Control', 'no-store');
    // A response from a trouble ends the request here; a mere delay yields nothing, and the
    // request goes on.
    return (await troubles.meet(request.path)) ?? next();
  });

  for (const family of openFamilies) family(api, data);
  // Families registered above this answer without a token or key; those below require one.
  api.use(identified(data));
  for (const family of families) family(api, data);

  api.all('*', (c) => {
    const call = `${c.req.method} ${c.req.path}`;
    console.error(`The demo back office has no answer to ${call}`);
    return refuse(404, `El servidor de demostración no conoce ${call}`);
  });
  api.onError((error, c) => {
    if (error instanceof HTTPException) return c.json({ error: error.message }, error.status);
    console.error(error);
    return c.json({ error: error.message }, 500);
  });
  return api;
}

async function readBody(request: { header(name: string): string | undefined; text(): Promise<string> }) {
  const type = request.header('Content-Type') ?? '';
  // Other bodies, such as forms, are not read here.
  if (!/json|text/.test(type)) return undefined;
  const text = await request.text();
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return text;
  }
}
