export interface SentRequest {
  method: string;
  /** The table or procedure, as in `invoices` or `rpc/update_coa_oc_balance`. */
  to: string;
}

type Cut = 'before it is sent' | 'before its answer arrives';

/**
 * Lets every request of the app's client through, but for the first that `chosen` answers true for: there the network fails,
 * with the request lost or with its answer lost. Returns the requests made, as a list that grows, and `restore`.
 */
export function cutNetwork(chosen: (request: SentRequest) => boolean, when: Cut) {
  const { fetch } = globalThis;
  const requests: SentRequest[] = [];
  let cut = false;
  globalThis.fetch = async (input, init) => {
    const { pathname } = new URL(String(input));
    const request = { method: init?.method ?? 'GET', to: pathname.replace('/rest/v1/', '') };
    if (!pathname.startsWith('/rest/')) return fetch(input, init);
    requests.push(request);
    const fails = !cut && chosen(request);
    cut ||= fails;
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
