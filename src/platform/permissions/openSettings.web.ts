import { showAlert } from '@/ui/asking/alerts';
import type * as Native from './openSettings';

/** A page cannot open the browser's settings, so it tells the way. */
export const openSettings: typeof Native.openSettings = async () => {
  showAlert(
    'Blocked by the browser',
    'Allow it in the site settings, beside the address bar, and try again.',
  );
};
