/** Which screen puts a question, so that the question can end with it. The navigation says; without one there is none. */
let inFront: () => string | undefined = () => undefined;

export const askingScreen = () => inFront();

export function setAskingScreen(read: typeof inFront) {
  inFront = read;
}

/** Whether the screen of this key has been closed. */
export type IsGone = (screen: string | undefined) => boolean;
