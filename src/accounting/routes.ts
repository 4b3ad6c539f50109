import { type PeriodParams, route } from '@/app/route';

export const accountingRoutes = {
  Transactions: route(),
  Invoices: route<PeriodParams>(),
  InvoiceDetail: route<{ invoiceId: string }>(),
};
