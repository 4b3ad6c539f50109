import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Paper } from '@/ui/ink';

const TONES = {
  plain: { fill: '#FFFFFF', ink: '#0B1220' },
  failure: { fill: '#FEF2F2', ink: '#B91C1C' },
  success: { fill: '#F0FDF4', ink: '#15803D' },
};

interface MessageCardProps {
  tone?: keyof typeof TONES;
  title: string;
  text?: string;
  /** A way out, below the words. */
  children?: ReactNode;
}

export function MessageCard({ tone = 'plain', title, text, children }: MessageCardProps) {
  const { fill, ink } = TONES[tone];
  return (
    <View style={[styles.card, { backgroundColor: fill }]}>
      <Text style={[styles.title, { color: ink }]}>{title}</Text>
      {text ? <Text style={styles.text}>{text}</Text> : null}
      {children ? (
        <View style={styles.action}>
          <Paper>{children}</Paper>
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 4, padding: 16, borderRadius: 16 },
  title: { fontSize: 15, fontWeight: '700' },
  text: { fontSize: 13, lineHeight: 19, color: '#475569' },
  action: { alignSelf: 'flex-start', marginTop: 8 },
});
