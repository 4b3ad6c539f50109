import { type PeriodParams, route } from '@/app/route';

export const accountingRoutes = {
  Transactions: route({ screen: () => require('./screens/TransactionsScreen').TransactionsScreen }),
  Invoices: route<PeriodParams>({ screen: () => require('./screens/InvoicesScreen').InvoicesScreen }),
  InvoiceDetail: route<{ invoiceId: string }>({
    screen: () => require('./screens/InvoiceDetailScreen').InvoiceDetailScreen,
  }),
};
