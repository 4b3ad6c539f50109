import { route } from '@/app/navigation/route';

export const financeRoutes = {
  FinanceHub: route(),
  Payments: route<{ initialDirection?: string } | undefined>(),
  Expenses: route(),
  RecordPayment: route<{ mode?: string; prefill?: object } | undefined>({ opens: 'modal' }),
};
