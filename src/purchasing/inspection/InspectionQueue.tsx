/*
 * Shows a company's receipts for quality inspection as a searchable list and reports the pressed
 * one to its parent, which decides what to open. One read supplies both the subtitle's count and
 * the rows. Completed receipts are left out of the count but stay in the list. The notices keep
 * three cases apart: a failed read, a search without a match, and a company that has no receipts
 * yet.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DEEP_AMBER, SLATE } from '@/ui/cards/inks';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { occursIn } from '@/ui/words';
import { CardList } from '../CardList';
import { look } from '../statusLooks';
import { getQAQueue, type QAQueueEntry, WAITS_FOR_APPROVAL } from './inspection';

const SEARCH = 'Search GRN number or supplier';
/**
 * Kept apart from the states below because it is shown beside one of them, not in place of it.
 */
const BILLED = look('Billed', '#4338CA', '#EEF2FF');
/**
 * Looked up by the entry's `qa_state`, so a new state needs a look here.
 */
const STATE_LOOKS = {
  pending: look('Pending', DEEP_AMBER, '#FEF3C7'),
  in_review: look('In review', '#0369A1', '#E0F2FE'),
  completed: look('Completed', '#15803D', '#DCFCE7'),
  overdue: look('Overdue', '#B91C1C', '#FEE2E2'),
};

export function InspectionQueue({ companyId, onOpen }: { companyId: string; onOpen: (id: string) => void }) {
  const leave = useLeaveScreen();
  const search = useHeaderSearch(SEARCH);
  // The question begins with `qa`, the prefix that is read again after a line is saved or a
  // receipt approved, so the queue follows those changes.
  const queue = useRead({
    question: ['qa', 'queue', companyId],
    read: () => getQAQueue(companyId),
    staleTime: 30_000,
    retries: 2,
  });
  const text = search.text.trim();
  // Counts every state but `completed`: one pending, one overdue and one completed receipt give "2
  // receipts awaiting QA". It is undefined until there is data, which is how the subtitle knows to
  // fall back on the loading text, or on nothing after a failure.
  const waiting = queue.data?.filter((entry) => entry.qa_state !== 'completed');
  // A failed read also leaves `rows` empty, so `notReady` gets its own notice then. Otherwise it
  // is `false`. The `empty` notice depends on the trimmed text, so a search of spaces is not
  // reported as having no matches.
  return (
    <FloatingScreen
      title="Quality Inspection"
      subtitle={
        waiting
          ? `${waiting.length} receipts awaiting QA`
          : queue.status === 'loading'
            ? 'Loading…'
            : undefined
      }
      onBack={leave}
      searchField={search.field}
      actions={<FloatingHeaderAction icon="search-outline" label={SEARCH} onPress={search.open} />}
    >
      {(frame) => (
        <CardList
          frame={frame}
          read={queue}
          rows={(queue.data ?? []).filter((entry) => occursIn(text, entry.grn_number, entry.supplier_name))}
          card={(entry) => <EntryCard entry={entry} onPress={() => onOpen(entry.id)} />}
          notReady={
            queue.status === 'failed' && (
              <Notice
                icon="feather:wifi-off"
                title="Could not load the QA queue"
                message="This is a load failure, not an empty queue. Pull to retry."
                actionLabel="Retry"
                onAction={queue.retry}
              />
            )
          }
          empty={
            text ? (
              <Notice
                icon="search-outline"
                title={`No matches for "${text}"`}
                message="Clear the search to see every receipt."
              />
            ) : (
              <Notice
                icon="shield-checkmark-outline"
                title="No receipts yet"
                message="Receipts appear here the moment goods are received — a complete answer, not a loading state."
              />
            )
          }
        />
      )}
    </FloatingScreen>
  );
}

/**
 * Builds the detail from parts that drop out when they do not apply: three items with one open and
 * no supplier read "No supplier · 3 item(s) · 1 pending QA". The comparison with 0 matters, since
 * a bare `pending_items` of 0 would be printed. A completed receipt may still need approval, and
 * the last part says so.
 */
const EntryCard = ({ entry, onPress }: { entry: QAQueueEntry; onPress: () => void }) => (
  <Card style={cardStyles.row} onPress={onPress}>
    <View style={cardStyles.texts}>
      <View style={[cardStyles.row, { flexWrap: 'wrap', rowGap: 4 }]}>
        <Text style={[cardStyles.title, { flexGrow: 1 }]}>{entry.grn_number}</Text>
        <View style={[cardStyles.row, { gap: 4 }]}>
          {entry.has_vendor_bill && <LookBadge look={BILLED} />}
          <LookBadge look={STATE_LOOKS[entry.qa_state]} />
        </View>
      </View>
      <Text style={cardStyles.detail}>
        {`${entry.supplier_name ?? 'No supplier'} · ${entry.total_items} item(s)`}
        {entry.pending_items > 0 && ` · ${entry.pending_items} pending QA`}
        {entry.qa_state === 'completed' && WAITS_FOR_APPROVAL.includes(entry.status) && ' · not approved yet'}
      </Text>
    </View>
    <Ionicons name="chevron-forward" size={18} color={SLATE} />
  </Card>
);
