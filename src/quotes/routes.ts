import { type PeriodParams, route } from '@/app/route';

export const quotesRoutes = {
  Quotes: route<PeriodParams>({ screen: () => require('./QuotesScreen').QuotesScreen }),
  QuoteDetail: route<{ quoteId: string }>({
    screen: () => require('./QuoteDetailScreen').QuoteDetailScreen,
  }),
  QuoteForm: route<{ quoteId?: string } | undefined>({
    screen: () => require('./QuoteFormScreen').QuoteFormScreen,
  }),
  Orders: route<PeriodParams>({ screen: () => require('./OrdersScreen').OrdersScreen }),
  OrderDetail: route<{ orderId: string }>({
    screen: () => require('./OrderDetailScreen').OrderDetailScreen,
  }),
};
