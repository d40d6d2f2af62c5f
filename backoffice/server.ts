import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { createApi, type ApiRequest } from './api.ts';
import { serveApp } from './app-files.ts';
import { createRestaurantGroup, type RestaurantGroup } from './data/group.ts';
import { setParameter } from './data/devices.ts';
import { demoPage } from './pages/demo.ts';
import { shortcutPage } from './pages/shortcut.ts';
import { createTroubles, type Troubles } from './troubles.ts';

export interface BackOffice extends Pick<Troubles, 'answer' | 'holdBack'> {
  /** Where the app is; the API's address is what a device is given. */
  url: string;
  apiUrl: string;
  /** The restaurant group as it stands: a test reads it and changes it. */
  data: RestaurantGroup;
  /** The API requests received, oldest first. */
  requests: ApiRequest[];
  /** Changes a device's parameters as its owner would do in the back office; the app reads them when it starts. */
  configureDevice(token: string, values: Record<string, unknown>): void;
  /** Logs everybody out: the next request with a user's token is refused. */
  expireTokens(): void;
  /** Refuses connections, and cuts those that are open, until it is started again on the same port. */
  stop(): Promise<void>;
  start(): Promise<void>;
  close(): Promise<void>;
}

export interface BackOfficeOptions {
  /** 0 takes any free port. */
  port: number;
  /** Folder of the built app; without it there is only the API. */
  appFolder?: string;
}

export async function startBackOffice({ port, appFolder }: BackOfficeOptions): Promise<BackOffice> {
  const data = createRestaurantGroup();
  const requests: ApiRequest[] = [];
  const troubles = createTroubles();

  const site = new Hono();
  site.use('/Marbelo/*', compress());
  site.route('/Marbelo/api', createApi(data, requests, troubles));
  site.get('/Marbelo/atajos/:page{.+\\.html}', (c) =>
    c.html(shortcutPage, 200, { 'Referrer-Policy': 'no-referrer' }),
  );
  site.all('/Marbelo/*', (c) => c.notFound());
  site.get('/demo', (c) => c.html(demoPage));
  if (appFolder) site.route('/', serveApp(appFolder));

  const server = createAdaptorServer({ fetch: site.fetch, overrideGlobalObjects: false });
  const start = async () => {
    if (server.listening) return;
    server.listen(port);
    await once(server, 'listening');
    port = (server.address() as AddressInfo).port;
  };
  const stop = async () => {
    if (!server.listening) return;
    const closed = once(server, 'close');
    server.close();
    if ('closeAllConnections' in server) server.closeAllConnections();
    await closed;
  };
  await start();

  const url = `http://localhost:${port}`;
  return {
    url,
    apiUrl: `${url}/Marbelo`,
    data,
    requests,
    answer: troubles.answer,
    holdBack: troubles.holdBack,
    configureDevice(token, values) {
      const device = data.devices.find(({ record }) => record.token_config === token);
      if (!device) throw new Error(`No device has the configuration token ${token}`);
      for (const [clave, value] of Object.entries(values)) setParameter(device.parameters, clave, value);
    },
    expireTokens: () => data.sessions.clear(),
    start,
    stop,
    close: stop,
  };
}
