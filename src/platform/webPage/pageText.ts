/** A value as a literal in a page's script. With "<" escaped, no text can end the script. */
export const scriptLiteral = (value: unknown): string =>
  JSON.stringify(value).replace(
    /[<\u2028\u2029]/g,
    (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

/** The members of a page's JSON message; none when the text is something else. */
export function readMessage(text: string): Record<string, unknown> {
  try {
    const message = JSON.parse(text);
    return message && typeof message === 'object' ? message : {};
  } catch {
    return {};
  }
}
