export interface StoredFile {
  type: string;
  content: Uint8Array<ArrayBuffer>;
}

/** Nothing that was uploaded may act as a page of this address. */
export const answerFile = ({ type, content }: StoredFile) =>
  new Response(content, {
    headers: {
      'content-type': type,
      'x-content-type-options': 'nosniff',
      'content-security-policy': 'sandbox',
    },
  });
