/*
 * Sends the order form and deals with the outcome. `create` hands the write to `useNewRecord`,
 * which supplies the id; success opens an alert that leads on to the list of orders, and a refusal
 * gives an error text. Afterwards the purchasing reads are asked for again.
 */
import { StackActions } from '@react-navigation/native';
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { withCode } from '@/ui/words';
import { createPOFromManufacturingItems, type ManufacturingPOOptions } from '../queue/createOrder';
import type { ManufacturingQueueItem } from '../queue/queueItems';

export function useCreateOrder(items: readonly ManufacturingQueueItem[]) {
  const navigation = useAppNavigation();
  const { record, saving } = useNewRecord();
  // Set before the alert opens and never reset, since the form is meant to be replaced and not
  // sent twice.
  const [isCreated, setCreated] = useState(false);

  /** Replaces the form with the list of orders, so that "back" can't lead to a form that has been sent. */
  function showOrders() {
    // Both the OK button and dismissing the alert lead here. Once the form has lost focus, a
    // further call does nothing, so it can't replace some other screen.
    if (navigation.isFocused()) navigation.dispatch(StackActions.replace('PurchaseOrders'));
  }

  async function create(options: ManufacturingPOOptions, supplier: string) {
    const goods = items.map((item) => withCode(item.product_name, item.sales_order_number)).join(', ');
    await record({
      what: `the order of ${goods} to ${supplier}`,
      write: (id) => createPOFromManufacturingItems(items, options, id),
      saved() {
        setCreated(true);
        showAlert(
          'Success',
          `Purchase order created for ${items.length} item(s)`,
          [{ text: 'OK', onPress: showOrders }],
          { onDismiss: showOrders },
        );
      },
      refusal: (error) => ['Error', messageOf(error, 'Failed to create purchase order')],
    });
    // Not awaited, so `create` ends without waiting for the lists to be read.
    void readAgain(['purchasing']);
  }
  return { create, saving, isCreated };
}
