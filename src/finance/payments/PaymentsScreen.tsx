import { useState } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { countOfRows } from '@/ui/list/countOfRows';
import { FilterPill } from '@/ui/list/FilterPill';
import { Notice } from '@/ui/notices/Notice';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { TransactionList } from '../TransactionList';
import { PaymentCard } from './PaymentCard';
import { PaymentFilterSheet } from './PaymentFilterSheet';
import { PaymentSheet } from './PaymentSheet';
import { PaymentTotals } from './PaymentTotals';
import { filterWords } from './paymentChoices';
import type { PaymentListItem } from './paymentRows';
import { usePayments } from './usePayments';

/** What came in and went out, newest first. */
export function PaymentsScreen() {
  const leave = useLeaveScreen();
  const navigation = useAppNavigation();
  const { search, field, open: openSearch } = useHeaderSearch('Search number, reference, party...');
  const { choices, choose, list, stats } = usePayments(search);
  const [filtering, setFiltering] = useState(false);
  const [opened, setOpened] = useState<PaymentListItem | null>(null);
  const filtered = filterWords(choices);
  const none = filtered ? 'No transactions match your filters' : 'No payments recorded yet';

  return (
    <FloatingScreen
      title="Payments"
      subtitle={countOfRows('transactions', list, stats.data?.total_count, !!(filtered || search))}
      onBack={leave}
      searchField={field}
      actions={
        <>
          <FloatingHeaderAction icon="search" label="Search payments" onPress={openSearch} />
          <FilterPill text={filtered || 'Filter'} active={!!filtered} onPress={() => setFiltering(true)} />
        </>
      }
    >
      {(frame) => (
        <>
          <TransactionList
            what="payments"
            {...{ frame, list, stats }}
            summary={
              <PaymentTotals
                stats={stats.data}
                period={choices.period}
                onShowPending={() => choose({ status: 'pending' })}
              />
            }
            renderCard={(item) => <PaymentCard item={item} onOpen={setOpened} />}
            empty={
              <Notice
                icon="card-outline"
                title="No Payments"
                message={search ? 'Try a different search term' : none}
              />
            }
            add={{
              label: 'Record a receipt or payment',
              onPress: () => navigation.navigate('RecordPayment'),
            }}
          />
          <PaymentFilterSheet
            visible={filtering}
            onClose={() => setFiltering(false)}
            choices={choices}
            onChoose={choose}
            stats={stats.data}
          />
          {opened && <PaymentSheet item={opened} onClose={() => setOpened(null)} />}
        </>
      )}
    </FloatingScreen>
  );
}
