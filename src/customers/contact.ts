import { mailLink, phoneLink, whatsappLink } from '@/platform/contactLinks';
import { openLink } from '@/platform/openLink';

export const call = (phone: string) => void openLink('Call', phoneLink(phone));

export const writeOnWhatsApp = (phone: string) => void openLink('WhatsApp', whatsappLink(phone));

export const writeMail = (email: string) => void openLink('Email', mailLink(email));
