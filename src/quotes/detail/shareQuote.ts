import { Linking, Platform } from 'react-native';
import { whatsappLink } from '@/platform/links/contactLinks';
import { shareText } from '@/platform/links/share';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { quoteMessage } from './quoteMessage';

/** True once the message stands in a chat with that number. */
async function openWhatsApp(phone: string, message: string): Promise<boolean> {
  // A browser claims that it can open every address.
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
  if (digits && (await openWhatsApp(digits, message))) return;
  await shareText({ title: `Quote ${quote.quote_number}`, message }).catch((error) =>
    console.error('Share error:', error),
  );
}
