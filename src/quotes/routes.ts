import { type PeriodParams, route } from '@/app/navigation/route';

export const quotesRoutes = {
  Quotes: route<PeriodParams>({ screen: () => require('./list/QuotesScreen').QuotesScreen }),
  QuoteDetail: route<{ quoteId: string }>({
    screen: () => require('./detail/QuoteDetailScreen').QuoteDetailScreen,
  }),
  QuoteForm: route<{ quoteId?: string } | undefined>({
    screen: () => require('./form/QuoteFormScreen').QuoteFormScreen,
  }),
  /** Notifications send an order's id, which the list doesn't use. */
  Orders: route<(PeriodParams & { orderId?: string }) | undefined>({
    screen: () => require('./orders/OrdersScreen').OrdersScreen,
  }),
  OrderDetail: route<{ orderId: string }>({
    screen: () => require('./orders/OrderDetailScreen').OrderDetailScreen,
  }),
};
