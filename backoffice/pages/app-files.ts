import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { etag } from 'hono/etag';

// The build puts a hash of the content into the names of these files, so they never change.
const HASHED_NAME = /^\/(?:media\/)?[^/]*-[\w-]{8}\.\w+$/;

/** The built app: its files, and its first page for every address that a person opens. */
export function serveApp(folder: string): Hono {
  const app = new Hono();
  const files = { root: folder, precompressed: true };
  const firstPage = serveStatic({ ...files, path: 'index.html' });

  app.use(etag());
  app.use(async (c, next) => {
    await next();
    const forever = c.res.ok && HASHED_NAME.test(c.req.path);
    c.header('Cache-Control', forever ? 'public, max-age=31536000, immutable' : 'no-cache');
  });
  app.get('*', serveStatic(files));
  // Only a page: a missing script or a request that misses the API must fail, not get a page.
  app.get('*', (c, next) => (c.req.header('Accept')?.includes('text/html') ? firstPage(c, next) : next()));
  return app;
}
