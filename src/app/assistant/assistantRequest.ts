/*
 * Carries the calls to the assistant service. `askAssistant` builds a query string and
 * `tellAssistant` a JSON body; both end in `ask`, which takes the ID token from the session, sends
 * the request and returns the body or throws a `CopilotHttpError`. A failure without an answer is
 * passed on as it is, which lets `isOfflineError` tell it from a refusal.
 */
import { isNoNetwork } from '../backend/failures';
import { requestJson } from '../backend/jsonRequest';
import { withTimeout } from '../backend/requests';
import { setting } from '../settings';
import { cognitoGetSession } from '../signin/identity';

const LIMIT = 15_000;

/** A refusal of the assistant service. */
export class CopilotHttpError extends Error {
  override readonly name = 'CopilotHttpError';

  constructor(
    readonly status: number,
    readonly code: string,
    readonly gateReason?: string,
  ) {
    super(`copilot ${status} ${code}${gateReason ? ` (${gateReason})` : ''}`);
  }
}

/** No answer at all, as opposed to a refusal: worth trying again later. */
export const isOfflineError = isNoNetwork;

interface Refusal {
  error?: unknown;
  gate?: { reason?: string };
}

async function ask<Reply>(path: string, request: RequestInit = {}): Promise<Reply> {
  const label = `copilot ${path}`;
  // Getting the session has a time limit of its own, apart from the one of the request below.
  const session = await withTimeout(cognitoGetSession(), LIMIT, label);
  const token = session?.getIdToken().getJwtToken();
  if (!token) throw new CopilotHttpError(401, 'not_signed_in');
  const headers = { Authorization: `Bearer ${token}`, ...request.headers };
  const { ok, status, body } = await requestJson<Reply & Refusal>(
    `${setting('assistantUrl')}${path}`,
    { ...request, headers },
    LIMIT,
    label,
  );
  if (ok) return body as Reply;
  // Without an `error` in the body the status serves as the code, so a 500 with an HTML page has
  // the code "500".
  throw new CopilotHttpError(status, String(body.error || status), body.gate?.reason);
}

type Query = Record<string, string | number | undefined>;

/** Asks the assistant service as the signed-in employee. Query values that are missing are left out. */
export function askAssistant<Reply>(path: string, query: Query = {}): Promise<Reply> {
  // Only undefined is dropped, so `{ offset: 0, limit: 12 }` becomes `?offset=0&limit=12`. Names
  // are not encoded and must be plain words.
  const terms = Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`);
  return ask(terms.length ? `${path}?${terms.join('&')}` : path);
}

export const tellAssistant = <Reply>(path: string, body: object): Promise<Reply> =>
  ask(path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
