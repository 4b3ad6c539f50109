/**
 * Waits before the next try at something that others are busy with too: a random while, so that they don't meet again, and
 * longer with every try.
 */
export const pauseBeforeTry = (tries: number) =>
  new Promise<void>((resolve) => setTimeout(resolve, Math.random() * Math.min(500, 20 * 2 ** tries)));
