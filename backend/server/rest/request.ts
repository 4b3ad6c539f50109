import { RestError } from './errors';

export interface RestRequest {
  method: string;
  /** The table's name, or "rpc/" and the procedure's. */
  path: string;
  query: URLSearchParams;
  headers: Headers;
  body: string;
}

export type Json = Record<string, unknown>;

/** The client's wishes, such as `return=representation` and `count=exact`. */
export function preferences({ headers }: RestRequest): Partial<Record<string, string>> {
  const pairs = (headers.get('prefer') ?? '').split(',').map((pair) => pair.trim().split('='));
  return Object.fromEntries(pairs);
}

/** The client wants an object for its exactly one row, not a list. */
export function wantsOneRow({ headers }: RestRequest): boolean {
  return (headers.get('accept') ?? '').includes('vnd.pgrst.object');
}

export function parseBody({ body }: RestRequest): Json | Json[] {
  try {
    const value: unknown = JSON.parse(body);
    if (typeof value === 'object' && value) return value as Json | Json[];
  } catch {
    // Answered below.
  }
  throw new RestError(400, 'PGRST102', 'Empty or invalid json');
}

/** The query's parts that filter, order and cut. */
export function readingPart({ query }: RestRequest, taken: string[]): [string, string][] {
  return [...query].filter(([key]) => !taken.includes(key));
}
