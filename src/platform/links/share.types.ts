/**
 * What `shareText` takes: the message, and perhaps a title for it.
 */
export interface SharedText {
  title?: string;
  message: string;
}
