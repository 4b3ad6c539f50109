import { useEffect } from 'react';
import { AppState } from 'react-native';
import type { Finisher } from '../backend/once/owedWork';
import { watchOwedWork } from '../backend/once/watchOwedWork';
import { useAppSelector } from '../store';

/** Who finishes each kind of work. Loaded only when some is owed. */
const FINISHERS: Record<string, Finisher> = {
  proof: (work) => require('@/deliveries/proof/podQueue').finishProof(work),
  cash: (work) => require('@/deliveries/completion/completeOnline').finishCash(work),
  posting: (work) => require('@/accounting/posting/attempts').settlePosting(work),
  bill: (work) => require('@/payables/billing/writeBill').settleBill(work),
  billJournal: (work) => require('@/payables/bills/billJournal').settleBillJournal(work),
  billPayment: (work) => require('@/payables/bills/billPayments').settleBillPayment(work),
  receipt: (work) => require('@/purchasing/wizard/brokenRun').settleBrokenRun(work),
  stock: (work) => require('@/inventory/stock/booking').settleStock(work),
};

/** While a company is signed in: finishes what a gap in the network or the end of the app has left undone for it. */
export function useOwedWork() {
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  useEffect(() => {
    if (!companyId) return;
    const watch = watchOwedWork(FINISHERS);
    const foreground = AppState.addEventListener('change', (state) => state === 'active' && watch.lookNow());
    return () => {
      foreground.remove();
      watch.stop();
    };
  }, [companyId]);
}
