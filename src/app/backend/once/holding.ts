/**
 * Who has a piece of work in hand. On a phone there is one app; a browser has one for each tab, and its locks tell them of each
 * other: a lock ends with the tab that took it.
 */
const inHand = new Set<string>();

export const isInHand = (name: string) => inHand.has(name);

/** Answers how to let go, or null while somebody else has it in hand. */
export async function takeInHand(name: string): Promise<(() => void) | null> {
  if (inHand.has(name)) return null;
  inHand.add(name);
  const letGoHere = () => void inHand.delete(name);
  // Missing on a phone, and on a page without encryption.
  const locks = globalThis.navigator?.locks;
  if (!locks) return letGoHere;
  return new Promise((resolve) => {
    void locks.request(name, { ifAvailable: true }, (lock) => {
      if (!lock) {
        letGoHere();
        return resolve(null);
      }
      return new Promise<void>((release) => {
        resolve(() => {
          letGoHere();
          release();
        });
      });
    });
  });
}
