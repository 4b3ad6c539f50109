import { stopAtTimeout } from './requests';

interface JsonReply<Body> {
  ok: boolean;
  status: number;
  /** Empty when the answer is no JSON. */
  body: Partial<Body>;
}

/** Sends a request and reads its whole answer within the limit. */
export function requestJson<Body>(
  url: string,
  request: RequestInit,
  limit: number,
  label: string,
): Promise<JsonReply<Body>> {
  const read = async (response: Response) => ({
    ok: response.ok,
    status: response.status,
    body: (await response.json().catch(() => null)) ?? {},
  });
  return stopAtTimeout((signal) => fetch(url, { ...request, signal }).then(read), limit, label);
}
