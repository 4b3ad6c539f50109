import { onAnswer } from './client';
import { failedTo } from './failures';

/** Settles like the request, or fails at the limit. The request itself runs on; its late answer is ignored. */
export function withTimeout<T>(request: PromiseLike<T>, ms = 15_000, label = 'request'): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(
      () => reject(new Error(`${label} timed out after ${ms}ms — check network connection`)),
      ms,
    );
    request.then(
      (value) => {
        clearTimeout(timer);
        resolve(value);
      },
      (error) => {
        clearTimeout(timer);
        reject(error);
      },
    );
  });
}

/** Runs a request and breaks it off at the limit, so that it can do nothing later. */
export async function abortAfter<T>(
  ms: number,
  request: (signal: AbortSignal) => PromiseLike<T>,
): Promise<T> {
  const ending = new AbortController();
  const timer = setTimeout(() => ending.abort(), ms);
  try {
    return await request(ending.signal);
  } finally {
    clearTimeout(timer);
  }
}

/** Fails at the limit as `withTimeout` does, and then breaks off whatever the request has not finished. */
export async function stopAtTimeout<T>(
  request: (signal: AbortSignal) => PromiseLike<T>,
  ms: number,
  label: string,
): Promise<T> {
  const ending = new AbortController();
  try {
    return await withTimeout(request(ending.signal), ms, label);
  } finally {
    ending.abort();
  }
}

/**
 * Fails, and breaks the request off, once the backend has answered nothing at all for so long. What takes several requests may take longer
 * on a slow network, as long as answers keep coming.
 */
export async function whileAnswered<T>(ms: number, run: (signal: AbortSignal) => PromiseLike<T>): Promise<T> {
  const ending = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let wait = () => {};
  const silence = new Promise<never>((_, reject) => {
    wait = () => {
      clearTimeout(timer);
      timer = setTimeout(
        () => reject(new Error(`request timed out after ${ms}ms — check network connection`)),
        ms,
      );
    };
  });
  const leave = onAnswer(() => wait());
  wait();
  try {
    return await Promise.race([run(ending.signal), silence]);
  } finally {
    leave();
    clearTimeout(timer);
    ending.abort();
  }
}

/** What to do when a function that checks the employee's sign-in has answered with this HTTP status. */
export function doorFailureAction(status: number): 'retry' | 'sign-out' {
  return status === 0 || status === 429 || status >= 500 ? 'retry' : 'sign-out';
}

/** Runs requests, and fails with "Failed to <do something>: <reason>". With `logAs` the failure is logged too. */
export async function trying<Result>(
  doSomething: string,
  run: () => PromiseLike<Result>,
  logAs?: string,
): Promise<Result> {
  try {
    return await run();
  } catch (error) {
    if (logAs) console.error(logAs, error);
    throw failedTo(doSomething, error);
  }
}

/**
 * Reads a record again that was just written, with all its names. When it can't be read soon, what the write has answered has to do: the
 * press has landed, and must not fail any more.
 */
export const readBack = async <Row>(read: PromiseLike<Row | null>, written: Row): Promise<Row> =>
  (await withTimeout(read, 5_000).catch(() => null)) ?? written;

/** A query as the client builds it, not sent yet. */
export interface Query {
  throwOnError(): PromiseLike<{ data: unknown }>;
}

/**
 * What a query answers; its failure is thrown. With a label it fails after 15 seconds too, and the label tells which query did. With
 * `what`, any other failure reads "Failed to fetch <what>: <reason>".
 */
export function dataOf<Data>(query: Query, label?: string, what?: string): Promise<Data> {
  const read = async () => (await query.throwOnError()).data as Data;
  const answer = what ? trying(`fetch ${what}`, read) : read();
  return label ? withTimeout(answer, 15_000, label) : answer;
}
