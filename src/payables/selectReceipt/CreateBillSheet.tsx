import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { FullSheet } from '@/ui/asking/FullSheet';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { BLUE } from '@/ui/cards/inks';
import { TextField } from '@/ui/fields/TextField';
import { Button, Card } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { useSingleRun } from '@/ui/useSingleRun';
import { barButtons } from '../barButtons';
import { askWhetherBilled } from '../billing/askWhetherBilled';
import { createVendorBillFromGRN } from '../billing/billFromReceipt';
import { earlierBillsForReceipt } from '../billing/earlierBills';
import { tieReceipt } from '../billing/tieToBill';
import { withRefusals } from '../bills/billJournal';
import { BILLS, type BillableReceipt } from '../bills/billReads';
import { dateFault } from '../typedDate';

const MATCH_LINES: Readonly<Record<string, string>> = {
  matched: '✅ 3-Way Match: All documents match!',
  mismatch: '⚠️ Mismatch detected - review required',
};

interface CreateBillSheetProps {
  companyId: string;
  receipt: BillableReceipt;
  visible: boolean;
  onClose: () => void;
}

/** Asks for the supplier's invoice details and bills the receipt. */
export function CreateBillSheet({ companyId, receipt, visible, onClose }: CreateBillSheetProps) {
  const leave = useLeaveScreen();
  const [number, setNumber] = useState('');
  const [date, setDate] = useState('');
  const [notes, setNotes] = useState('');
  const [dateError, setDateError] = useState<string>();

  const { record } = useNewRecord();
  const [handleCreateBill, saving] = useSingleRun(async () => {
    if (dateFault(date)) return setDateError(dateFault(date));
    try {
      const earlier = await askWhetherBilled(await earlierBillsForReceipt(receipt), {
        what: receipt.grn_number,
        no: `No, create a bill for ${formatCurrency(receipt.total_amount)}`,
        worth: receipt.total_amount,
      });
      if (!earlier) return;
      if (earlier.bill) {
        await tieReceipt(receipt, earlier.bill).finally(() => void readAgain([BILLS]));
        return onClose();
      }
    } catch (error) {
      return tellFailure(error, 'Error');
    }
    const given = {
      goods_receipt_id: receipt.id,
      supplier_invoice_number: number || undefined,
      supplier_invoice_date: date || undefined,
      notes: notes || undefined,
    };
    await record({
      what: `the bill for ${receipt.grn_number}`,
      write: (id) => createVendorBillFromGRN(companyId, given, id),
      saved(bill) {
        const match = MATCH_LINES[bill.match_status] ?? '📋 Partial match - some items may need review';
        const message = `Vendor Bill ${bill.bill_number} created successfully.\n\n${match}`;
        showAlert('Bill Created', withRefusals(message, bill.refused), [
          { text: 'View Bill', onPress: leave },
          { text: 'Done', onPress: leave },
        ]);
        onClose();
      },
    });
    void readAgain([BILLS]);
  });

  return (
    <FullSheet {...{ visible, onClose }} title="Create Vendor Bill">
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={cardStyles.page}>
        <Card elevated style={cardStyles.row}>
          <Feather name="package" size={28} color={BLUE} />
          <View style={cardStyles.fill}>
            <Text style={cardStyles.title}>{receipt.grn_number}</Text>
            <Text style={cardStyles.detail}>{receipt.supplier?.name}</Text>
            {receipt.total_amount ? (
              <Text style={cardStyles.strong}>Est. Amount: {formatCurrency(receipt.total_amount)}</Text>
            ) : null}
          </View>
        </Card>
        <DetailCard title="Supplier Invoice Details (Optional)">
          <TextField
            label="Supplier Invoice Number"
            placeholder="e.g., INV-2026-001"
            value={number}
            onChangeText={setNumber}
          />
          <TextField
            label="Supplier Invoice Date"
            placeholder="YYYY-MM-DD"
            value={date}
            error={dateError}
            onChangeText={(text) => {
              setDate(text.trim());
              setDateError(undefined);
            }}
          />
          <TextField
            multiline
            label="Notes"
            placeholder="Any additional notes..."
            value={notes}
            onChangeText={setNotes}
          />
        </DetailCard>
        <IconFact icon="feather:info">
          A vendor bill will be created with line items from the GRN. 3-way matching will be performed
          automatically.
        </IconFact>
      </ScrollView>
      <BottomActionBar>
        <View style={cardStyles.row}>
          <Button title="Cancel" variant="secondary" onPress={onClose} style={barButtons.side} />
          <Button
            title="Create Bill"
            icon="feather:file-plus"
            loading={saving}
            onPress={handleCreateBill}
            style={barButtons.main}
          />
        </View>
      </BottomActionBar>
    </FullSheet>
  );
}
