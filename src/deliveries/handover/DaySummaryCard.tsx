import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { SheetHandle } from '@/ui/asking/BottomSheet';
import { DoneDialog } from '@/ui/asking/Dialog';
import { Figure } from '@/ui/cards/DetailCard';
import { Tally } from '@/ui/cards/Tally';
import { Button } from '@/ui/kit';
import { counted } from '@/ui/words';
import { layout, texts } from '../styles';
import type { CashByMethodEntry } from './daysCash';
import type { HandoverNotice } from './handover';
import { useHandover } from './useHandover';

interface DaySummaryCardProps {
  deliveredCount: number;
  failedCount: number;
  pendingSyncCount: number;
  /** What the user collected today, and what of it no cashier has taken yet. */
  cashByMethod: CashByMethodEntry[];
  cashHeld: CashByMethodEntry[];
  currency: string;
  companyId: string;
  driverId: string;
  driverName: string;
}

export const pendingSyncText = (count: number) => `${counted(count, 'delivery', 'deliveries')} pending sync`;

const totalOf = (entries: CashByMethodEntry[]) => roundedSumBy(entries, ({ amount }) => amount);

export function DaySummaryCard({
  deliveredCount,
  failedCount,
  pendingSyncCount,
  cashByMethod,
  cashHeld,
  ...driver
}: DaySummaryCardProps) {
  const [shown, setShown] = useState(false);
  const collected = totalOf(cashByMethod);
  const held = totalOf(cashHeld);
  const { reference, notice, tellCashiers } = useHandover({ ...driver, held, collected });

  function open() {
    setShown(true);
    void tellCashiers();
  }

  return (
    <>
      <SheetHandle />
      <Text accessibilityRole="header" style={texts.heading}>
        Day Summary
      </Text>
      <View style={layout.row}>
        <Tally
          label="Delivered"
          value={deliveredCount}
          color={texts.good.color}
          background={layout.box.backgroundColor}
        />
        <Tally
          label="Failed"
          value={failedCount}
          color={texts.bad.color}
          background={layout.box.backgroundColor}
        />
      </View>
      {pendingSyncCount > 0 && (
        <Text style={[texts.strong, texts.due]}>{pendingSyncText(pendingSyncCount)}</Text>
      )}
      <View style={layout.box}>
        <Figure strong label="Cash collected today" amount={collected} />
        {cashByMethod.length ? (
          <Amounts entries={cashByMethod} />
        ) : (
          <Text style={texts.body}>No cash collected today</Text>
        )}
        {held < collected && <Figure sum less label="Already settled" amount={collected - held} />}
      </View>
      <Button title="Hand over cash" size="lg" disabled={!held} onPress={open} />
      {notice && held > 0 && (
        <Pressable accessibilityRole="button" hitSlop={8} onPress={open} style={styles.link}>
          <Text style={[texts.strong, texts.link]}>{'View handover reference · '}</Text>
          <Text style={[texts.strong, texts.link]}>{reference}</Text>
        </Pressable>
      )}

      {shown && (
        <DoneDialog title="Cash Handover" onClose={() => setShown(false)}>
          <Text selectable style={[texts.figure, texts.centred]}>
            {reference}
          </Text>
          <View style={layout.box}>
            <View style={layout.apart}>
              <Text style={texts.title}>Total</Text>
              <Text style={texts.heading}>{formatCurrency(held)}</Text>
            </View>
            <Amounts entries={cashHeld} />
          </View>
          <Text style={[texts.body, texts.centred]}>Show this to the cashier</Text>
          {pendingSyncCount > 0 && (
            <Text style={[texts.strong, texts.due, texts.centred]}>
              Cash pending sync reaches the cashier’s list once this phone is online. Please record no receipt
              for it.
            </Text>
          )}
          <NoticeStatus notice={notice} />
          <Button title="Done" onPress={() => setShown(false)} />
        </DoneDialog>
      )}
    </>
  );
}

const Amounts = ({ entries }: { entries: CashByMethodEntry[] }) =>
  entries.map(({ method, label, amount }) => <Figure key={method} label={label} amount={amount} />);

function NoticeStatus({ notice }: { notice?: HandoverNotice | 'notifying' }) {
  if (typeof notice !== 'object')
    return (
      <View style={layout.centred}>
        <ActivityIndicator />
        <Text style={texts.body}>Notifying the cashier…</Text>
      </View>
    );
  if (notice.sent)
    return (
      <Text
        style={[texts.strong, texts.good, texts.centred]}
      >{`Cashier notified (${notice.recipientCount})`}</Text>
    );
  return (
    <Text style={[texts.small, texts.centred]}>
      Could not notify the cashier automatically — show this reference in person.
    </Text>
  );
}

const styles = StyleSheet.create({
  /** Where the line is too short the reference goes below, whole. */
  link: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
});
