import type { IncomingMessage, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream } from 'node:stream/web';

/**
 * Turns Node's request into the standard `Request` that the services take, with its whole body and the address that the client
 * used.
 */
export async function readRequest(message: IncomingMessage): Promise<Request> {
  const { method = 'GET' } = message;
  const chunks: Buffer[] = [];
  for await (const chunk of message) chunks.push(chunk);
  const headers = new Headers();
  for (const [name, value] of Object.entries(message.headers)) headers.set(name, String(value));
  const body = method === 'GET' || method === 'HEAD' ? undefined : new Uint8Array(Buffer.concat(chunks));
  return new Request(`http://${message.headers.host}${message.url}`, { method, headers, body });
}

/** Sends the answer as it comes, so that a service can answer piece by piece. */
export async function sendResponse(response: Response, to: ServerResponse) {
  to.writeHead(response.status, [...response.headers].flat());
  if (!response.body) return void to.end();
  try {
    await pipeline(Readable.fromWeb(response.body as ReadableStream), to);
  } catch (error) {
    // The client has closed the connection, which is no error.
    if ((error as NodeJS.ErrnoException).code !== 'ERR_STREAM_PREMATURE_CLOSE') throw error;
  }
}

/** Sets the CORS headers, so that web pages from any origin can read the answers, as the hosted services do. */
export function allowBrowsers(message: IncomingMessage, to: ServerResponse) {
  to.setHeader('access-control-allow-origin', '*');
  to.setHeader('access-control-expose-headers', 'content-range');
  if (message.method !== 'OPTIONS') return;
  to.setHeader('access-control-allow-methods', 'GET, HEAD, POST, PUT, PATCH, DELETE');
  to.setHeader('access-control-allow-headers', message.headers['access-control-request-headers'] ?? '*');
  to.setHeader('access-control-max-age', '86400');
}
