import { phoneLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { showAlert } from '@/ui/asking/alerts';

export function callCustomer(phone?: string | null, without = 'Customer phone number not available') {
  if (phone) void openLink('Call', phoneLink(phone));
  else showAlert('No Phone', without);
}

/** Hands a link to the maps app, or tells why there is none. */
export function openMaps(link: string | null, ...without: [title: string, message: string]) {
  if (link) void openLink('Maps', link);
  else showAlert(...without);
}
