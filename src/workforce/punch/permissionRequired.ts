import { openSettings } from '@/platform/permissions/openSettings';
import { confirm } from '@/ui/asking/alerts';

/** For what was refused for good: the system won't ask again. */
export async function permissionRequired(facility: 'camera' | 'location') {
  const message = `A punch needs your ${facility}. Please allow it in the settings.`;
  if (await confirm('Permission Required', message, 'Open Settings')) await openSettings();
}
