import { memo } from 'react';
import { Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { AMBER, BLUE, GREEN, RED } from '@/ui/cards/inks';
import { Labelled } from '@/ui/cards/Labelled';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { formatShortDate } from '@/ui/time/dates';
import type { VendorBillListEntry } from '../bills/billReads';
import { balanceOf, isLate, statusOn } from './billList';
import { matchLook, sourceLook, statusLook, tinted } from './billLooks';

interface BillCardProps {
  bill: VendorBillListEntry;
  today: string;
  onOpen: (billId: string) => void;
}

export const BillCard = memo(function BillCard({ bill, today, onOpen }: BillCardProps) {
  const status = statusOn(today, bill);
  const late = isLate(today, bill) ? RED : undefined;
  const source = sourceLook(bill);
  const match = matchLook(bill);
  const money = (amount: number) => formatCurrency(amount, bill.currency);
  return (
    <Card onPress={() => onOpen(bill.id)} style={cardStyles.listed}>
      <View style={cardStyles.heading}>
        <View style={cardStyles.shrink}>
          <Text style={cardStyles.title}>{bill.bill_number}</Text>
          {bill.supplier_invoice_number ? (
            <Text style={cardStyles.small}>Ref: {bill.supplier_invoice_number}</Text>
          ) : null}
        </View>
        <LookBadge look={statusLook(status)} />
      </View>
      <View style={cardStyles.spread}>
        <IconFact icon="feather:truck">{bill.supplier_name || 'Unknown Vendor'}</IconFact>
        {source && <LookBadge look={source} />}
      </View>
      <View style={cardStyles.wrap}>
        <Labelled label="Total" value={money(bill.total_amount)} />
        {bill.amount_paid > 0 && <Labelled label="Paid" value={money(bill.amount_paid)} color={GREEN} />}
        <Labelled label="Balance" value={money(balanceOf(bill))} color={late ?? AMBER} />
      </View>
      <View style={cardStyles.wrap}>
        <IconFact icon="feather:calendar">{formatShortDate(bill.bill_date)}</IconFact>
        {bill.due_date ? (
          <IconFact icon="feather:clock" color={late}>
            Due: {formatShortDate(bill.due_date)}
          </IconFact>
        ) : null}
        {bill.grn_number ? <LookBadge look={tinted(`GRN: ${bill.grn_number}`, 'link', BLUE)} /> : null}
      </View>
      {match && (
        <IconFact icon={`feather:${match.icon}`} color={match.color}>
          {match.line}
        </IconFact>
      )}
    </Card>
  );
});
