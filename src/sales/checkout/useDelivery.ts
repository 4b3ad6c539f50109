import { useEffect, useState } from 'react';
import { useRead } from '@/ui/read/useRead';
import { type CheckoutDelivery, type DeliveryCustomer, NO_DELIVERY, prefilled } from './checkoutDelivery';
import { readDeliveryCustomer } from './checkoutReads';

export interface Delivery {
  delivery: CheckoutDelivery;
  /** The customer's record, once it was read. */
  customer: DeliveryCustomer | null;
  /** The customer's record is being read. */
  reading: boolean;
  change: (next: (delivery: CheckoutDelivery) => CheckoutDelivery) => void;
}

/** The delivery details. Another customer starts with empty ones. */
export function useDelivery(customerId: string | null): Delivery {
  const [delivery, setDelivery] = useState(NO_DELIVERY);
  const { data, reading } = useRead({
    question: ['customers', 'delivery', customerId],
    read: () => readDeliveryCustomer(customerId ?? ''),
    enabled: !!customerId,
    fresh: true,
  });
  const customer = data ?? null;

  useEffect(() => {
    setDelivery(NO_DELIVERY);
    if (!customerId) console.log('📍 [CHECKOUT] No customerId available');
  }, [customerId]);
  useEffect(() => {
    if (customer) setDelivery((typed) => prefilled(typed, customer));
  }, [customer]);

  return { delivery, customer, reading, change: setDelivery };
}
