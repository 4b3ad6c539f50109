/**
 * Sends the changes of each cart line one after another. While a request for a line is under way, further changes of it are collected and
 * sent together. So quick taps neither overtake one another nor pile up on a slow network. Changes that could not be saved are kept, and
 * sent with the line's next change or by `settled`.
 */
export function createLineQueue<Changes extends object>(
  /** Answers whether the backend has taken the changes. */
  send: (lineId: string, changes: Changes, isLatest: () => boolean) => Promise<boolean>,
  onFailure: () => void,
) {
  const unsent = new Map<string, Changes>();
  const sending = new Map<string, Promise<boolean>>();

  async function drain(lineId: string): Promise<boolean> {
    let saved = true;
    for (let changes = unsent.get(lineId); changes && saved; changes = unsent.get(lineId)) {
      unsent.delete(lineId);
      saved = await send(lineId, changes, () => !unsent.has(lineId));
      if (!saved) unsent.set(lineId, { ...changes, ...unsent.get(lineId) });
    }
    sending.delete(lineId);
    return saved;
  }

  function start(lineId: string): Promise<boolean> {
    const running = sending.get(lineId) ?? drain(lineId);
    sending.set(lineId, running);
    return running;
  }

  return {
    change(lineId: string, changes: Changes) {
      unsent.set(lineId, { ...unsent.get(lineId), ...changes } as Changes);
      if (sending.has(lineId)) return;
      void start(lineId).then((saved) => {
        if (!saved) onFailure();
      });
    },

    /** Sends the unsaved changes again and waits for everything under way. Answers whether all is saved. */
    async settled(): Promise<boolean> {
      for (const lineId of [...unsent.keys()]) void start(lineId);
      while (sending.size) await Promise.all(sending.values());
      return unsent.size === 0;
    },

    hasUnsent: () => unsent.size > 0,
    /** Drops the changes that the backend refuses. */
    forget: () => unsent.clear(),
  };
}
