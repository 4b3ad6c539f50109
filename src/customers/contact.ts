import { mailLink, phoneLink, whatsappLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';

export const call = (phone: string) => void openLink('Call', phoneLink(phone));

export const writeOnWhatsApp = (phone: string) => void openLink('WhatsApp', whatsappLink(phone));

export const writeMail = (email: string) => void openLink('Email', mailLink(email));
