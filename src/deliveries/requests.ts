import { messageOf } from '@/app/backend/failures';
import { readAll } from '@/app/backend/readAll';
import { withTimeout } from '@/app/backend/requests';
import { RequestFailed } from '@/app/waiting/refusal';

/** Nobody at a customer's door waits longer than this. */
export const TIME_LIMIT = 15_000;

interface Answer {
  data: unknown;
  error: { code?: string } | null;
  status: number;
}

/** The data of an answer that came in time. A failure carries the backend's message and code, and the HTTP status. */
export async function ask<Data>(
  label: string,
  request: PromiseLike<Answer>,
  fallback?: string,
): Promise<Data> {
  const { data, error, status } = await withTimeout(request, TIME_LIMIT, label);
  if (!error) return data as Data;
  throw Object.assign(new RequestFailed(messageOf(error, fallback), status, error), { code: error.code });
}

/** Every row of a query, in time. */
export const askAll = <Row extends { id: string }>(label: string, query: Parameters<typeof readAll>[0]) =>
  withTimeout(readAll<Row>(query), TIME_LIMIT, label);

/** So many ids fit into the address of a request. */
const GROUP = 100;

export const inGroups = (ids: string[]): string[][] =>
  Array.from({ length: Math.ceil(ids.length / GROUP) }, (_, group) =>
    ids.slice(group * GROUP, (group + 1) * GROUP),
  );
