/** Longer than a browser takes to go back and forward. */
const SETTLED_MS = 300;
let movedAt = Number.NEGATIVE_INFINITY;
addEventListener(
  'popstate',
  () => {
    movedAt = performance.now();
  },
  true,
);

/**
 * A browser that is sent forward while it still goes back breaks off every request, as if the network were lost. What was only
 * being read is read once more.
 */
export const steadyFetch: typeof fetch = async (input, init) => {
  try {
    return await fetch(input, init);
  } catch (error) {
    const isRead = ['GET', 'HEAD'].includes(init?.method ?? 'GET');
    if (!isRead || init?.signal?.aborted || performance.now() - movedAt > SETTLED_MS) throw error;
    await new Promise((resolve) => setTimeout(resolve, SETTLED_MS));
    return fetch(input, init);
  }
};
