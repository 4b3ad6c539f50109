/*
 * Turns a tone name into an icon and colour for the shared banner, and picks the banner that fits
 * the state of the offline steps.
 */
import { Banner } from '@/ui/notices/Banner';
import type { Runner } from '../procedures/useSOPRunnerMobile';

const TONES = {
  pending: { icon: 'cloud-upload-outline', tone: 'warning' },
  syncing: { icon: 'sync-outline', tone: 'info' },
  attention: { icon: 'alert-circle-outline', tone: 'danger' },
  warning: { icon: 'warning-outline', tone: 'danger' },
  done: { icon: 'checkmark-circle', tone: 'success' },
} as const;

interface BannerProps {
  tone: keyof typeof TONES;
  text: string;
  action?: string;
  onPress?: () => unknown;
}

/**
 * `tone` is taken out of the rest, since spreading it last would overwrite the tone from the
 * table.
 */
export const RunBanner = ({ tone, ...banner }: BannerProps) => <Banner alert {...TONES[tone]} {...banner} />;

export function SyncBanner({ syncState, pendingCount, rejected, syncNow, dismissRejected }: Runner) {
  if (syncState === 'synced') return null;
  if (syncState === 'attention') {
    // Only the first refusal is shown, but Dismiss clears all of this user's refused steps.
    const text = `Sync issue: ${rejected[0]?.error || 'server rejected an update'} — showing server state`;
    return <RunBanner tone="attention" text={text} action="Dismiss" onPress={dismissRejected} />;
  }
  const text = syncState === 'syncing' ? 'Syncing…' : `${pendingCount} step(s) saved on device — will sync`;
  // Only `syncing` and `pending` get this far, and both are keys of `TONES`.
  return <RunBanner tone={syncState} text={text} action="Sync now" onPress={syncNow} />;
}
