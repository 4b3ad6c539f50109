import { StackActions } from '@react-navigation/native';
import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import { createPOFromManufacturingItems, type ManufacturingPOOptions, namesOf } from '../queue/createOrder';
import type { ManufacturingQueueItem } from '../queue/queueItems';

export function useCreateOrder(items: readonly ManufacturingQueueItem[]) {
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const { canOpen } = useAccess();
  const [id] = useState(newId);
  const [isCreated, setCreated] = useState(false);

  /** The list takes the form's place, so that no way leads back to it. */
  function showOrders() {
    if (!canOpen('PurchaseOrders')) leave();
    else if (navigation.isFocused()) navigation.dispatch(StackActions.replace('PurchaseOrders'));
  }

  const [create, isSaving] = useSingleRun(async (options: ManufacturingPOOptions) => {
    try {
      const { unlinked } = await createPOFromManufacturingItems(items, options, id);
      setCreated(true);
      const stillQueued = unlinked.length
        ? `\n\nOrdered, but could not be taken out of the queue: ${namesOf(unlinked)}. Do not order again.`
        : '';
      showAlert(
        'Success',
        `Purchase order created for ${items.length} item(s)${stillQueued}`,
        [{ text: 'OK', onPress: showOrders }],
        { onDismiss: showOrders },
      );
    } catch (error) {
      console.error('Error creating purchase order:', error);
      showAlert('Error', messageOf(error, 'Failed to create purchase order'));
    }
    void readAgain(['purchasing']);
  });
  return { create, isSaving, isCreated };
}
