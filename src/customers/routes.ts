import { route } from '@/app/navigation/route';

export type CustomerCreateParams =
  | {
      /** Given when an existing customer is edited. */
      customerId?: string;
      phone?: string;
      suppressVisitLog?: boolean;
      onCustomerCreated?: (customer: object) => void;
    }
  | undefined;

export const customersRoutes = {
  Customers: route(),
  CustomerDetail: route<{ customerId: string }>(),
  CustomerCreate: route<CustomerCreateParams>({ opens: 'modal' }),
};
