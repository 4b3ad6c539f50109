/*
 * Serves a folder of built files over HTTP on this machine alone, reading each file from disk when
 * it is asked for. The caller gets the server along with its address, and has to close it.
 */
import { existsSync, readFileSync, statSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';

const BUILT = join(__dirname, '..', '..', '.local', 'web');

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.css': 'text/css',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.ttf': 'font/ttf',
  '.ico': 'image/x-icon',
};

/** Serves the built app on a free port; every unknown path gives the app's page. */
export async function serveWebBuild(folder = BUILT): Promise<{ url: string; server: Server }> {
  if (!existsSync(join(folder, 'index.html')))
    throw new Error('The web build is missing. "npm test" makes it, or set VORKA_APP_URL to a running app.');
  const server = createServer((request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://app').pathname));
    const wanted = join(folder, path);
    // A folder counts as unknown too, so `/` gives index.html. So does a missing script or
    // picture, with status 200 and the type of a page.
    const file = existsSync(wanted) && statSync(wanted).isFile() ? wanted : join(folder, 'index.html');
    response.writeHead(200, { 'content-type': TYPES[extname(file)] ?? 'application/octet-stream' });
    response.end(readFileSync(file));
  });
  // Port 0 lets the system pick a free one, which `address()` knows only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return { url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, server };
}
