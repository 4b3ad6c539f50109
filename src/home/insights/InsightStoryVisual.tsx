/*
 * Draws the evidence of one audited claim in one of two forms. Money goes through largestFirst and
 * topShare to a ring and bars, while other units go through monthCounts to columns. A claim with
 * too little to compare draws nothing, and a withdrawn one shows only its reason. The parts hold
 * no state, so each render follows from the audit alone.
 */
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import type { ClaimAudit, ClaimEvidence } from '@/app/assistant/assistantRecords';
import { leafEvidence } from '@/copilot/claims/claimTexts';
import { Line } from '../feedKit';
import { feedLayout, feedText } from '../feedTheme';
import { isMoneyClaim, isSample, largestFirst, type Money, monthCounts, topShare } from './claimFigures';

interface InsightStoryVisualProps {
  audit?: ClaimAudit;
  accent: string;
  money: Money;
}

/** The records behind a figure: the largest amounts of money, or a count by month. */
export function InsightStoryVisual({ audit, accent, money }: InsightStoryVisualProps) {
  if (!audit) return null;
  // Withdrawal is tested before any figure is worked out, so a retracted number can't reach a
  // chart.
  if (audit.retraction)
    return (
      <Text style={styles.withdrawn}>
        This number has been withdrawn — do not use it. {audit.retraction.reason}
      </Text>
    );
  const leaves = leafEvidence(audit);
  // A sample of other records draws nothing, since months counted from a part would mislead. A
  // sample of money goes on and keeps its bars, but loses the ring, whose percentage needs the
  // full sum.
  if (!isMoneyClaim(audit)) return isSample(audit) ? null : <Months rows={leaves} accent={accent} />;

  const rows = largestFirst(leaves);
  // Null means fewer than two positive amounts, which leaves nothing to compare. Ten equal amounts
  // give 0.5 and so 50% in the ring; with five rows or fewer the share is 1.
  const share = topShare(rows);
  if (share === null) return null;
  // The rows are sorted, so the first is the largest and its bar fills the track. Beside 200, an
  // amount of 50 gets 25%, and an amount of 4 would get 2% but is raised to 6% so that it stays
  // visible.
  const scale = rows[0]?.amount ?? 1;
  return (
    <View style={styles.chart}>
      {!isSample(audit) && (
        <Donut
          pct={share}
          accent={accent}
          big={`${Math.round(share * 100)}%`}
          small={`top ${Math.min(5, rows.length)}`}
        />
      )}
      <View style={styles.bars}>
        {rows.slice(0, 4).map(({ id, label, amount }) => (
          <View key={id} style={styles.bar}>
            <View style={feedLayout.spread}>
              <Line style={[feedText.muted, feedLayout.fill]}>{label}</Line>
              <Text style={feedText.small}>{money(amount)}</Text>
            </View>
            <View style={styles.track}>
              <View
                style={[
                  styles.fill,
                  { backgroundColor: accent, width: `${Math.max(6, (amount / scale) * 100)}%` },
                ]}
              />
            </View>
          </View>
        ))}
      </View>
    </View>
  );
}

const TRACK = 'rgba(255,255,255,0.14)';
/**
 * The stroke straddles the radius: 45.5 plus half of 13 is 52, which just reaches the edge of the
 * 104 wide drawing. A change to one of these numbers needs the others, and the centre in the
 * rotation, changed too.
 */
const RING = { cx: 52, cy: 52, r: 45.5, strokeWidth: 13, fill: 'none' };
/**
 * The length of the whole ring, about 286. A share of 0.5 draws a dash of about 143, and the gap
 * of a full ring after it keeps the dash from repeating.
 */
const AROUND = 2 * Math.PI * RING.r;

/**
 * Expects a share from 0 to 1 and draws at least 2% of the ring. The quarter turn back makes the
 * arc start at the top instead of at the right.
 */
function Donut({ pct, accent, big, small }: { pct: number; accent: string; big: string; small: string }) {
  return (
    <View>
      <Svg width={104} height={104}>
        <Circle {...RING} stroke={TRACK} />
        <Circle
          {...RING}
          stroke={accent}
          strokeLinecap="round"
          strokeDasharray={`${Math.max(0.02, pct) * AROUND} ${AROUND}`}
          transform="rotate(-90 52 52)"
        />
      </Svg>
      <View style={styles.centre}>
        <Text style={[feedText.title, styles.big]}>{big}</Text>
        <Line style={feedText.muted}>{small}</Line>
      </View>
    </View>
  );
}

function Months({ rows, accent }: { rows: ClaimEvidence[]; accent: string }) {
  const months = monthCounts(rows);
  // A single month would be one full column with nothing to measure it against.
  if (months.length < 2) return null;
  // Each listed month has at least one record, so the peak is never zero. With a peak of 20, a
  // month with 5 gets 25%, and a month with 1 is raised from 5% to 8%.
  const peak = Math.max(...months.map(({ count }) => count));
  return (
    <View style={feedLayout.stack}>
      <View style={styles.months}>
        {months.map(({ month, label, count }) => (
          <View key={month} style={styles.month}>
            <Text style={feedText.small}>{count}</Text>
            <View style={styles.room}>
              <View
                style={[
                  styles.column,
                  { backgroundColor: accent, height: `${Math.max(8, (count / peak) * 100)}%` },
                ]}
              />
            </View>
            <Text style={feedText.muted}>{label}</Text>
          </View>
        ))}
      </View>
      <Text
        style={[feedText.muted, feedText.centred]}
      >{`When the ${rows.length} records behind this fall`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  withdrawn: {
    padding: 12,
    borderRadius: 12,
    fontSize: 14,
    color: '#FCA5A5',
    backgroundColor: 'rgba(248,113,113,0.16)',
  },
  // On a narrow phone the bars go under the ring: beside it nothing would be left of their labels.
  chart: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: 16 },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  big: { fontSize: 22 },
  bars: { flexGrow: 1, flexShrink: 1, flexBasis: 165, gap: 9 },
  bar: { gap: 3 },
  track: { borderRadius: 3, backgroundColor: TRACK },
  fill: { height: 5, borderRadius: 3 },
  months: { flexDirection: 'row', gap: 8, height: 108 },
  month: { flex: 1, alignItems: 'center', gap: 4 },
  room: { flex: 1, width: '100%', maxWidth: 44 },
  column: { position: 'absolute', left: 0, right: 0, bottom: 0, borderRadius: 5 },
});
