import { Linking } from 'react-native';

/**
 * Opens an address in a window of its own, and fails when the browser blocks that, as Safari does where a request lies between the press
 * and the window. The app itself must have written the address's scheme: a "javascript:" from a record would run in the app's own page.
 */
export async function openAddress(address: string): Promise<void> {
  // The call takes no window.
  if (address.startsWith('tel:')) return Linking.openURL(address);
  // With "noopener" the browser would never tell whether it opened one.
  const opened = window.open(address, '_blank');
  if (!opened) throw new Error('The browser has blocked the new window. Allow pop-ups, then try again.');
  opened.opener = null;
}
