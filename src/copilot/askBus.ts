const subscribers = new Set<(question: string) => void>();

/** Opens the assistant with this question typed in; the user sends it. */
export function requestCopilotAsk(question: string) {
  for (const subscriber of subscribers) subscriber(question);
}

export function subscribeCopilotAsk(handler: (question: string) => void): () => void {
  subscribers.add(handler);
  return () => void subscribers.delete(handler);
}
