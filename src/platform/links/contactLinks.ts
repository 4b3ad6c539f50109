/** A mail address as a link. What stands in a record can add no recipients or text of its own. */
export function mailLink(address: string, subject?: string) {
  const recipient = encodeURIComponent(address.trim()).replace('%40', '@');
  return `mailto:${recipient}${subject ? `?subject=${encodeURIComponent(subject)}` : ''}`;
}

export const phoneLink = (phone: string) => `tel:${phone}`;

/** The number as WhatsApp takes it: digits alone. No country code is added; one after 00 loses these zeros. */
export const whatsappNumber = (phone: string) => phone.replace(/\D/g, '').replace(/^00/, '');

/** A chat in the WhatsApp app, with the message ready to send. */
export const whatsappLink = (phone: string, message?: string) =>
  `whatsapp://send?phone=${whatsappNumber(phone)}${message ? `&text=${encodeURIComponent(message)}` : ''}`;
