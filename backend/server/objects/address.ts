import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

export const OBJECTS_PREFIX = '/objects';

/** Signed addresses hold for as long as this process runs, at most until their time is up. */
const secret = randomBytes(32);

const signatureOf = (method: string, key: string, expires: string) =>
  createHmac('sha256', secret).update(`${method}\n${key}\n${expires}`).digest('hex');

export const addressOf = (url: string, key: string) =>
  `${url}${OBJECTS_PREFIX}/${key.split('/').map(encodeURIComponent).join('/')}`;

/** An address that lets its holder read or write this one object for a while. */
export function signedAddress(url: string, method: 'GET' | 'PUT', key: string, minutes: number): string {
  return `${addressOf(url, key)}?${signedQuery(method, key, minutes)}`;
}

export function signedQuery(method: 'GET' | 'PUT', key: string, minutes: number): string {
  const expires = String(Date.now() + minutes * 60_000);
  return `expires=${expires}&signature=${signatureOf(method, key, expires)}`;
}

export function isSigned(method: string, key: string, params: URLSearchParams): boolean {
  const expires = params.get('expires') ?? '';
  const given = Buffer.from(params.get('signature') ?? '');
  const expected = Buffer.from(signatureOf(method, key, expires));
  return Number(expires) > Date.now() && given.length === expected.length && timingSafeEqual(given, expected);
}
