import { route } from '@/app/navigation/route';
import type { PaymentDirection } from './payments/paymentFilters';
import type { Mode } from './record/categories';

/** The receipt that an invoice asks for. */
export interface ReceiptPrefill {
  customerId?: string | null;
  salesOrderId?: string | null;
  /** The invoice to pay, where no order leads to it. */
  invoiceId?: string;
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

export const financeRoutes = {
  FinanceHub: route({ screen: () => require('./hub/FinanceScreen').FinanceScreen }),
  /** A notification names its payment, but the list opens whole. */
  Payments: route<{ initialDirection?: PaymentDirection; paymentId?: string } | undefined>({
    screen: () => require('./payments/PaymentsScreen').PaymentsScreen,
  }),
  Expenses: route({ screen: () => require('./expenses/ExpensesScreen').ExpensesScreen }),
  RecordPayment: route<({ mode?: Mode; prefill?: ReceiptPrefill } & BillPrefill) | undefined>({
    opens: 'modal',
    screen: () => require('./record/RecordPaymentScreen').RecordPaymentScreen,
  }),
};
