/** Those who want to hear of a change. `subscribe` answers the way out, as `useSyncExternalStore` and effects expect. */
export function listenerSet<News extends unknown[] = []>() {
  const listeners = new Set<(...news: News) => void>();
  return {
    subscribe(listener: (...news: News) => void): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    tell(...news: News) {
      for (const listener of listeners) listener(...news);
    },
  };
}
