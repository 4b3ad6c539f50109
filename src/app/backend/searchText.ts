/** No name is longer, and a filter that repeats the text for every column must still fit into an address. */
const LONGEST = 100;

/**
 * Typed search text as it may stand in a backend filter: the characters that the filter language uses become spaces, as do
 * control characters, and an endless text is cut.
 */
export const cleanSearchText = (text: string) =>
  Array.from(text.replace(/[,()%\p{Cc}]/gu, ' ').trim())
    .slice(0, LONGEST)
    .join('')
    .trim();
