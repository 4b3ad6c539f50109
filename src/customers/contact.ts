import { mailLink, openLink } from '@/platform/openLink';

export const call = (phone: string) => void openLink('Call', `tel:${phone}`);

export const writeOnWhatsApp = (phone: string) =>
  void openLink('WhatsApp', `whatsapp://send?phone=${phone.replace(/\D/g, '')}`);

export const writeMail = (email: string) => void openLink('Email', mailLink(email));
