/*
 * Gathers the legal addresses and mailboxes from the app's settings and offers functions that open
 * them.
 */
import { mailLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { setting } from '../settings';

/** The maker's legal pages and mailboxes. */
export const LEGAL_URLS = {
  privacyPolicy: setting('privacyUrl'),
  termsOfService: setting('termsUrl'),
  dataDeletion: setting('dataDeletionUrl'),
};
/**
 * Read once, when the module loads, like the addresses above; `openHelp` turns it into a mail link
 * with a fixed subject.
 */
const SUPPORT_EMAIL = setting('supportEmail');
export const PRIVACY_EMAIL = setting('privacyEmail');

export const openPrivacyPolicy = () => openLink('Privacy Policy', LEGAL_URLS.privacyPolicy);
export const openTerms = () => openLink('Terms of Service', LEGAL_URLS.termsOfService);
export const openHelp = () => openLink('Help & Support', mailLink(SUPPORT_EMAIL, 'VORKA mobile support'));
