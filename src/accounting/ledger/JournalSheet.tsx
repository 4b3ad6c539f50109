/*
 * Reads one journal when the sheet opens and shows its header, its lines and a check that they
 * balance. JournalSheet does the reading, and ReadView hands the loaded journal to the Journal
 * component, which passes the lines on to Line and Totals. The parts below the read hold no state,
 * so what they show follows from the journal alone.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { numberOrZero } from '@/app/backend/looseValues';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { LookBadge } from '@/ui/cards/LookBadge';
import { ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { formatShortDate } from '@/ui/time/dates';
import { dotted } from '@/ui/words';
import type { Direction } from '../records';
import { AccountCode } from './AccountCode';
import { BALANCE_TOLERANCE } from './LedgerSummary';
import { fetchJournalDetail, type JournalDetail } from './ledgerEntries';
import { DIRECTION_LOOK, JOURNAL_STATUS_LOOK } from './ledgerLook';

interface JournalSheetProps {
  visible: boolean;
  /**
   * May be empty while the sheet is closed, as it is before the first journal has been chosen.
   */
  journalId: string;
  onClose: () => void;
}

/** A sheet over the ledger that shows one journal with all its debit and credit lines. */
export function JournalSheet({ visible, journalId, onClose }: JournalSheetProps) {
  const { companyId = '' } = useAuth();
  // The read waits until the sheet is visible and the company is known, so a closed sheet with an
  // empty journal id asks for nothing. Both ids are part of the question, which keeps the answers
  // for different journals and companies apart.
  const read = useRead({
    question: ['ledger', 'journal', companyId, journalId],
    read: () => fetchJournalDetail(companyId, journalId),
    enabled: visible && !!companyId,
  });
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      <ReadView read={read} loading="Loading journal..." failedTitle="Failed to load journal">
        {(journal) => <Journal journal={journal} />}
      </ReadView>
    </BottomSheet>
  );
}

function Journal({ journal }: { journal: JournalDetail }) {
  // A status that has no look of its own borrows the posted one, but the badge still shows the
  // status's real name as its label.
  const { journal_type, status, source_document_number } = journal;
  // The document's type is shown along with its number; without a number the type is left out as
  // well.
  const document = source_document_number
    ? dotted(journal.source_document_type, source_document_number)
    : null;
  // Missing parts are dropped before joining, so a journal with just a description gets no blank
  // second line. With neither part the text is empty and its block is not drawn.
  const about = [journal.description, document].filter(Boolean).join('\n');
  return (
    <>
      <View style={styles.row}>
        <View style={styles.names}>
          <Text accessibilityRole="header" style={styles.number}>
            {journal.journal_number || 'Journal'}
          </Text>
          <Text style={styles.muted}>
            {formatShortDate(journal.transaction_date)}
            {journal_type ? `  ·  ${journal_type}` : ''}
          </Text>
        </View>
        {status && (
          <LookBadge look={JOURNAL_STATUS_LOOK[status] ?? JOURNAL_STATUS_LOOK.posted} label={status} />
        )}
      </View>
      {about ? (
        <Text numberOfLines={3} style={styles.about}>
          {about}
        </Text>
      ) : null}
      <ScrollView style={styles.lines}>
        {journal.lines.map((line) => (
          <Line key={line.id} line={line} />
        ))}
      </ScrollView>
      <Totals lines={journal.lines} />
    </>
  );
}

/**
 * Any direction other than "debit" is drawn as a credit, so the look-up in DIRECTION_LOOK finds an
 * entry for every line.
 */
const sideOf = ({ direction }: { direction: string }): Direction =>
  direction === 'debit' ? 'debit' : 'credit';

function Line({ line }: { line: JournalDetail['lines'][number] }) {
  const { short, color } = DIRECTION_LOOK[sideOf(line)];
  return (
    <View style={styles.line}>
      {line.account_code ? <AccountCode code={line.account_code} /> : null}
      <Text numberOfLines={2} style={styles.account}>
        {line.account_name || 'Unknown Account'}
      </Text>
      <Text
        style={[styles.amount, { color }]}
      >{`${short} ${formatCurrency(numberOrZero(line.amount))}`}</Text>
    </View>
  );
}

/**
 * Adds up the lines themselves instead of showing the journal's stored total_debit and
 * total_credit, so the badge speaks for the lines listed above it.
 */
function Totals({ lines }: Pick<JournalDetail, 'lines'>) {
  const sum = (side: Direction) =>
    sumBy(lines, ({ direction, amount }) => (direction === side ? numberOrZero(amount) : 0));
  const [debit, credit] = [sum('debit'), sum('credit')];
  // An exact comparison would fail on rounding traces: 0.1 + 0.2 misses 0.3 by a tiny fraction and
  // still counts as balanced, while a gap of 0.01 does not. A journal without lines compares 0
  // with 0 and is balanced.
  const isBalanced = Math.abs(debit - credit) < BALANCE_TOLERANCE;
  return (
    <View style={[styles.row, styles.totals]}>
      <Total label="Debit" amount={debit} />
      <Total label="Credit" amount={credit} />
      <LookBadge look={isBalanced ? BALANCED_LOOK : UNBALANCED_LOOK} />
    </View>
  );
}

/**
 * The label comes after the spread so that it replaces any label the status look brings along. The
 * same goes for the label and icon of the unbalanced look.
 */
const BALANCED_LOOK = { ...JOURNAL_STATUS_LOOK.posted, label: 'Balanced' };
const UNBALANCED_LOOK = {
  ...JOURNAL_STATUS_LOOK.draft,
  label: 'Unbalanced',
  icon: 'alert-triangle',
} as const;

const Total = ({ label, amount }: { label: string; amount: number }) => (
  <View style={styles.side}>
    <Text style={styles.muted}>{label}</Text>
    <Text style={styles.total}>{formatCurrency(amount)}</Text>
  </View>
);

/**
 * The list of lines may shrink but not grow: a short journal takes just the height it needs, and a
 * long one scrolls between the header and the totals, which stay in view.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  names: { flex: 1, gap: 2 },
  number: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.primary,
  },
  muted: { fontSize: 12, color: theme.colors.text.secondary },
  about: { fontSize: 13, lineHeight: 18, color: theme.colors.text.secondary },
  lines: { flexGrow: 0, flexShrink: 1 },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 46,
    borderTopWidth: 1,
    borderTopColor: theme.colors.neutral.border,
  },
  account: { flex: 1, fontSize: theme.fontSize.sm, color: theme.colors.text.primary },
  amount: { fontSize: 13, fontWeight: theme.fontWeight.semibold, fontVariant: ['tabular-nums'] },
  side: { flexGrow: 1, gap: 2 },
  totals: {
    flexWrap: 'wrap',
    paddingTop: 12,
    borderTopWidth: 1,
    borderTopColor: theme.colors.neutral.border,
  },
  total: {
    fontSize: 13,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
    fontVariant: ['tabular-nums'],
  },
});
