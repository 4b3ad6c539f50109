import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { NotReady } from '@/ui/read/ReadView';
import { FloatingScreen, type ScreenFrame } from '@/ui/screen/FloatingScreen';
import type { PaymentPurpose } from '../routes';
import { type Mode, PAYMENT_CATEGORIES, RECEIPT_CATEGORIES } from './categories';
import { CategoryGrid } from './fields/CategoryGrid';
import { EntryFields } from './fields/EntryFields';
import { ModeSwitch } from './fields/ModeSwitch';
import { SubmitBar } from './fields/SubmitBar';
import { useEntry } from './useEntry';
import { type PickerLists, type ReferenceData, useReferences } from './useReferences';

/** Records one receipt or payment. */
export function RecordPaymentScreen() {
  const { mode: opensIn, ...purpose } = useRouteParams('RecordPayment') ?? {};
  const { companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  const [mode, setMode] = useState<Mode>(
    opensIn === 'payment' || purpose.vendorBillId ? 'payment' : 'receipt',
  );
  const { reference, lists } = useReferences(companyId, purpose);

  return (
    <FloatingScreen
      title={reference.data && mode === 'receipt' ? 'Record Receipt' : 'Record Payment'}
      onBack={leave}
    >
      {(frame) => (
        <View style={[styles.fill, { paddingTop: frame.contentInset.paddingTop }]}>
          {reference.status === 'ready' ? (
            <EntryForm
              key={companyId}
              reference={reference.data}
              {...{ companyId, lists, purpose, mode, setMode, frame }}
            />
          ) : (
            <NotReady read={reference} loading="Loading..." failedTitle="Couldn't load the accounts" />
          )}
        </View>
      )}
    </FloatingScreen>
  );
}

interface EntryFormProps {
  companyId: string;
  reference: ReferenceData;
  lists: PickerLists;
  purpose: PaymentPurpose;
  mode: Mode;
  setMode: (mode: Mode) => void;
  frame: ScreenFrame;
}

function EntryForm({ companyId, reference, lists, purpose, mode, setMode, frame }: EntryFormProps) {
  const entry = useEntry(companyId, reference, purpose);
  const { category } = entry.form;
  // Salespeople and purchasers come here from an invoice or a bill, and must not see what their colleagues earn.
  const paysSalaries = useAccess().canView('RecordPayment', 'Payments', 'Expenses', 'FinanceHub');
  const categories = mode === 'receipt' ? RECEIPT_CATEGORIES : PAYMENT_CATEGORIES;
  const switchTo = (next: Mode) => {
    setMode(next);
    entry.clearCategory();
  };
  return (
    <>
      <ModeSwitch mode={mode} onSelect={switchTo} />
      <ScrollView
        {...frame.scrollProps}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.form}
      >
        {category ? (
          <EntryFields entry={entry} category={category} lists={lists} />
        ) : (
          <CategoryGrid
            categories={categories.filter(({ requiresEmployee }) => !requiresEmployee || paysSalaries)}
            onSelect={entry.handleCategorySelect}
          />
        )}
      </ScrollView>
      <SubmitBar entry={entry} />
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  form: { gap: 18, padding: 16, paddingBottom: 32 },
});
