/**
 * For so many milliseconds after the browser went back or forward, a failed read may be the browser's doing. A busy browser
 * takes less to settle.
 */
const SETTLED_MS = 3000;
const PAUSES_MS = [300, 900];
let movedAt = Number.NEGATIVE_INFINITY;
addEventListener(
  'popstate',
  () => {
    movedAt = performance.now();
  },
  true,
);

/**
 * Browsers abort all requests when they go back and forward in quick succession. It looks like a lost network, so requests that
 * only read are sent again.
 */
export const steadyFetch: typeof fetch = async (input, init) => {
  const isRead = ['GET', 'HEAD'].includes(init?.method ?? 'GET');
  for (const pause of PAUSES_MS) {
    try {
      return await fetch(input, init);
    } catch (error) {
      if (!isRead || init?.signal?.aborted || performance.now() - movedAt > SETTLED_MS) throw error;
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
  return fetch(input, init);
};
