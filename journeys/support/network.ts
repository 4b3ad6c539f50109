/**
 * A phone's way to the backend, which a journey can cut:
 *
 *   const gap = await cutNetwork(page);     // no reception: requests fail, live connections drop
 *   const gap = await cutNetwork(page, 'before its answer arrives', (request) => request === 'POST rpc/commit_writes');
 *   await gap.hit;                          // the first request was lost
 *   gap.restore();
 *
 * The app itself still loads, as an installed one does, so `restartApp` works in a gap. Pushes are not cut once the page
 * listens to them.
 *
 * With VORKA_HELD_ANSWERS=1 in the environment a quarter of the backend's answers come half a second late, at random. It shows
 * where a journey, or the app, counts on an answer that it has not waited for.
 */
import { setTimeout as pause } from 'node:timers/promises';
import type { Cut } from '@backend/testing/network';
import type { BrowserContext, Page, Request, Route, WebSocketRoute } from 'playwright-core';

interface Connection {
  isBackend(url: URL): boolean;
  sockets: Set<WebSocketRoute>;
  down: boolean;
}

const connections = new WeakMap<BrowserContext, Connection>();

/** For `openApp`: live connections can only be dropped where they were watched from the start. */
export async function connectPhone(phone: BrowserContext, backendUrl: string) {
  const isBackend = (url: URL) => backendUrl.endsWith(`//${url.host}`);
  const connection: Connection = { isBackend, sockets: new Set(), down: false };
  connections.set(phone, connection);
  if (process.env.VORKA_HELD_ANSWERS)
    await phone.route(isBackend, async (route) => {
      if (Math.random() < 0.25) await pause(500);
      // The phone may have been put away meanwhile.
      await route.continue().catch(() => {});
    });
  await phone.routeWebSocket(isBackend, async (socket) => {
    if (connection.down) return socket.close();
    connection.sockets.add(socket).add(socket.connectToServer());
  });
}

/** `PATCH invoices` or `POST rpc/update_coa_oc_balance`; for other services the path, as in `POST /functions/v1/…`. */
const nameOf = (request: Request) =>
  `${request.method()} ${new URL(request.url()).pathname.replace(/^\/rest\/v1\//, '')}`;

/** Loses the chosen requests, or their answers once the backend has acted on them. Without a choice nothing gets through. */
export async function cutNetwork(
  page: Page,
  when: Cut = 'before it is sent',
  isCut?: (request: string) => boolean,
) {
  const phone = page.context();
  const connection = connections.get(phone);
  if (!connection) throw new Error('This page was not opened with openApp.');

  const lost: string[] = [];
  let onLoss = () => {};
  const hit = new Promise<void>((resolve) => {
    onLoss = resolve;
  });
  const lose = async (route: Route) => {
    const request = nameOf(route.request());
    if (isCut && !isCut(request)) return route.fallback();
    // The phone may be put away while the backend is still at work.
    if (when === 'before its answer arrives') await route.fetch().catch(() => {});
    await route.abort('internetdisconnected');
    lost.push(request);
    onLoss();
  };
  // A handler that is taken away would let go of the requests that it holds, so it stays and lets them pass.
  let restored = false;
  await phone.route(connection.isBackend, (route) => (restored ? route.fallback() : lose(route)));
  if (!isCut) {
    connection.down = true;
    await Promise.all([...connection.sockets].map((socket) => socket.close()));
    connection.sockets.clear();
  }

  return {
    /** The requests lost so far. */
    lost,
    /** Settles when the first one is lost. */
    hit,
    restore() {
      restored = true;
      if (!isCut) connection.down = false;
    },
  };
}
