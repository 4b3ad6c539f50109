import { useCallback, useDeferredValue, useMemo, useRef, useState } from 'react';
import { tenantToday } from '@/app/company/tenantClock';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { SearchField } from '@/ui/fields/SearchField';
import { FilterChips } from '@/ui/list/FilterChips';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { BILLS, getVendorBillById, getVendorBills, type VendorBillDetail } from '../bills/billReads';
import { VendorBillDetailModal } from '../detail/VendorBillDetailModal';
import { BillCard } from './BillCard';
import { type BillTab, filterBills, summarise } from './billList';
import { CreateOptions } from './CreateOptions';

/** The list of supplier bills. All are read at once, so searching needs no request. */
export function VendorBillsScreen() {
  const { companyId = '' } = useAuth();
  const bills = useRead({
    question: [BILLS, companyId],
    read: () => getVendorBills(companyId),
    enabled: !!companyId,
    logAs: 'Error loading vendor bills:',
  });
  const { selected, open, close } = useOpenBill();
  const [text, setText] = useState('');
  const [tab, setTab] = useState<BillTab>('all');
  const [isCreating, setCreating] = useState(false);
  const create = () => setCreating(true);
  const search = useDeferredValue(text);
  const { data } = bills;
  const today = tenantToday();
  const { tabs, unpaid, due } = useMemo(() => summarise(data ?? [], today), [data, today]);
  const shown = useMemo(() => filterBills(data ?? [], today, tab, search), [data, today, tab, search]);

  return (
    <FloatingScreen
      title="Vendor Bills"
      subtitle={data && `${unpaid} unpaid • ${formatCurrency(due)} due`}
      actions={<FloatingHeaderAction icon="add" label="Create vendor bill" onPress={create} />}
    >
      {(frame) => (
        <>
          <ReadList
            frame={frame}
            read={bills}
            initialNumToRender={5}
            data={shown}
            renderItem={({ item }) => <BillCard bill={item} today={today} onOpen={open} />}
            head={
              <>
                <SearchField
                  accessibilityLabel="Search bills"
                  placeholder="Search bills, vendors..."
                  value={text}
                  onChangeText={setText}
                  containerStyle={cardStyles.search}
                />
                <FilterChips chips={tabs} selected={tab} withZeros={!!data} onSelect={setTab} />
              </>
            }
            empty={
              <Notice
                icon="document-text-outline"
                title="No Vendor Bills"
                message="Scan a supplier invoice or create from a Goods Receipt"
                actionLabel="Create Vendor Bill"
                onAction={create}
              />
            }
            failedTitle="Couldn't load vendor bills"
          />
          <CreateOptions visible={isCreating} onClose={() => setCreating(false)} />
          {selected && (
            <VendorBillDetailModal
              key={selected.id}
              visible
              bill={selected}
              onClose={() => close(selected)}
              onRefresh={bills.retry}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

/** Opens a bill's details in a sheet. They are read at each tap; when several bills were tapped, the last one is shown. */
function useOpenBill() {
  const navigation = useAppNavigation();
  const [selected, setSelected] = useState<VendorBillDetail | null>(null);
  const taps = useRef(0);
  const open = useCallback(
    async (billId: string) => {
      const tap = ++taps.current;
      const bill = await getVendorBillById(billId).catch(console.error);
      if (tap !== taps.current || !navigation.isFocused()) return;
      if (bill) setSelected(bill);
      else showAlert('Error', 'Failed to load bill details');
    },
    [navigation],
  );
  const close = (bill: VendorBillDetail) => setSelected((shown) => (shown === bill ? null : shown));
  return { selected, open, close };
}
