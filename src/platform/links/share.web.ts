/*
 * Shares a text through the browser's own sheet, or copies the message where the browser has none.
 */
import { showAlert } from '@/ui/asking/alerts';
import type { SharedText } from './share.types';

export async function shareText({ title, message }: SharedText) {
  if (!navigator.share) {
    await navigator.clipboard.writeText(message);
    showAlert('Copied', 'The text is on the clipboard.');
    return;
  }
  try {
    await navigator.share({ title, text: message });
  } catch (error) {
    // Closing the sheet rejects with `AbortError`, which is no failure.
    if (!(error instanceof DOMException && error.name === 'AbortError')) throw error;
  }
}
