import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { TextLink } from '@/ui/buttons/TextLink';
import type { IconName } from '@/ui/iconName';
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
  due: { maxWidth: 108, textAlign: 'right' },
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

export interface PillLook {
  label: string;
  color: string;
  background: string;
}

export function Pill({ label, color, background, icon }: PillLook & { icon?: ReactNode }) {
  return (
    <View style={[common.tight, styles.pill, { backgroundColor: background }]}>
      {icon}
      <Text numberOfLines={1} style={[styles.pillLabel, { color }]}>
        {label}
      </Text>
    </View>
  );
}

interface IconBubbleProps {
  icon?: IconName;
  /** Stands in place of the icon. */
  text?: string;
  color: string;
  bg: string;
  size?: number;
}

export function IconBubble({ icon, text, color, bg, size = 40 }: IconBubbleProps) {
  return (
    <View
      style={[common.centred, { width: size, height: size, borderRadius: size / 2, backgroundColor: bg }]}
    >
      {text ? (
        <Text style={{ fontSize: size * 0.44, fontWeight: '800', color }}>{text}</Text>
      ) : (
        <Ionicons name={icon} size={size * 0.48} color={color} />
      )}
    </View>
  );
}

export function Bar({
  pct,
  color = FC.green,
  track = '#E9EDEA',
  height = 8,
}: {
  pct: number;
  color?: string;
  track?: string;
  height?: number;
}) {
  return (
    <View style={{ borderRadius: height / 2, overflow: 'hidden', backgroundColor: track }}>
      <View
        style={{
          width: `${Math.max(0, Math.min(100, pct))}%`,
          height,
          borderRadius: height / 2,
          backgroundColor: color,
        }}
      />
    </View>
  );
}

/** One line of a chart's legend. */
export function LegendRow({ color, label, value }: { color: string; label: string; value: string }) {
  return (
    <View style={styles.legend}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <FittedText style={[common.body, common.fill]}>{label}</FittedText>
      <Text style={common.strong}>{value}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { textAlign: 'center' },
  pill: { flexShrink: 1, paddingHorizontal: 9, paddingVertical: 4, borderRadius: 12 },
  pillLabel: { flexShrink: 1, fontSize: 11.5, fontWeight: '700' },
  legend: { flexDirection: 'row', alignItems: 'center', gap: 6, paddingVertical: 2 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
