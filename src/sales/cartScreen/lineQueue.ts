/**
 * Sends the changes of each line one after another. What changes while a request of the line is under way waits and goes out
 * as one, so that quick taps neither overtake one another nor pile up on a slow network.
 */
export function createLineQueue<Changes extends object>(
  send: (lineId: string, changes: Changes, isLatest: () => boolean) => Promise<void>,
) {
  const waiting = new Map<string, Changes | null>();
  let drained = Promise.resolve();

  async function drain(lineId: string) {
    for (let changes = waiting.get(lineId); changes; changes = waiting.get(lineId)) {
      waiting.set(lineId, null);
      await send(lineId, changes, () => waiting.get(lineId) === null);
    }
    waiting.delete(lineId);
  }

  return {
    change(lineId: string, changes: Changes) {
      const idle = !waiting.has(lineId);
      waiting.set(lineId, { ...waiting.get(lineId), ...changes });
      if (idle) drained = Promise.all([drained, drain(lineId)]).then(() => {});
    },
    isIdle: () => waiting.size === 0,
    /** Ends once everything that was changed until now, and meanwhile, has been answered. */
    async settled() {
      while (waiting.size) await drained;
    },
  };
}
