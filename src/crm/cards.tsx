import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { TextLink } from '@/ui/buttons/TextLink';
import { Dot } from '@/ui/cards/Dot';
import { FC } from './form/palette';

export const NOT_LOADING = 'This is a complete answer, not a loading state.';

/** The layouts and types that the CRM's cards are set in. */
export const common = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  tight: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  centred: { alignItems: 'center', justifyContent: 'center' },
  fill: { flex: 1, gap: 2 },
  title: { fontSize: 15.5, fontWeight: '700', color: FC.ink },
  strong: { fontSize: 14, fontWeight: '600', color: FC.ink },
  body: { fontSize: 13.5, lineHeight: 19, color: FC.inkSoft },
  small: { fontSize: 12, color: FC.inkSoft },
  quote: { fontSize: 13.5, lineHeight: 19, fontStyle: 'italic', color: FC.inkSoft },
  overdue: { fontWeight: '700', color: FC.red },
  card: {
    gap: 12,
    padding: 16,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: FC.border,
    backgroundColor: FC.card,
  },
});

export const Card = ({ children }: { children: ReactNode }) => <View style={common.card}>{children}</View>;

/** Says that there is nothing, or that it could not be loaded. */
export function MessageCard({
  title,
  message,
  onRetry,
}: {
  title: string;
  message?: string;
  onRetry?: () => void;
}) {
  return (
    <View style={[common.card, common.centred]}>
      <Text style={[common.title, styles.middle]}>{title}</Text>
      {message ? <Text style={[common.body, styles.middle]}>{message}</Text> : null}
      {onRetry && <TextLink title="Retry" onPress={onRetry} />}
    </View>
  );
}

/** One line of a chart's legend. */
export function LegendRow({ color, label, value }: { color: string; label: string; value: string }) {
  return (
    <View style={styles.legend}>
      <Dot color={color} />
      <FittedText style={[common.body, common.fill]}>{label}</FittedText>
      <Text style={common.strong}>{value}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { textAlign: 'center' },
  legend: { flexDirection: 'row', alignItems: 'center', gap: 6, paddingVertical: 2 },
});
