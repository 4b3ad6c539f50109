import { route } from '@/app/route';

export interface CheckoutParams {
  bucketItems: readonly object[];
  totals: object;
  sessionId?: string;
  customerName?: string;
  customerId?: string;
}

export const salesRoutes = {
  SalesBucket: route(),
  CustomerSelect: route({ opens: 'modal' }),
  Checkout: route<CheckoutParams>(),
  CustomProduct: route(),
};
