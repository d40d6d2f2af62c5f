import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { createApi, type ApiRequest } from './api/api.ts';
import { createTroubles, type Troubles } from './api/troubles.ts';
import { setParameter } from './data/devices.ts';
import { createRestaurantGroup, type RestaurantGroup } from './data/group.ts';
import { createExtraLabels, type LabelJob } from './equipment/label-jobs.ts';
import type { LabelPrinter } from './equipment/label-printer.ts';
import type { ServerScale } from './equipment/server-scale.ts';
import { serveApp } from './pages/app-files.ts';
import { demoPage } from './pages/demo.ts';
import { framePages } from './pages/frame-pages.ts';
import { pictures } from './pages/pictures.ts';
import { printerPages } from './pages/printer.ts';

export interface BackOffice extends Pick<Troubles, 'answer' | 'holdBack'> {
  /** Where the app is; the API's address is what a device is given. */
  url: string;
  apiUrl: string;
  /** The restaurant group as it stands: a test reads it and changes it. */
  data: RestaurantGroup;
  /** The API requests received, oldest first. */
  requests: ApiRequest[];
  /** A scale that the server reads, to put things on it and to break it. */
  scale(codigo: string): ServerScale;
  /** The printer that it was started with. */
  printer: LabelPrinter;
  /** The next POST or PUT that succeeds answers these label jobs too, just as they are. */
  printOnNextReply(labels: Partial<LabelJob>[]): void;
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
  /** Gets the labels that replies ask for; it is closed with the back office. */
  printer?: LabelPrinter;
}

export async function startBackOffice({ port, appFolder, printer }: BackOfficeOptions): Promise<BackOffice> {
  const data = createRestaurantGroup();
  const requests: ApiRequest[] = [];
  const troubles = createTroubles();
  const extraLabels = createExtraLabels();
  if (printer) for (const record of data.printers) record.ip = printer.host;

  const site = new Hono();
  site.use('/Marbelo/*', compress());
  site.use('/Marbelo/api/*', extraLabels.addLabels);
  site.route('/Marbelo/api', createApi(data, requests, troubles));
  for (const [path, page] of Object.entries(framePages)) {
    site.get(`/Marbelo${path}`, (c) => c.html(page, 200, { 'Referrer-Policy': 'no-referrer' }));
  }
  site.route('/Marbelo', pictures(data));
  if (printer) site.route('/Marbelo/printer', printerPages(printer));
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
    scale: (codigo) => data.serverScales.get(codigo) ?? missing(`The server reads no scale ${codigo}`),
    get printer() {
      return (
        printer ?? missing('Start the back office with a printer: { printer: await startLabelPrinter() }')
      );
    },
    printOnNextReply: extraLabels.printOnNextReply,
    configureDevice(token, values) {
      const device =
        data.devices.find(({ record }) => record.token_config === token) ??
        missing(`No device has the configuration token ${token}`);
      for (const [clave, value] of Object.entries(values)) setParameter(device.parameters, clave, value);
    },
    expireTokens: () => data.sessions.clear(),
    start,
    stop,
    async close() {
      await Promise.all([stop(), printer?.close()]);
    },
  };
}

function missing(message: string): never {
  throw new Error(message);
}
