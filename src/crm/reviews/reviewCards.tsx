/*
 * Draws the two cards of the reviews area: the overall result and a single entry. Both take plain
 * data that was read elsewhere and hold no state, so whoever renders them decides when to read
 * again. A rating becomes a colour and a label through ratingBand and BAND_LOOKS, which keeps the
 * badges here in step with the totals. The entry card can start one action, recording a reply, and
 * hands it to its caller.
 */
import { StyleSheet, Text, View } from 'react-native';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button } from '@/ui/kit';
import { dayAndMonth, dayMonthYear } from '@/ui/time/dates';
import { counted, dotted } from '@/ui/words';
import { Card, common } from '../cards';
import { FC } from '../form/palette';
import { pctOf } from '../overview/formats';
import { type ReviewEntry, type ReviewSummary, ratingBand } from './reviews';
import { BAND_LOOKS, Stars } from './Stars';

/**
 * Whole per cent of positive ratings among the rated reviews; unrated ones are not in `given`.
 * SummaryCard reaches it after its null check, so there `given` is above zero.
 */
export const positiveShare = ({ totals }: ReviewSummary) => Math.round(pctOf(totals.positive, totals.given));

export function SummaryCard({ summary }: { summary: ReviewSummary }) {
  const { totals, averageRating } = summary;
  // The average is null exactly when no review has a rating, so the card stays away instead of
  // showing a share of nothing.
  if (averageRating === null) return null;
  // The stars take the average as a whole number and the text keeps one decimal: 4.46 draws 4
  // stars beside "4.5 average".
  return (
    <Card>
      <View style={common.row}>
        <View style={common.fill}>
          <Text style={styles.share}>{`${positiveShare(summary)}%`}</Text>
          <Text style={common.small}>positive</Text>
        </View>
        <View style={styles.average}>
          <Stars value={Math.round(averageRating)} size={15} />
          <Text
            style={common.small}
          >{`${(Math.round(averageRating * 10) / 10).toFixed(1)} average · ${counted(totals.given, 'review')}`}</Text>
        </View>
      </View>
      <View style={common.wrap}>
        {(['positive', 'neutral', 'negative'] as const).map((band) => (
          <LookBadge
            key={band}
            look={{ ...BAND_LOOKS[band], label: `${BAND_LOOKS[band].label} ${totals[band]}` }}
          />
        ))}
      </View>
      <Text style={common.small}>4–5★ positive · 3★ neutral · 1–2★ negative</Text>
    </Card>
  );
}

/** A review, or a request that waits for its reply. */
export function EntryCard({ entry, onRecord }: { entry: ReviewEntry; onRecord: () => void }) {
  // `review_given` may be false or empty, and both mean that the reply is still awaited. A given
  // review without a rating draws zero stars and gets no badge.
  const {
    review_given: given,
    review_rating: rating,
    review_text: text,
    review_requested_at: askedAt,
    review_given_at: givenAt,
  } = entry;
  // The check on the time matters, because `new Date(null)` is a date in 1970 and not an error.
  const asked = dotted(`Asked ${askedAt ? dayAndMonth(new Date(askedAt)) : ''}`, entry.interaction_type);
  return (
    <Card>
      <View style={common.row}>
        <View style={common.fill}>
          <Text style={common.title}>{entry.customer_name || 'Customer'}</Text>
          {given ? <Stars value={rating ?? 0} /> : <Text style={common.small}>{asked}</Text>}
        </View>
        {rating ? <LookBadge look={BAND_LOOKS[ratingBand(rating)]} /> : null}
      </View>
      {text ? <Text style={common.quote}>{`“${text}”`}</Text> : null}
      {!given && <Button size="lg" title="Record their reply" variant="secondary" onPress={onRecord} />}
      {given && givenAt ? <Text style={common.small}>{dayMonthYear(new Date(givenAt))}</Text> : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  share: { fontSize: 32, fontWeight: '800', color: FC.greenDark },
  average: { alignItems: 'flex-end', gap: 4 },
});
