import { openSettings } from '@/platform/permissions/openSettings';
import { confirm } from '@/ui/asking/alerts';

/** Sends the user to the phone's settings, after a permission was refused so that the system won't ask again. */
export async function permissionRequired(facility: 'camera' | 'location') {
  const message = `A punch needs your ${facility}. Please allow it in the settings.`;
  if (await confirm('Permission Required', message, 'Open Settings')) await openSettings();
}
