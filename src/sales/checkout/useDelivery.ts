import { useEffect, useState } from 'react';
import { useRead } from '@/ui/read/useRead';
import {
  type CheckoutDelivery,
  type DeliveryCustomer,
  forAnotherCustomer,
  NO_DELIVERY,
  prefilled,
} from './checkoutDelivery';
import { readDeliveryCustomer } from './checkoutReads';

export interface Delivery {
  delivery: CheckoutDelivery;
  /** The customer's record, once it was read. */
  customer: DeliveryCustomer | null;
  /** The customer's record is being read. */
  reading: boolean;
  change: (next: (delivery: CheckoutDelivery) => CheckoutDelivery) => void;
}

/** The delivery details. They stay when a walk-in is named; another customer has another address and phone. */
export function useDelivery(customerId: string | null): Delivery {
  const [delivery, setDelivery] = useState(NO_DELIVERY);
  const [filledFor, setFilledFor] = useState(customerId);
  // Not in an effect: the address field takes its text only once, as it is created, and would show the former customer's.
  if (filledFor !== customerId) {
    setFilledFor(customerId);
    if (filledFor) setDelivery(forAnotherCustomer);
  }
  const { data, reading } = useRead({
    question: ['customers', 'delivery', customerId],
    read: () => readDeliveryCustomer(customerId ?? ''),
    enabled: !!customerId,
    fresh: true,
    logAs: '📍 [CHECKOUT] Failed to fetch customer details:',
  });
  const customer = data ?? null;

  useEffect(() => {
    if (!customerId) console.log('📍 [CHECKOUT] No customerId available');
  }, [customerId]);
  useEffect(() => {
    if (customer) setDelivery((typed) => prefilled(typed, customer));
  }, [customer]);

  return { delivery, customer, reading, change: setDelivery };
}
