import { Linking } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { openAddress } from './openAddress';

/** Opens an outside address, or says under the link's name that it could not be opened. */
export async function openLink(label: string, address: string) {
  try {
    if (await Linking.canOpenURL(address)) await openAddress(address);
    else showAlert(label, `This device cannot open ${address}`);
  } catch (error) {
    console.error(`Failed to open ${label}:`, error);
    showAlert(label, `Could not open ${address}`);
  }
}

/** Whether an app on this phone took the link; nothing is said when none does. */
export const tryLink = (address: string): Promise<boolean> =>
  openAddress(address).then(
    () => true,
    () => false,
  );
