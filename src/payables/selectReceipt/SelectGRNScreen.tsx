import { useState } from 'react';
import { Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { GREEN } from '@/ui/cards/inks';
import { LookBadge } from '@/ui/cards/LookBadge';
import { SearchField } from '@/ui/fields/SearchField';
import { Card } from '@/ui/kit';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { formatShortDate } from '@/ui/time/dates';
import { counted, occursIn } from '@/ui/words';
import { BILLS, type BillableReceipt, getGRNsForBilling } from '../bills/billReads';
import { tinted } from '../list/billLooks';
import { CreateBillSheet } from './CreateBillSheet';

/** The approved goods receipts that wait for their bill. */
export function SelectGRNScreen() {
  const { companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  const receipts = useRead({
    question: [BILLS, 'receipts', companyId],
    read: () => getGRNsForBilling(companyId),
    enabled: !!companyId,
    logAs: 'Error loading goods receipts:',
  });
  const [text, setText] = useState('');
  const [chosen, setChosen] = useState<{ receipt: BillableReceipt; isOpen: boolean }>();
  const close = (id: string) =>
    setChosen((now) => (now?.receipt.id === id ? { ...now, isOpen: false } : now));
  const { data } = receipts;
  const wanted = text.toLowerCase();
  const shown = (data ?? []).filter(({ grn_number, supplier, purchase_order }) =>
    occursIn(wanted, grn_number, supplier?.name, purchase_order?.po_number),
  );

  return (
    <FloatingScreen
      title="Select GRN"
      subtitle={data && `${counted(data.length, 'approved GRN')} available`}
      onBack={leave}
    >
      {(frame) => (
        <>
          <ReadList
            frame={frame}
            read={receipts}
            data={shown}
            renderItem={({ item }) => (
              <ReceiptCard receipt={item} onPress={() => setChosen({ receipt: item, isOpen: true })} />
            )}
            head={
              <SearchField
                accessibilityLabel="Search receipts"
                placeholder="Search GRN, vendor, PO..."
                value={text}
                onChangeText={setText}
                containerStyle={[cardStyles.search, cardStyles.listed]}
              />
            }
            empty={
              <Notice
                icon="cube-outline"
                title="No GRNs Available"
                message="All approved Goods Receipts have been billed, or no GRNs are approved yet."
                actionLabel="Go Back"
                onAction={leave}
              />
            }
            failedTitle="Couldn't load goods receipts"
          />
          {chosen && (
            // Stays mounted when it is closed, so the typed details are still there when the same receipt is opened again.
            <CreateBillSheet
              key={chosen.receipt.id}
              companyId={companyId}
              receipt={chosen.receipt}
              visible={chosen.isOpen}
              onClose={() => close(chosen.receipt.id)}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

function ReceiptCard({ receipt, onPress }: { receipt: BillableReceipt; onPress: () => void }) {
  const order = receipt.purchase_order;
  return (
    <Card onPress={onPress} style={cardStyles.listed}>
      <View style={cardStyles.heading}>
        <View style={cardStyles.shrink}>
          <Text style={cardStyles.title}>{receipt.grn_number}</Text>
          {order?.po_number ? <Text style={cardStyles.small}>PO: {order.po_number}</Text> : null}
        </View>
        <LookBadge look={tinted('Ready to Bill', 'check', GREEN)} />
      </View>
      <IconFact icon="feather:truck">{receipt.supplier?.name || 'Unknown Vendor'}</IconFact>
      <View style={cardStyles.spread}>
        <IconFact icon="feather:calendar">{formatShortDate(receipt.receipt_date)}</IconFact>
        {receipt.total_amount ? (
          <Text style={cardStyles.strong}>{formatCurrency(receipt.total_amount)}</Text>
        ) : null}
      </View>
      <IconFact icon="feather:chevron-right" color={theme.colors.brand.primary}>
        Tap to create bill
      </IconFact>
    </Card>
  );
}
