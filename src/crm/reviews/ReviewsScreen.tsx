/*
 * Shows the customer reviews of a company, given and still requested, and opens the sheets that
 * ask for a review or record one. A single read feeds the subtitle, the tab counts, the summary
 * card and the list, so they all tell of the same answer. The selected tab picks which of the
 * answer's two lists is drawn. A review is recorded either for an entry of the list or, from the
 * footer, for none.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { whyFailed } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { useSheet } from '@/ui/asking/useSheet';
import { Segments } from '@/ui/fields/Segments';
import { Button } from '@/ui/kit';
import { Loading } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { counted } from '@/ui/words';
import { common, MessageCard } from '../cards';
import { FormShell } from '../form/FormShell';
import { EntryCard, positiveShare, SummaryCard } from './reviewCards';
import { RecordSheet, RequestSheet } from './reviewSheets';
import { fetchReviewSummary, type ReviewEntry, type ReviewSummary } from './reviews';

/**
 * What an empty tab says. The keys are the tab values, by which the screen looks the message up.
 */
const NONE = {
  given: {
    title: 'No reviews yet',
    message:
      'Ask a customer for a review below. Until someone answers, the CRM tab’s Online Sentiment card stays empty — it reports reviews, and reporting none is the honest answer.',
  },
  requested: { title: 'Nothing awaiting a reply', message: 'Every review you asked for has been answered.' },
};

/**
 * A share is told only when there are reviews; with none, the number of open requests takes its
 * place.
 */
function subtitleOf(summary?: ReviewSummary): string {
  if (!summary) return 'Loading…';
  const { given, requested } = summary.totals;
  return given
    ? `${positiveShare(summary)}% positive · ${counted(given, 'review')}`
    : `No reviews yet · ${requested} requested`;
}

export function ReviewsScreen() {
  const { companyId = '' } = useAuth();
  // The value is also the key into `summary`, `summary.totals` and `NONE`, so a new tab needs an
  // entry in each.
  const [tab, setTab] = useState<'given' | 'requested'>('given');
  const [asking, ask] = useSheet<void>();
  // The subject is undefined when the footer opens the sheet. The sheet is open while `recording`
  // itself is set, so test that and not its subject.
  const [recording, record] = useSheet<ReviewEntry | undefined>();
  // Both are created here and not in the sheets, which are mounted only while open. What they hold
  // therefore outlives a closed sheet.
  const request = useNewRecord();
  const review = useNewRecord();
  const reviews = useRead({
    question: ['crm', 'reviews', companyId],
    read: () => fetchReviewSummary(companyId),
    enabled: !!companyId,
    staleTime: 30_000,
    retries: 2,
  });
  const { data: summary, error } = reviews;
  // Shows the bare name until the counts are there, since a 0 would claim an empty list.
  const tabOf = (value: typeof tab, name: string) => ({
    value,
    label: summary ? `${name} (${summary.totals[value]})` : name,
  });

  // Error and figures are drawn independently, so figures already read stay below the error card.
  // The empty message needs a summary and no error, so neither loading nor a failure passes for an
  // empty list. `record` is wrapped in a function on the footer button, because the press event
  // would otherwise become its subject. The sheets are keyed by id, so a changed id mounts a new
  // one.
  return (
    <FormShell
      title="Reviews"
      subtitle={error ? 'Counts unavailable' : subtitleOf(summary)}
      read={reviews}
      footer={
        <View style={common.row}>
          <Button
            size="lg"
            title="Request"
            variant="secondary"
            icon="logo-whatsapp"
            style={styles.action}
            onPress={ask}
          />
          <Button
            size="lg"
            title="Record a review"
            icon="star"
            style={styles.action}
            onPress={() => record(undefined)}
          />
        </View>
      }
    >
      <Segments
        options={[tabOf('given', 'Reviews'), tabOf('requested', 'Requested')]}
        selected={tab}
        onSelect={setTab}
      />
      {reviews.status === 'loading' && <Loading />}
      {!!error && (
        <MessageCard
          title="Could not load reviews"
          message={whyFailed(error, 'This is a connection problem, not an empty list. Pull to refresh.')}
          onRetry={reviews.retry}
        />
      )}
      {summary && <SummaryCard summary={summary} />}
      {summary?.[tab].length === 0 && !error && <MessageCard {...NONE[tab]} />}
      {summary?.[tab].map((entry) => (
        <EntryCard key={entry.id} entry={entry} onRecord={() => record(entry)} />
      ))}
      {asking && <RequestSheet key={asking.id} form={request} onClose={asking.close} />}
      {recording && (
        <RecordSheet key={recording.id} form={review} request={recording.subject} onClose={recording.close} />
      )}
    </FormShell>
  );
}

const styles = StyleSheet.create({
  action: { flexGrow: 1, flexShrink: 1, paddingHorizontal: 8 },
});
