/*
 * Maps each accounting route name to its parameters and to a getter that requires the screen's
 * module only when called.
 */
import { type PeriodParams, route } from '@/app/navigation/route';

export const accountingRoutes = {
  Transactions: route({ screen: () => require('./ledger/TransactionsScreen').TransactionsScreen }),
  Invoices: route<PeriodParams>({ screen: () => require('./invoiceList/InvoicesScreen').InvoicesScreen }),
  InvoiceDetail: route<{ invoiceId: string }>({
    screen: () => require('./invoiceDetail/InvoiceDetailScreen').InvoiceDetailScreen,
  }),
};
