/**
 * Tells which screen asks a question, so that the question is closed together with it. The navigation provides the answer; without a
 * navigation there is none.
 */
let inFront: () => string | undefined = () => undefined;

export const askingScreen = () => inFront();

export function setAskingScreen(read: typeof inFront) {
  inFront = read;
}

/** Whether the screen of this key has been closed. */
export type IsGone = (screen: string | undefined) => boolean;
