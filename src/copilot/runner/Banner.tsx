import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Runner } from '../procedures/useSOPRunnerMobile';
import { look } from './runnerStyles';

const TONES = {
  pending: { icon: 'cloud-upload-outline', fill: '#fef3c7', color: '#92400e' },
  syncing: { icon: 'sync-outline', fill: '#dbeafe', color: '#1e40af' },
  attention: { icon: 'alert-circle-outline', fill: '#fee2e2', color: '#991b1b' },
  warning: { icon: 'warning-outline', fill: '#fee2e2', color: '#991b1b' },
  done: { icon: 'checkmark-circle', fill: '#d1fae5', color: '#065f46' },
} as const;

interface BannerProps {
  tone: keyof typeof TONES;
  text: string;
  action?: string;
  onPress?: () => unknown;
}

export function Banner({ tone, text, action, onPress }: BannerProps) {
  const { icon, fill, color } = TONES[tone];
  const Frame = onPress ? Pressable : View;
  return (
    <Frame
      accessibilityRole={onPress ? 'button' : 'alert'}
      style={[look.row, styles.banner, { backgroundColor: fill }]}
      {...(onPress && { onPress })}
    >
      <Ionicons name={icon} size={20} color={color} />
      <Text style={[look.text, look.fills, { color }]}>{text}</Text>
      {action && <Text style={[look.title, { color }]}>{action}</Text>}
    </Frame>
  );
}

export function SyncBanner({ syncState, pendingCount, rejected, syncNow, dismissRejected }: Runner) {
  if (syncState === 'synced') return null;
  if (syncState === 'attention') {
    const text = `Sync issue: ${rejected[0]?.error || 'server rejected an update'} — showing server state`;
    return <Banner tone="attention" text={text} action="Dismiss" onPress={dismissRejected} />;
  }
  const text = syncState === 'syncing' ? 'Syncing…' : `${pendingCount} step(s) saved on device — will sync`;
  return <Banner tone={syncState} text={text} action="Sync now" onPress={syncNow} />;
}

const styles = StyleSheet.create({ banner: { padding: 12, borderRadius: 12 } });
