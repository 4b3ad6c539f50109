/** Typed search text as it may stand in a backend filter: the characters that the filter language uses become spaces. */
export const cleanSearchText = (text: string) =>
  text
    .trim()
    .replace(/[,()%]/g, ' ')
    .trim();
