/**
 * Folds a text into a repeatable whole number below 2 ** 32: "ab" gives 97 * 31 + 98 = 3105.
 */
export function hashOf(text: string): number {
  let hash = 0;
  for (let at = 0; at < text.length; at++) hash = (hash * 31 + text.charCodeAt(at)) % 2 ** 32;
  return hash;
}
