import { type PeriodParams, route } from '@/app/route';

export const quotesRoutes = {
  Quotes: route<PeriodParams>(),
  QuoteDetail: route<{ quoteId: string }>(),
  QuoteForm: route<{ quoteId?: string } | undefined>(),
  Orders: route<PeriodParams>(),
  OrderDetail: route<{ orderId: string }>(),
};
