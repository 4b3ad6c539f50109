/*
 * Draws one ledger line as a pressable card. The row arrives ready for display, and the card
 * leaves out the parts that have no value, such as the account code, narration, party or source
 * document. It is memoized, so a long list redraws a card when its entry or its press handler
 * changes, not on each render of the screen.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatShortDate } from '@/ui/time/dates';
import { AccountCode } from './AccountCode';
import { DIRECTION_LOOK, JOURNAL_STATUS_LOOK } from './ledgerLook';
import type { LedgerRow } from './ledgerRows';

interface LedgerEntryCardProps {
  entry: LedgerRow;
  /**
   * Receives the whole entry, so one handler can serve all cards. Pass a stable function: a new
   * one on each render would make the memo useless.
   */
  onPress: (entry: LedgerRow) => void;
}

/** One line of a journal: the account it moves, for whom and why, and by how much. */
export const LedgerEntryCard = memo(function LedgerEntryCard({ entry, onPress }: LedgerEntryCardProps) {
  // Posted is the ordinary case and gets no badge, which makes a draft or reversed line stand out.
  const { direction, status, party_name, sourceDocument } = entry;
  // The badge and the amount take their colour from this one look, so they can't disagree. There
  // is no fallback here: the row's direction must be a key of DIRECTION_LOOK.
  const look = DIRECTION_LOOK[direction];
  return (
    <Card elevated onPress={() => onPress(entry)} style={styles.card}>
      <View style={styles.row}>
        <View style={styles.journal}>
          <Text style={styles.number}>{entry.journal_number}</Text>
          <Text style={styles.muted}>{formatShortDate(entry.transaction_date)}</Text>
        </View>
        {status !== 'posted' && <LookBadge look={JOURNAL_STATUS_LOOK[status]} />}
      </View>
      <View style={styles.account}>
        {entry.account_code ? <AccountCode code={entry.account_code} /> : null}
        <Text numberOfLines={1} style={styles.accountName}>
          {entry.account_name}
        </Text>
      </View>
      {entry.narration && (
        <Text numberOfLines={2} style={styles.narration}>
          {entry.narration}
        </Text>
      )}
      {(party_name || sourceDocument) && (
        <View style={styles.facts}>
          {party_name && <IconFact icon="feather:user">{party_name}</IconFact>}
          {sourceDocument && <IconFact icon="feather:file-text">{sourceDocument}</IconFact>}
        </View>
      )}
      <View style={styles.row}>
        <LookBadge look={look} />
        <Text style={[styles.amount, { color: look.color }]}>{formatCurrency(entry.amount)}</Text>
      </View>
    </Card>
  );
});

/**
 * The account name takes the width the code chip leaves and is cut to one line, so a long name
 * can't push the chip out of the card.
 */
const styles = StyleSheet.create({
  card: { gap: 8, marginTop: 12, marginHorizontal: 16, padding: 14 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  journal: { flex: 1, gap: 1 },
  number: {
    fontSize: 13,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
    fontVariant: ['tabular-nums'],
  },
  muted: { fontSize: 12, color: theme.colors.text.secondary },
  account: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  accountName: {
    flex: 1,
    fontSize: 15,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  narration: { fontSize: 13, lineHeight: 18, color: theme.colors.text.secondary },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 14, rowGap: 4 },
  amount: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.bold,
    fontVariant: ['tabular-nums'],
  },
});
