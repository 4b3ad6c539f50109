import { whatsappNumber } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { showAlert } from '@/ui/asking/alerts';
import type { InvoiceListItem } from './invoiceRows';
import { reminderOf } from './receivable';

/** Opens a WhatsApp chat with this number, with the message typed in but not sent. */
export function openChat(phone: string, message?: string) {
  const text = message ? `?text=${encodeURIComponent(message)}` : '';
  return openLink('WhatsApp', `https://wa.me/${whatsappNumber(phone)}${text}`);
}

export function remindCustomer(invoice: InvoiceListItem) {
  if (invoice.customer_phone) void openChat(invoice.customer_phone, reminderOf(invoice));
  else showAlert('No Phone', 'Customer phone number not available');
}
