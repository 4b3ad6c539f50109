import { useEffect, useState } from 'react';
import { type CheckoutDelivery, type DeliveryCustomer, NO_DELIVERY, prefilled } from './checkoutDelivery';
import { readDeliveryCustomer } from './checkoutReads';

export interface Delivery {
  delivery: CheckoutDelivery;
  /** The customer's record, once it was read. */
  customer: DeliveryCustomer | null;
  /** The record is on its way; nothing of it is known yet. */
  reading: boolean;
  change: (next: (delivery: CheckoutDelivery) => CheckoutDelivery) => void;
}

/** The delivery details of one customer. Nothing of them stays when the quote turns to another one. */
export function useDelivery(customerId: string | null): Delivery {
  const [delivery, setDelivery] = useState(NO_DELIVERY);
  const [customer, setCustomer] = useState<DeliveryCustomer | null>(null);
  const [reading, setReading] = useState(customerId !== null);

  useEffect(() => {
    let current = true;
    setDelivery(NO_DELIVERY);
    setCustomer(null);
    setReading(customerId !== null);
    if (!customerId) {
      console.log('📍 [CHECKOUT] No customerId available');
      return;
    }
    void readDeliveryCustomer(customerId).then((record) => {
      if (!current) return;
      setReading(false);
      if (!record) return;
      setCustomer(record);
      setDelivery((typed) => prefilled(typed, record));
    });
    return () => {
      current = false;
    };
  }, [customerId]);

  return { delivery, customer, reading, change: setDelivery };
}
