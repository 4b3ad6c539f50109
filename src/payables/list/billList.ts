import { roundToCoin } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { occursIn } from '@/ui/words';
import type { VendorBillListEntry } from '../bills/billReads';
import type { VendorBillRecord, VendorBillStatus } from '../records';

export const isPayable = ({ status }: VendorBillRecord) => ['unpaid', 'partial', 'overdue'].includes(status);

export const balanceOf = (bill: VendorBillRecord) => roundToCoin(bill.total_amount - bill.amount_paid);

/** Whether its due date has passed. A bill that still waits for approval has to be paid in time as well. */
export const isLate = (today: string, { status, due_date }: VendorBillRecord) =>
  status !== 'paid' && status !== 'cancelled' && !!due_date && due_date < today;

/**
 * The status to show. "Overdue" is never stored: a bill with something left to pay is overdue from the day after its due date.
 */
export const statusOn = (today: string, bill: VendorBillRecord): VendorBillStatus =>
  isPayable(bill) && isLate(today, bill) ? 'overdue' : bill.status;

const TABS = { all: 'All', unpaid: 'Unpaid', overdue: 'Overdue', pending_approval: 'Pending', paid: 'Paid' };
export type BillTab = keyof typeof TABS;

export function filterBills(bills: VendorBillListEntry[], today: string, tab: BillTab, search = '') {
  const wanted = search.toLowerCase();
  return bills.filter(
    (bill) =>
      (tab === 'all' || statusOn(today, bill) === tab) &&
      (!wanted || occursIn(wanted, bill.bill_number, bill.supplier_name, bill.supplier_invoice_number)),
  );
}

/** The figures above the list, for all bills and not only those found by a search. */
export function summarise(bills: VendorBillListEntry[], today: string) {
  const count = (tab: BillTab) => filterBills(bills, today, tab).length;
  return {
    tabs: (Object.keys(TABS) as BillTab[]).map((key) => ({ key, label: TABS[key], count: count(key) })),
    unpaid: count('unpaid') + count('overdue'),
    due: roundedSumBy(bills.filter(isPayable), balanceOf),
  };
}
