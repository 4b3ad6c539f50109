import { route } from '@/app/navigation/route';
import type { PhoneMatch } from './records';

type CustomerCreateParams =
  | {
      /** Given when an existing customer is edited. */
      customerId?: string;
      phone?: string;
      suppressVisitLog?: boolean;
      /** Gets the saved row, or the known customer that was chosen in its place. */
      onCustomerCreated?: (customer: PhoneMatch) => void;
    }
  | undefined;

export const customersRoutes = {
  Customers: route({ screen: () => require('./list/CustomersScreen').CustomersScreen }),
  CustomerDetail: route<{ customerId: string }>({
    screen: () => require('./overview/CustomerDetailScreen').CustomerDetailScreen,
  }),
  CustomerCreate: route<CustomerCreateParams>({
    opens: 'modal',
    screen: () => require('./form/CustomerCreateScreen').CustomerCreateScreen,
  }),
};
