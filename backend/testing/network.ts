import { setTimeout as pause } from 'node:timers/promises';

/** A request to a table or procedure, as in `PATCH invoices` or `POST rpc/update_coa_oc_balance`. */
type SentRequest = string;

const requestOf = (input: RequestInfo | URL, init?: RequestInit): SentRequest =>
  `${init?.method} ${new URL(String(input)).pathname.split('/rest/v1/')[1]}`;

export type Cut = 'before it is sent' | 'before its answer arrives';

/**
 * The network fails at every request of the app's client that is chosen: the request gets lost, or its answer does. Returns the
 * requests made, as a list that grows, and `restore`.
 */
export function cutNetwork(when: Cut, isCut: (request: SentRequest) => boolean) {
  const { fetch } = globalThis;
  const requests: SentRequest[] = [];
  globalThis.fetch = async (input, init) => {
    const [, request] = new URL(String(input)).pathname.split('/rest/v1/');
    if (!request) return fetch(input, init);
    const sent = `${init?.method} ${request}`;
    requests.push(sent);
    const fails = isCut(sent);
    if (fails && when === 'before it is sent') throw new TypeError('Network request failed');
    const answer = await fetch(input, init);
    if (fails) throw new TypeError('Network request failed');
    return answer;
  };
  return {
    requests,
    restore: () => {
      globalThis.fetch = fetch;
    },
  };
}

/** The client waits for seconds before it reads again; a test doesn't. Its longer time limits stay. */
export function hurryRetries() {
  const { setTimeout: wait } = globalThis;
  globalThis.setTimeout = ((run: () => void, ms = 0) =>
    wait(run, ms < 5_000 ? ms / 10 : ms)) as typeof setTimeout;
}

function atFirst(request: SentRequest, pass: (send: () => Promise<Response>) => Promise<Response>) {
  const { fetch } = globalThis;
  globalThis.fetch = (input, init) => {
    const send = () => fetch(input, init);
    if (requestOf(input, init) !== request) return send();
    globalThis.fetch = fetch;
    return pass(send);
  };
}

/** Something else happens before the first chosen request reaches the backend. */
export const beforeFirst = (request: SentRequest, meanwhile: () => Promise<unknown>) =>
  atFirst(request, async (send) => {
    await meanwhile();
    return send();
  });

/** Something else happens after the backend has answered the first chosen request, and before its sender goes on. */
export const afterFirst = (request: SentRequest, meanwhile: () => Promise<unknown>) =>
  atFirst(request, async (send) => {
    const answer = await send();
    await meanwhile();
    return answer;
  });

/** The first chosen request gets lost, or its answer does, and something else happens before its sender hears of that. */
export function interfere(
  when: Cut,
  isCut: (request: SentRequest) => boolean,
  meanwhile: () => Promise<unknown>,
) {
  let isOver = false;
  let isDue = false;
  const network = cutNetwork(when, (request) => {
    if (isOver || !isCut(request)) return false;
    isOver = isDue = true;
    return true;
  });
  const { fetch } = globalThis;
  globalThis.fetch = (input, init) =>
    fetch(input, init).catch(async (error) => {
      if (isDue) {
        isDue = false;
        await meanwhile();
      }
      throw error;
    });
  return network;
}

/** The chosen request arrives, but its answer doesn't, and from then on nothing gets through. */
export function loseFrom(request: SentRequest) {
  const { fetch } = globalThis;
  const lost = () => new TypeError('Network request failed');
  let isDown = false;
  globalThis.fetch = async (input, init) => {
    const [, path] = new URL(String(input)).pathname.split('/rest/v1/');
    if (!path) return fetch(input, init);
    if (isDown) throw lost();
    const answer = await fetch(input, init);
    if (requestOf(input, init) !== request) return answer;
    isDown = true;
    throw lost();
  };
  return () => {
    globalThis.fetch = fetch;
  };
}

/**
 * What is pressed lands, and nobody hears of it. `heard` says how many answers of commits arrive first, such as one that settles an earlier
 * press.
 */
export async function pressUnheard(press: () => Promise<unknown>, heard = 0) {
  let left = heard;
  const isLost = (request: SentRequest) => request === 'POST rpc/commit_writes' && left-- <= 0;
  const network = cutNetwork('before its answer arrives', isLost);
  await expect(press().finally(network.restore)).rejects.toThrow('No answer');
}

/** What is pressed lands and is answered, and nothing gets through after that. If this is told as a failure, it is pressed again. */
export async function pressBeforeGap(press: () => Promise<unknown>) {
  let isDown = false;
  const network = cutNetwork('before it is sent', (request) => {
    const isLost = isDown;
    isDown ||= request === 'POST rpc/commit_writes';
    return isLost;
  });
  const isTold = await press().then(
    () => true,
    () => false,
  );
  network.restore();
  if (!isTold) await press();
}

/** The app is ended while it waits: the chosen request arrives, and whoever has sent it never goes on. Answers when it has arrived. */
export function endAppAt(request: SentRequest): Promise<void> {
  const { fetch } = globalThis;
  return new Promise((arrived) => {
    globalThis.fetch = async (input, init) => {
      const answer = await fetch(input, init);
      if (requestOf(input, init) !== request) return answer;
      globalThis.fetch = fetch;
      arrived();
      return new Promise(() => {});
    };
  });
}

/** The backend refuses the chosen requests with this code. Answers how it takes them again. */
export function refuse(code: string, isRefused: (request: SentRequest) => boolean) {
  const { fetch } = globalThis;
  globalThis.fetch = async (input, init) =>
    isRefused(requestOf(input, init))
      ? Response.json({ code, message: 'Not now' }, { status: 503 })
      : fetch(input, init);
  return () => {
    globalThis.fetch = fetch;
  };
}

/** The chosen request is still on its way when its sender gives up. `arrive` answers how it was taken in the end. */
export function holdBack(request: SentRequest) {
  const { fetch } = globalThis;
  let send: (() => Promise<Response>) | undefined;
  globalThis.fetch = async (input, init) => {
    if (requestOf(input, init) !== request) return fetch(input, init);
    send = () => fetch(input, init);
    throw new TypeError('Network request failed');
  };
  return {
    restore: () => {
      globalThis.fetch = fetch;
    },
    arrive: async () => (await send?.())?.status,
  };
}

/** How many rounds of requests something takes: one that waits for an answer before it is sent is in the next round. */
export async function countRounds(run: () => Promise<unknown>): Promise<number> {
  const { fetch } = globalThis;
  let answered = 0;
  globalThis.fetch = async (input, init) => {
    const round = answered + 1;
    const answer = await fetch(input, init);
    // So long that the whole round is sent before its first answer arrives.
    await pause(100);
    answered = Math.max(answered, round);
    return answer;
  };
  await run().finally(() => {
    globalThis.fetch = fetch;
  });
  return answered;
}
