import { Linking, Platform } from 'react-native';
import { whatsappLink } from '@/platform/links/contactLinks';
import { shareText } from '@/platform/links/share';
import type { QuoteRecord } from '@/quotes/quoteRecords';
import { quoteMessage, quoteTitle } from './quoteMessage';

/**
 * Whether the text holds one number with its country code. Without that, WhatsApp finds nobody by 050 123 4567, and takes 98555 12345 for
 * somebody in another country.
 */
const isWhole = (phone: string) =>
  /^[^\d+]*((\+|00)[1-9]\d{7,14}|[1-9]\d{10,14})\D*$/.test(phone.replace(/[\s().-]/g, ''));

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
  const phone = quote.customer?.phone;
  if (phone && isWhole(phone) && (await openWhatsApp(phone, message))) return;
  await shareText({ title: quoteTitle(quote), message }).catch((error) =>
    console.error('Share error:', error),
  );
}
