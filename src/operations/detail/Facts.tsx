/*
 * Lays out the facts of a work item in one of two ways. `WorkFacts` needs nothing but the item
 * itself, while `ApprovalFacts` follows the read of the approval from failure or loading to the
 * loaded request. The request's summary and metadata hold loosely typed values, so they are
 * checked or converted before they are shown. Both write their times through the same pattern.
 */
import { StyleSheet, Text } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { filledText } from '@/app/backend/looseValues';
import type { ApprovalWorkflowDetail } from '@/approvals/requests/approvalDetail';
import { formatCurrency, roundToCents } from '@/ui/amounts/money';
import { Fact } from '@/ui/cards/Fact';
import { Section } from '@/ui/cards/Panel';
import { Button } from '@/ui/kit';
import { Loading } from '@/ui/notices/Notice';
import { OutOfDate } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { formatPattern } from '@/ui/time/datePattern';
import { MessageCard } from '../MessageCard';
import { Line } from './WorkItemSections';

/** "7 Mar, 04:05 PM" */
const written = (instant: string | null) => formatPattern(instant, 'd MMM, hh:mm a');

/**
 * The type falls back to the item's source when no linked entity type is given, be it null or
 * empty.
 */
export function WorkFacts({ item }: { item: WorkItem }) {
  return (
    <Section>
      <Text style={styles.title}>{item.title}</Text>
      <Fact label="Type" value={item.linked_entity_type || item.source} />
      <Fact label="Status" value={item.status} />
      <Fact label="Due" value={written(item.due_at)} />
    </Section>
  );
}

/**
 * Each field of an entry is checked on its own, because metadata has no fixed shape and an entry
 * may even be null. An entry without a usable `sku` is called "Item", and a discount that isn't a
 * number adds no percentage.
 */
function itemLine(line: { sku?: unknown; discount?: unknown } | null) {
  const discount = typeof line?.discount === 'number' ? `${roundToCents(line.discount)}% off` : '';
  return `${filledText(line?.sku) ?? 'Item'} — ${discount}`;
}

export function ApprovalFacts({
  item,
  approval,
}: {
  /**
   * Gives only the due time here; the other facts come from the approval.
   */
  item: WorkItem;
  approval: Read<ApprovalWorkflowDetail>;
}) {
  // Must come before the test for missing data: a first read that failed has no data either, and
  // would show a spinner with no way to retry.
  if (approval.status === 'failed')
    return (
      <MessageCard
        tone="failure"
        title="Could not load the request"
        text="Connection problem — go back and retry."
      >
        <Button title="Retry" variant="danger" size="sm" onPress={approval.retry} />
      </MessageCard>
    );
  if (!approval.data)
    return (
      <Section>
        <Loading />
      </Section>
    );

  const { summary, metadata, submittedBy, submittedAt, sourceType } = approval.data.instance;
  // Anything but a number gives undefined. Zero is a number, so it is formatted like other
  // amounts, in the currency of the request's summary.
  const money = (amount: unknown) =>
    typeof amount === 'number' ? formatCurrency(amount, filledText(summary.currency)) : undefined;
  const amount = money(summary.amount);
  const description = filledText(summary.description);
  // Without the array check, a request whose `items` is missing or of another type would break the
  // screen at `map`. An empty list leaves the grey box out.
  const lines = Array.isArray(metadata.items) ? metadata.items.map(itemLine) : [];
  return (
    <>
      <OutOfDate read={approval} flush />
      <Section>
        {amount ? <Text style={styles.amount}>{amount}</Text> : null}
        {description ? <Line>{description}</Line> : null}
        <Fact
          label={sourceType === 'sales_discount' ? 'Quote' : 'Document'}
          value={filledText(summary.document_number)}
        />
        <Fact label="Discount value" value={money(metadata.total_discount)} />
        <Fact label="Requested by" value={submittedBy.name} />
        <Fact label="Submitted" value={written(submittedAt)} />
        <Fact label="Due" value={written(item.due_at)} />
        {lines.length > 0 && <Text style={styles.items}>{lines.join('\n')}</Text>}
      </Section>
    </>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 17, lineHeight: 23, fontWeight: '700', color: '#0B1220' },
  amount: { fontSize: 26, fontWeight: '700', color: '#0B1220' },
  items: {
    padding: 10,
    borderRadius: 10,
    fontSize: 13,
    lineHeight: 20,
    color: '#334155',
    backgroundColor: '#F8FAFC',
  },
});
