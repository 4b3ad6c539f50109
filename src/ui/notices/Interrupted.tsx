import { StyleSheet } from 'react-native';
import { isNoNetwork } from '@/app/backend/failures';
import { TextLink } from '../buttons/TextLink';
import { theme } from '../theme';
import { Banner } from './Banner';

interface InterruptedProps {
  error: unknown;
  /** Whether the screen still shows rows that were read before the failure. */
  stale: boolean;
  /** Names the rows that may be out of date. */
  what?: string;
  /** No margin of its own. */
  flush?: boolean;
  onRetry: () => void;
}

/** A strip that reports a failed read on a screen that still shows its earlier data, with a button to try again. */
export function Interrupted({ error, stale, what = 'These rows', flush, onRetry }: InterruptedProps) {
  const cause = isNoNetwork(error) ? 'No connection' : 'Something went wrong';
  return (
    <Banner
      tone="warning"
      icon={isNoNetwork(error) ? 'cloud-offline-outline' : undefined}
      text={stale ? `${cause}. ${what} may be out of date.` : `${cause}.`}
      action={<TextLink title="Retry" color="#92400E" onPress={onRetry} />}
      style={!flush && styles.apart}
    />
  );
}

const styles = StyleSheet.create({ apart: { margin: theme.spacing.md } });
