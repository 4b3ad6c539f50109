/*
 * Draws the bodies of the figure cards: a two-step funnel, orders by payment state, inquiries by
 * channel and the mood of reviews. Each takes plain counts and works out its percentages while
 * rendering, mostly through the two small helpers at the top. Sources and sentiment replace their
 * whole body with a sentence when the period's total is zero; the other two still draw their
 * numbers.
 */
import { StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import { ProgressBar } from '@/ui/cards/ProgressBar';
import { counted } from '@/ui/words';
import { common, LegendRow, NOT_LOADING } from '../cards';
import { deltaPct, grouped, pctOf } from '../overview/formats';
import type { CrmOverviewStats, InquiryChannel } from '../overview/overview';
import { Ring } from '../Ring';
import { INQUIRY_CHANNELS } from './channels';
import { CRM_PALETTE } from './palette';
import { Delta, Figure } from './SectionCard';

/**
 * Rounds to whole percents, each on its own: 3 of 8 is 37.5 and shows as '38%'. Three equal parts
 * show 33% each, so a list of shares needn't add up to 100.
 */
const percent = (part: number, total: number) => `${Math.round(pctOf(part, total))}%`;
/**
 * For example '3 (38%)' for 3 of 8.
 */
const withShare = (part: number, total: number) => `${part} (${percent(part, total)})`;

type Step = [label: string, count: number];

/** How many of the first step came to the second. */
export function Funnel({ from: [fromLabel, all], to: [toLabel, some] }: { from: Step; to: Step }) {
  // Kept unrounded for both the bar and the text, which shows one decimal: 12 of 80 reads '15.0%'.
  const rate = pctOf(some, all);
  return (
    <>
      <View style={common.row}>
        <View style={common.fill}>
          <Figure label={fromLabel} value={grouped(all)} />
        </View>
        <View style={[common.fill, styles.divided]}>
          <Figure label={toLabel} value={grouped(some)} />
        </View>
      </View>
      <View style={common.row}>
        <View>
          <Text style={common.small}>Conversion Rate</Text>
          <Text style={[common.title, { color: CRM_PALETTE.green }]}>{`${rate.toFixed(1)}%`}</Text>
        </View>
        <View style={common.fill}>
          <ProgressBar percent={rate} color={CRM_PALETTE.green} />
        </View>
      </View>
    </>
  );
}

/**
 * The shares are taken of total, not of the sum of the three states.
 */
export function Payments({
  total,
  fully_paid,
  partially_paid,
  pending,
}: CrmOverviewStats['orders_payments']) {
  return (
    <>
      <View style={common.row}>
        <Figure label="Total Orders" value={grouped(total)} />
        <View style={[common.fill, styles.divided]}>
          <LegendRow color={CRM_PALETTE.green} label="Fully Paid" value={withShare(fully_paid, total)} />
          <LegendRow
            color={CRM_PALETTE.amber}
            label="Partially Paid"
            value={withShare(partially_paid, total)}
          />
          <LegendRow color={CRM_PALETTE.red} label="Pending" value={withShare(pending, total)} />
        </View>
      </View>
      <Text style={common.small}>Order activity — revenue is reported from invoices.</Text>
    </>
  );
}

export function Sources({ total, channels }: CrmOverviewStats['inquiries_by_source']) {
  // An early return, so no shares are worked out of a total of zero.
  if (!total) return <Text style={common.body}>{`No inquiries in this period. ${NOT_LOADING}`}</Text>;
  // Walks the channel table and not the data, so the rows keep the table's order and a channel
  // with a count of 0 still has its row. What is left in look after the label is color, background
  // and icon, just what the tile takes.
  return Object.entries(INQUIRY_CHANNELS).map(([key, { label, ...look }]) => {
    // Object.entries widens the keys to string, hence the cast back.
    const count = channels[key as InquiryChannel];
    return (
      <View key={key} style={common.row}>
        <IconTile round {...look} size={29} />
        <View style={common.fill}>
          <View style={common.row}>
            <Text style={[common.body, common.fill]}>{label}</Text>
            <Text style={common.strong}>{withShare(count, total)}</Text>
          </View>
          <ProgressBar percent={Math.round(pctOf(count, total))} color={look.color} />
        </View>
      </View>
    );
  });
}

/**
 * Takes compareLabel apart from the counts, as it is wording for the change and not a review
 * figure.
 */
export function Sentiment({
  compareLabel,
  ...reviews
}: CrmOverviewStats['sentiment'] & { compareLabel: string }) {
  // The previous counts are turned into a share before the comparison. 8 positive of 10 and 40 of
  // 50 are both 80%, so a larger number of reviews with the same mix doesn't count as a change.
  const { total, positive, neutral, negative, prev_positive, prev_total } = reviews;
  if (!total)
    return (
      <Text style={common.body}>
        No customer reviews in this period. Request a review from a customer's profile to start measuring
        sentiment.
      </Text>
    );
  // Feeds both the ring and the legend, so a colour means the same in each. The ring's centre
  // divides by the sum of these three, the legend and the headline by total; they agree when the
  // bands add up to total.
  const bands = [
    { label: 'Positive', value: positive, color: CRM_PALETTE.green },
    { label: 'Neutral', value: neutral, color: CRM_PALETTE.inkFaint },
    { label: 'Negative', value: negative, color: CRM_PALETTE.red },
  ];
  return (
    <>
      <View style={styles.sentiment}>
        <View>
          <Figure label="Positive Mentions" value={percent(positive, total)} />
          <Delta
            pct={deltaPct(pctOf(positive, total), pctOf(prev_positive, prev_total))}
            compareLabel={compareLabel}
          />
        </View>
        <Ring parts={bands} size={88} radius={34} stroke={10} track={CRM_PALETTE.track}>
          <Text style={common.title}>{percent(positive, positive + neutral + negative)}</Text>
          <Text style={styles.caption}>Positive</Text>
        </Ring>
        <View style={styles.legend}>
          {bands.map(({ label, value, color }) => (
            <LegendRow key={label} color={color} label={label} value={percent(value, total)} />
          ))}
        </View>
      </View>
      <Text
        style={common.small}
      >{`From ${counted(total, 'customer review')} · 4–5★ positive, 3★ neutral, 1–2★ negative`}</Text>
    </>
  );
}

/**
 * The sentiment row may wrap: where the card is too narrow for the legend's basis of 116, the
 * legend moves to a line of its own and grows to fill it.
 */
const styles = StyleSheet.create({
  divided: { marginLeft: 6, paddingLeft: 16, borderLeftWidth: 1, borderColor: CRM_PALETTE.border },
  sentiment: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4 },
  legend: { flexGrow: 1, flexBasis: 116 },
  caption: { fontSize: 10, color: CRM_PALETTE.inkSoft },
});
