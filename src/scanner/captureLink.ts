/** A code on a computer's screen that asks this phone to photograph a document. */
export interface CaptureSessionLink {
  session?: string;
  company?: string;
}

/** Null for any other text, which names a product. A link that can't be decoded has no session. */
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
