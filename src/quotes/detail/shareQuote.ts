import { Linking, Platform } from 'react-native';
import { whatsappLink } from '@/platform/links/contactLinks';
import { shareText } from '@/platform/links/share';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { quoteMessage, quoteTitle } from './quoteMessage';

/** Opens a chat with the message in it. False when the phone has no WhatsApp. */
async function openWhatsApp(phone: string, message: string): Promise<boolean> {
  // A browser says that it can open the link even without WhatsApp.
  if (Platform.OS === 'web') return false;
  const link = whatsappLink(phone, message);
  try {
    if (!(await Linking.canOpenURL(link))) return false;
    await Linking.openURL(link);
    return true;
  } catch {
    return false;
  }
}

/** Sends the quotation to the customer's WhatsApp, or hands it to the share sheet. */
export async function shareQuote(quote: QuoteRecord) {
  const message = quoteMessage(quote);
  const digits = quote.customer?.phone?.replace(/\D/g, '');
  // WhatsApp finds nobody by a number like 050 123 4567, which lacks the country code.
  if (digits && !/^0(?!0)/.test(digits) && (await openWhatsApp(digits, message))) return;
  await shareText({ title: quoteTitle(quote), message }).catch((error) =>
    console.error('Share error:', error),
  );
}
