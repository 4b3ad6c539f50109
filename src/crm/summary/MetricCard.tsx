/*
 * Shows one figure of the summary in full: its value and trend, a chart, the leading groups, and
 * ways into the data behind it. The story is there from the start, while `detail` may arrive
 * later, so the parts that need it appear when it does. Nothing is fetched or opened here; the
 * presses go to the callbacks of the parent. The story's own colours run through the badge,
 * buttons, chart and note.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { compactMoney } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { IconTile } from '@/ui/cards/IconTile';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button } from '@/ui/kit';
import { common } from '../cards';
import { FC } from '../form/palette';
import { grouped } from '../overview/formats';
import type { SummaryStory } from '../overview/summaryStories';
import { CompareBars, CompositionDonut, wholeOf } from './charts';
import type { SummaryDetail } from './summaryDetail';
import { TopGroups } from './TopGroups';
import { TrendPill } from './Trend';

interface MetricCardProps {
  story: SummaryStory;
  /**
   * Missing until it has been read; the groups, the verify button and the number of records depend
   * on it.
   */
  detail?: SummaryDetail;
  /**
   * Affects the records bar alone; the rest of the card shows what it has.
   */
  loading: boolean;
  periodLabel: string;
  /** Missing where the role may not open the list. */
  onOpenList?: () => void;
  onVerify: () => void;
  onOpenRecords: () => void;
}

export function MetricCard({
  story,
  detail,
  loading,
  periodLabel,
  onOpenList,
  onVerify,
  onOpenRecords,
}: MetricCardProps) {
  const { label, icon, tint } = story;
  // The row of buttons appears if the list may be opened or there is a claim to verify. Its
  // growing left half is drawn even without the list button, which keeps the verify button at the
  // right edge.
  return (
    <>
      <View style={common.row}>
        <IconTile round icon={icon} color={tint} background={FC.card} size={46} />
        <View style={[common.fill, styles.badge]}>
          <LookBadge look={{ label: label.toUpperCase(), color: FC.card, background: tint }} />
          <Text style={common.small}>{story.blurb}</Text>
        </View>
      </View>
      <View>
        <View style={common.row}>
          <FittedText style={styles.hero}>{story.value}</FittedText>
          {story.deltaPct !== null && (
            <View>
              <TrendPill pct={story.deltaPct} />
            </View>
          )}
        </View>
        <Text style={common.body}>{story.caption}</Text>
      </View>
      <Chart story={story} />
      {detail && <TopGroups story={story} breakdown={detail.breakdown} />}
      {/* Keeps the buttons in their place when the groups arrive. */}
      <View style={styles.room} />
      {(onOpenList || !!detail?.claim_id) && (
        <View style={common.row}>
          <View style={common.fill}>
            {onOpenList && (
              <Button
                size="lg"
                iconAfter="arrow-forward"
                title={story.ctaLabel}
                label={`Open ${label} for ${periodLabel}`}
                color={tint}
                onPress={onOpenList}
              />
            )}
          </View>
          {!!detail?.claim_id && (
            <IconButton
              icon="shield-checkmark-outline"
              label="Verify this number — see the records it was added up from"
              color={tint}
              background={FC.card}
              onPress={onVerify}
            />
          )}
        </View>
      )}
      {story.hasRecords && <RecordsBar shown={detail?.shown} loading={loading} onPress={onOpenRecords} />}
      <View style={[common.row, styles.note, { backgroundColor: story.soft }]}>
        <IconTile round icon={icon} color={tint} background="rgba(255, 255, 255, 0.7)" size={30} />
        <Text style={styles.narrative}>{story.narrative}</Text>
      </View>
    </>
  );
}

/**
 * Picks one chart at most. A composition with segments wins over a comparison; an empty one counts
 * as none, so the comparison still gets its turn.
 */
function Chart({ story: { key, composition, compare, tint } }: { story: SummaryStory }) {
  if (composition?.length) return <CompositionDonut segments={composition} total={wholeOf(composition)} />;
  if (!compare) return null;
  // Revenue is written as compact money, and the bars of other stories as plain grouped numbers.
  return (
    <CompareBars
      a={{ label: compare.aLabel, value: compare.aValue }}
      b={{ label: compare.bLabel, value: compare.bValue }}
      accent={tint}
      format={key === 'revenue' ? compactMoney : grouped}
    />
  );
}

function RecordsBar({ shown, loading, onPress }: { shown?: number; loading: boolean; onPress: () => void }) {
  // Tested against undefined and not for truth, so a known zero reads "See the 0 records" rather
  // than the text for an unknown number.
  const known = shown !== undefined;
  // One record gives "See the 1 record"; 0 and 2 both take the plural.
  const text = known ? `See the ${grouped(shown)} record${shown === 1 ? '' : 's'}` : 'See the records';
  const spoken = known ? `See the ${shown} records behind this number` : text;
  // While loading, the bar cannot be pressed, and both the visible and the spoken text say so,
  // even if a number is known already.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={loading ? 'Loading the records behind this number' : spoken}
      disabled={loading}
      onPress={onPress}
      style={[common.tight, common.centred, styles.records]}
    >
      <Ionicons name="chevron-up" size={16} color={FC.inkSoft} />
      <Text style={common.strong}>{loading ? 'Loading the records…' : text}</Text>
    </Pressable>
  );
}

/**
 * `room` takes up the spare height above the buttons, and the hero value may shrink to leave space
 * for the trend.
 */
const styles = StyleSheet.create({
  badge: { alignItems: 'flex-start', gap: 4 },
  hero: { flexShrink: 1, fontSize: 38, fontWeight: '800', color: FC.ink },
  room: { flexGrow: 1, marginTop: -12 },
  records: { minHeight: 40, borderRadius: 12, backgroundColor: 'rgba(15, 23, 42, 0.05)' },
  note: { padding: 12, borderRadius: 14 },
  narrative: { flex: 1, fontSize: 12, lineHeight: 17, color: '#334155' },
});
