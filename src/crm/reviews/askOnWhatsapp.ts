import { sameAccount } from '@/app/backend/accountNumber';
import { readCustomer } from '@/customers/service/customers';
import { whatsappLink } from '@/platform/links/contactLinks';
import { tryLink } from '@/platform/links/openLink';
import { showAlert } from '@/ui/asking/alerts';
import { digitsOf, isUsableNumber } from '../phoneNumbers';

const RECORDED = 'Request recorded';

/** Opens WhatsApp with the question, for a request that is stored already. Never fails: it says what stood in the way. */
export async function askOnWhatsapp(
  companyId: string,
  customerId: string,
  companyName?: string | null,
): Promise<void> {
  const same = sameAccount();
  const customer = await readCustomer(customerId, companyId).catch(() => 'unread' as const);
  if (!same()) return;
  if (customer === 'unread')
    return showAlert(RECORDED, "The customer's phone number could not be read, so no message was opened.", [
      { text: 'OK' },
      { text: 'Try again', onPress: () => void askOnWhatsapp(companyId, customerId, companyName) },
    ]);
  const digits = digitsOf(customer?.whatsapp_number || customer?.phone);
  if (!isUsableNumber(digits))
    return showAlert(RECORDED, 'This customer has no usable phone number, so no message was opened.');
  const text = `Hi! Thanks for choosing ${companyName || 'us'}. Could you share a quick review of your experience? It really helps us.`;
  await openChat(whatsappLink(digits, text));
}

async function openChat(link: string): Promise<void> {
  if (await tryLink(link)) return;
  showAlert(RECORDED, 'WhatsApp could not be opened, but the request is saved.', [
    { text: 'OK' },
    // Safari blocks a window that opens after a request, but not one that follows a press.
    { text: 'Try again', onPress: () => void openChat(link) },
  ]);
}
