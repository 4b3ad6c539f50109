/** The content of a QR code that the web application shows on a computer, for a phone to photograph a document for it. */
export interface CaptureSessionLink {
  session?: string;
  company?: string;
}

/**
 * Reads the link from a scanned text. Null when the text is something else, such as a product's code. When the link can't be decoded, the
 * answer has no session.
 */
export function readCaptureLink(text: string): CaptureSessionLink | null {
  if (!text.startsWith('vorka://capture')) return null;
  const parameter = (name: string) => {
    const value = new RegExp(`[?&]${name}=([^&]+)`).exec(text)?.[1];
    return value && decodeURIComponent(value);
  };
  try {
    return { session: parameter('session'), company: parameter('company') };
  } catch {
    return {};
  }
}
