/*
 * Shows which accounts the entry would debit and credit, and for how much. The preview in the
 * entry state is handled in order: failed, loading, no posting rule, and finally the two sides.
 * Both sides carry the same amount from the form, so they differ in account, colour and badges.
 * While an expense category is still to be chosen, the debit side is shown as awaited and the note
 * about balance is held back.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Card } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { Interrupted } from '@/ui/notices/Interrupted';
import { theme } from '@/ui/theme';
import type { PaymentCategory } from '../categories';
import { amountOf } from '../form';
import type { EntryState } from '../useEntry';

const BLUE = '#3B82F6';
const GREEN = '#10B981';
const AMBER = '#F59E0B';

/**
 * Drops empty parts, so a missing code leaves no stray dash: '1000' and 'Cash' give "1000 - Cash",
 * while '' and 'Cash' give "Cash".
 */
const accountText = (...parts: string[]) => parts.filter(Boolean).join(' - ');

/** The journal that the entry will be booked as. */
export function JournalPreview({ entry, category }: { entry: EntryState; category: PaymentCategory }) {
  const { preview, form, account } = entry;
  // Failure and loading have to be dealt with before the data is read, since missing data further
  // down is taken to mean that no rule is configured.
  if (preview.status === 'failed')
    return <Interrupted flush stale={false} error={preview.error} onRetry={preview.retry} />;
  if (preview.status === 'loading')
    return (
      <Card style={styles.row}>
        <ActivityIndicator size="small" color={BLUE} />
        <Text style={styles.hint}>Loading posting rules...</Text>
      </Card>
    );
  const sides = preview.data;
  // The read has finished without sides, so the user is told where to set up a rule for this
  // category.
  if (!sides)
    return (
      <Card style={styles.warning}>
        <Text style={styles.warningTitle}>Posting Rule Not Configured</Text>
        <Text
          style={styles.warningText}
        >{`Configure posting rules for "${category.label}" in Settings → Finance → Posting Rules`}</Text>
      </Card>
    );

  // The total in the head shows this figure even while the amount is empty.
  const money = formatCurrency(amountOf(form));
  // The sides show "-" until something is typed. The test is on the text, so a typed "0" counts as
  // an amount and is formatted.
  const amount = form.amount ? money : '-';
  // Turns the debit side amber and italic, asks for the expense category, and hides both the "From
  // Category" badge and the balance note.
  const awaited = sides.needsExpenseCategory;
  // Holds the category's type when the chosen account replaces the rule's, and a falsy value
  // otherwise. The type tells which side gets the badge: 'receipt' marks the debit, where money
  // comes in, and 'payment' marks the credit, where it goes out.
  const overridden = sides.paymentMethodOverride && category.type;
  return (
    <Card style={styles.card}>
      <View style={styles.row}>
        <Text style={styles.title}>Journal Entry Preview</Text>
        <Text style={styles.total}>{money}</Text>
      </View>
      {awaited && <Banner tone="info" text="Select an expense category above to see the debit account" />}
      {overridden && (
        <Banner
          tone="success"
          icon="feather:repeat"
          text={`Account override: Using "${account?.account_name}" instead of default posting rule`}
        />
      )}
      <Side
        side="DEBIT"
        color={BLUE}
        account={accountText(sides.debitAccountCode, sides.debitAccountName)}
        amount={amount}
        overridden={overridden === 'receipt'}
        fromCategory={sides.isExpenseCategoryBased && !awaited}
        awaited={awaited}
      />
      <Side
        side="CREDIT"
        color={GREEN}
        account={accountText(sides.creditAccountCode, sides.creditAccountName)}
        amount={amount}
        overridden={overridden === 'payment'}
      />
      {!awaited && <Banner tone="success" text="Balanced entry - Debit equals Credit" />}
    </Card>
  );
}

interface SideProps {
  side: string;
  color: string;
  account: string;
  /**
   * Already formatted, or "-" while there is no amount.
   */
  amount: string;
  overridden: boolean;
  fromCategory?: boolean;
  awaited?: boolean;
}

/**
 * `accessible` joins the row into one element for a screen reader, which then reads the label:
 * side, account and amount. `awaited` recolours the left border and the account's text, while the
 * amount keeps the side's colour.
 */
const Side = ({ side, color, account, amount, overridden, fromCategory, awaited }: SideProps) => (
  <View
    accessible
    accessibilityLabel={`${side} ${account}, ${amount}`}
    style={[styles.row, styles.side, { borderLeftColor: awaited ? AMBER : color }]}
  >
    <View style={styles.texts}>
      <View style={styles.heading}>
        <Text style={styles.sideName}>{side}</Text>
        {overridden && <Text style={[styles.badge, styles.override]}>Override</Text>}
        {fromCategory && <Text style={[styles.badge, styles.fromCategory]}>From Category</Text>}
      </View>
      <Text style={[styles.account, overridden && { color: '#047857' }, awaited && styles.awaited]}>
        {account}
      </Text>
    </View>
    <Text style={[styles.amount, { color }]}>{amount}</Text>
  </View>
);

const { text } = theme.colors;
/**
 * The total and the badges are Text with rounded corners; iOS needs `overflow: 'hidden'` there to
 * clip the background to the radius.
 */
const styles = StyleSheet.create({
  card: { gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  hint: { fontSize: 14, color: text.secondary },
  title: {
    flex: 1,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.5,
    textTransform: 'uppercase',
    color: text.secondary,
  },
  total: {
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: 13,
    fontWeight: '700',
    color: text.primary,
    backgroundColor: '#F1F5F9',
  },
  side: { paddingLeft: 10, borderLeftWidth: 4 },
  texts: { flex: 1, gap: 3 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  sideName: { fontSize: 11, fontWeight: '700', letterSpacing: 0.6, color: text.secondary },
  badge: {
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 10,
    fontWeight: '700',
    textTransform: 'uppercase',
  },
  override: { color: '#047857', backgroundColor: '#D1FAE5' },
  fromCategory: { color: '#7C3AED', backgroundColor: '#EDE9FE' },
  account: { fontSize: 14, fontWeight: '500', color: text.primary },
  awaited: { fontStyle: 'italic', color: '#D97706' },
  amount: { fontSize: 14, fontWeight: '700' },
  warning: { gap: 4, borderColor: AMBER, backgroundColor: '#FEF3C7' },
  warningTitle: { fontSize: 14, fontWeight: '700', color: '#92400E' },
  warningText: { fontSize: 13, lineHeight: 18, color: '#92400E' },
});
