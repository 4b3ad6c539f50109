import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { refuseWithoutKey } from './app/publishableKey';
import { buckets } from './buckets/buckets';
import { readWaitingDocuments } from './documents/documentReader';
import { employeeFunctions, functions } from './functions/registry';
import { allowBrowsers, readRequest, sendResponse } from './http';
import { withPicturesAsStored, withPicturesAt } from './pictures/productPictures';
import type { OpenDatabase } from './postgres/database';
import { Realtime } from './realtime/realtime';
import { Rest } from './rest/rest';
import type { Service } from './service';
import { services } from './services';

export interface Gateway {
  url: string;
  close(): Promise<void>;
}

interface GatewayOptions {
  db: OpenDatabase;
  /** 0 for any free one. */
  port: number;
  /** The address to listen on; this machine alone when left out. */
  host?: string;
  /** Services for this gateway only. */
  extra?: Service[];
  log(line: string): void;
  show?(message: string): void;
}

/** One port for everything that the app calls. */
export async function startGateway(options: GatewayOptions): Promise<Gateway> {
  const { db, port, host = '127.0.0.1', extra = [], log, show = () => {} } = options;
  const mounted = [tables(db), buckets(db.client), serverlessFunctions, ...services, ...extra];
  const server = createServer(async (message, response) => {
    try {
      allowBrowsers(message, response);
      if (message.method === 'OPTIONS') return void response.writeHead(204).end();
      const request = await readRequest(message);
      const { pathname, origin } = new URL(request.url);
      const service = mounted.find(({ prefix }) => pathname === prefix || pathname.startsWith(`${prefix}/`));
      const answer = (await service?.handle(request, { db, url: origin, log, show })) ?? notFound(pathname);
      await sendResponse(answer, response);
    } catch (error) {
      // The client has gone away.
      if (response.destroyed) return;
      log(`${message.method} ${message.url} failed: ${error instanceof Error ? error.stack : error}`);
      if (response.headersSent) response.destroy();
      else await sendResponse(Response.json({ message: 'Internal error' }, { status: 500 }), response);
    }
  });
  // Keeps idle connections open for long. A client that sends just when one is closed would lose the request.
  server.keepAliveTimeout = 10 * 60_000;
  const realtime = new Realtime(db, log);
  realtime.serve(server);
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, host, resolve);
  });
  const stopReading = await readWaitingDocuments(db, log);
  return {
    url: `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${(server.address() as AddressInfo).port}`,
    async close() {
      stopReading();
      realtime.close();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}

const notFound = (path: string) => Response.json({ message: `Nothing answers at ${path}` }, { status: 404 });

function tables(db: OpenDatabase): Service {
  const rest = new Rest(db.client);
  const prefix = '/rest/v1';
  return {
    prefix,
    async handle(request, { url }) {
      const refusal = refuseWithoutKey(request);
      if (refusal) return refusal;
      const { pathname, searchParams } = new URL(request.url);
      const { status, headers, body } = await rest.handle({
        method: request.method,
        path: decodeURIComponent(pathname.slice(prefix.length + 1)),
        query: searchParams,
        headers: request.headers,
        body: withPicturesAsStored(url, await request.text()),
      });
      return new Response(status === 204 ? null : body && withPicturesAt(url, body), { status, headers });
    },
  };
}

const serverlessFunctions: Service = {
  prefix: '/functions/v1',
  async handle(request, tools) {
    const name = new URL(request.url).pathname.split('/')[3] ?? '';
    const forEmployees = Object.hasOwn(employeeFunctions, name) ? employeeFunctions[name] : undefined;
    if (forEmployees) return forEmployees(request, tools);
    const refusal = refuseWithoutKey(request);
    if (refusal) return refusal;
    const answer = Object.hasOwn(functions, name) ? functions[name] : undefined;
    return answer?.(request, tools) ?? notFound(name);
  },
};
