import { route } from '@/app/navigation/route';
import type { PaymentDirection } from './payments/paymentFilters';
import type { Mode } from './record/categories';

/** The receipt that an invoice asks for. One of a walk-in without a name has no customer. */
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

/** The payment that a vendor bill asks for. */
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
  /** A notification names its payment, but the list opens whole. */
  Payments: route<{ initialDirection?: PaymentDirection; paymentId?: string } | undefined>({
    screen: () => require('./payments/PaymentsScreen').PaymentsScreen,
  }),
  Expenses: route({ screen: () => require('./expenses/ExpensesScreen').ExpensesScreen }),
  RecordPayment: route<({ mode?: Mode } & PaymentPurpose) | undefined>({
    opens: 'modal',
    screen: () => require('./record/RecordPaymentScreen').RecordPaymentScreen,
  }),
};
