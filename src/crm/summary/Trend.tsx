import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet } from 'react-native';
import { Badge } from '@/ui/kit';

const lookOf = (pct: number) =>
  pct < 0
    ? ({ arrow: 'arrow-down', word: 'down', color: '#DC2626', background: '#FEE2E2' } as const)
    : ({ arrow: 'arrow-up', word: 'up', color: '#059669', background: '#DCFCE7' } as const);

export function TrendArrow({ pct }: { pct: number }) {
  const { arrow, word, color } = lookOf(pct);
  return <Ionicons name={arrow} accessibilityLabel={word} size={14} color={color} />;
}

export const TrendPill = ({ pct }: { pct: number }) => (
  <Badge
    color={lookOf(pct).color}
    backgroundColor={lookOf(pct).background}
    style={styles.pill}
    label={`${Math.round(Math.abs(pct))}%`}
    leading={<TrendArrow pct={pct} />}
  />
);

const styles = StyleSheet.create({ pill: { alignSelf: 'auto' } });
