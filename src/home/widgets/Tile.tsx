/*
 * Draws one widget as a panel of the given width. A widget whose state is not "ok" shows its label
 * and a short reason. Otherwise the column span decides the font size, the icon and the bars, and
 * below the value stands either the progress to a target or the change. The loose values of the
 * service are turned into numbers before they are drawn.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { lookUp, numberOf, numberOrZero } from '@/app/backend/looseValues';
import { ProgressBar } from '@/ui/cards/ProgressBar';
import type { IconName } from '@/ui/iconName';
import { Line } from '../feedKit';
import { keyed } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { valueFontSize } from './spans';
import {
  type BusinessWidget,
  deltaTone,
  fmtDelta,
  fmtWidgetValue,
  hasSeries,
  targetPercent,
} from './widgetFigures';

const ICONS: Record<string, IconName> = {
  sales: 'storefront-outline',
  crm: 'albums-outline',
  purchasing: 'cart-outline',
  inventory: 'cube-outline',
  finance: 'cash-outline',
  delivery: 'car-outline',
  hr: 'people-outline',
  approvals: 'checkmark-done-outline',
};

/**
 * The keys are the answers of deltaTone, so a further tone there needs a colour here.
 */
const TONES = { good: '#4ADE80', bad: '#F87171', flat: feedColors.textMuted };

interface TileProps {
  w: BusinessWidget;
  span: number;
  width: number;
  currency?: string;
}

export function Tile({ w, span, width, currency }: TileProps) {
  const frame = [feedLayout.panel, styles.tile, { width }];
  if (w.state !== 'ok')
    return (
      <View style={frame}>
        <Line lines={2} style={feedText.small}>
          {w.label}
        </Line>
        <Text style={feedText.muted}>
          {w.state === 'blocked' ? 'Not available to you' : 'Unavailable right now'}
        </Text>
      </View>
    );

  const wide = span >= 8;
  // This is false on a narrow tile, and the JSX below then draws no icon.
  const icon = wide && lookUp(ICONS, w.domain);
  const percent = targetPercent(w);
  // Bars need all 12 columns. A trend that planSpans squeezes beside another tile gets fewer, and
  // shows its figure without them. A null percent means that there is no usable target, and the
  // change takes its place.
  return (
    <View style={frame}>
      <View style={styles.line}>
        {icon && <Ionicons name={icon} size={13} color={feedColors.textMuted} />}
        <Line lines={wide ? 1 : 2} style={[feedText.small, feedLayout.shrink]}>
          {w.label}
        </Line>
      </View>
      <View style={wide && styles.foot}>
        <Line fit style={[styles.value, { fontSize: valueFontSize(span) }]}>
          {fmtWidgetValue(w.unit, w.value, currency)}
        </Line>
        {span === 12 && hasSeries(w) && <SeriesBars series={w.series ?? []} label={w.series_label} />}
        {percent === null ? <Change delta={w.delta} /> : <Progress percent={percent} />}
      </View>
    </View>
  );
}

function SeriesBars({ series, label }: { series: { value: unknown }[]; label?: string }) {
  // A null entry counts as a missing value and keeps its place, so the other bars do not move up.
  const values = series.map((point) => numberOrZero(point?.value));
  const largest = Math.max(...values);
  // Without a positive value there is nothing to scale by, and dividing by 0 would give NaN as a
  // height. For an empty list Math.max answers -Infinity, which ends here too.
  if (largest <= 0) return null;
  // A bar's height is its share of the largest value, but at least 3%: the values 50, 200 and -10
  // give 25%, 100% and 3%.
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={label} style={styles.bars}>
      {keyed(values).map(([at, value]) => (
        <View key={at} style={[styles.bar, { height: `${Math.max(3, (value / largest) * 100)}%` }]} />
      ))}
    </View>
  );
}

function Progress({ percent }: { percent: number }) {
  return (
    <>
      <ProgressBar
        label="Target reached"
        percent={percent}
        color={feedColors.accent}
        track={feedColors.border}
      />
      <Line style={feedText.muted}>{`${percent}% of target`}</Line>
    </>
  );
}

function Change({ delta }: Pick<BusinessWidget, 'delta'>) {
  const value = numberOf(delta?.value);
  // An unknown change draws nothing, so that it is not mistaken for 0%.
  if (value === null) return null;
  const color = TONES[deltaTone({ value, good: delta?.good })];
  // The arrow tells the direction and the colour whether that is welcome: -20 where "down" is good
  // is a green arrow down with −20%.
  return (
    <View style={styles.line}>
      <Ionicons name={value >= 0 ? 'arrow-up' : 'arrow-down'} size={12} color={color} />
      <Text style={[styles.change, { color }]}>{fmtDelta(value)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { justifyContent: 'space-between', gap: 0, padding: 10 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  foot: { gap: 6 },
  value: { fontWeight: '800', color: feedColors.textPrimary },
  bars: { flexDirection: 'row', alignItems: 'flex-end', gap: 3, height: 26, pointerEvents: 'none' },
  bar: { flex: 1, borderRadius: 2, backgroundColor: feedColors.accent },
  change: { fontSize: 12, fontWeight: '700' },
});
