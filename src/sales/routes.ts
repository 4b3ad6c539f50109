/*
 * Maps the sales screens to their routes and the parameters they take. Each screen is required
 * inside a function, so its module loads when that function is called and not with this table. The
 * imports of parameter types are erased and load nothing.
 */
import { route } from '@/app/navigation/route';
import type { BucketItem } from './cart/bucketItems';
import type { SaleCustomer } from './saleCustomer';
import type { SessionStartInput } from './sessions/sessionRecords';

interface CheckoutParams extends Partial<SaleCustomer> {
  /** The cart's lines, as they are saved. */
  bucketItems: BucketItem[];
  totals: { subtotal: number; discount: number; total: number };
}

/**
 * The route also accepts undefined, so the screen can be opened without any of these.
 */
interface CustomerSelectParams extends Pick<SessionStartInput, 'lines' | 'walkIn'> {
  returnTo?: 'Checkout';
  onStarted?: (sale: SaleCustomer) => void;
}

export const salesRoutes = {
  SalesBucket: route({ screen: () => require('./cartScreen/SalesBucketScreen').SalesBucketScreen }),
  CustomerSelect: route<CustomerSelectParams | undefined>({
    opens: 'modal',
    screen: () => require('./startSession/CustomerSelectScreen').CustomerSelectScreen,
  }),
  Checkout: route<CheckoutParams>({ screen: () => require('./checkout/CheckoutScreen').CheckoutScreen }),
  CustomProduct: route({ screen: () => require('./madeToOrder/CustomProductScreen').CustomProductScreen }),
};
