import { Linking } from 'react-native';
import { showAlert } from '@/ui/alerts';

/** Opens an outside address, or says under the link's name that it could not be opened. */
export async function openLink(label: string, address: string) {
  try {
    if (await Linking.canOpenURL(address)) await Linking.openURL(address);
    else showAlert(label, `This device cannot open ${address}`);
  } catch (error) {
    console.error(`Failed to open ${label}:`, error);
    showAlert(label, `Could not open ${address}`);
  }
}

/** A mail address as a link. What stands in a record can add no recipients or text of its own. */
export function mailLink(address: string, subject?: string) {
  const recipient = encodeURIComponent(address.trim()).replace('%40', '@');
  return `mailto:${recipient}${subject ? `?subject=${encodeURIComponent(subject)}` : ''}`;
}

export const phoneLink = (phone: string) => `tel:${phone}`;

/** A chat in the WhatsApp app, with the message ready to send. No country code is added. */
export const whatsappLink = (phone: string, message?: string) =>
  `whatsapp://send?phone=${phone.replace(/\D/g, '')}${message ? `&text=${encodeURIComponent(message)}` : ''}`;

/** Whether an app on this phone took the link; nothing is said when none does. */
export const tryLink = (address: string): Promise<boolean> =>
  Linking.openURL(address).then(
    () => true,
    () => false,
  );
