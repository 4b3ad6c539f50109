import { route } from '@/app/navigation/route';
import type { PaymentDirection } from './payments/paymentFilters';
import type { Mode } from './record/categories';

/** Fills the form with the receipt for an invoice. A walk-in's invoice has no customer. */
export interface ReceiptPrefill {
  invoiceId?: string;
  customerId?: string | null;
  salesOrderId?: string | null;
  /** The legal entity that issued the invoice. */
  businessUnitId?: string | null;
  amount?: number;
  reference?: string;
  description?: string;
}

/** Fills the form with the payment of a vendor bill. */
export interface BillPrefill {
  vendorBillId?: string;
  billNumber?: string;
  supplierId?: string | null;
  amount?: number;
}

/** What the payment form is opened for: an invoice to collect, a bill to pay, or neither. */
export type PaymentPurpose = { prefill?: ReceiptPrefill } & BillPrefill;

export const financeRoutes = {
  FinanceHub: route({ screen: () => require('./hub/FinanceScreen').FinanceScreen }),
  /** Notifications pass the payment's id, which the list doesn't use. */
  Payments: route<{ initialDirection?: PaymentDirection; paymentId?: string } | undefined>({
    screen: () => require('./payments/PaymentsScreen').PaymentsScreen,
  }),
  Expenses: route({ screen: () => require('./expenses/ExpensesScreen').ExpensesScreen }),
  RecordPayment: route<({ mode?: Mode } & PaymentPurpose) | undefined>({
    opens: 'modal',
    screen: () => require('./record/RecordPaymentScreen').RecordPaymentScreen,
  }),
};
