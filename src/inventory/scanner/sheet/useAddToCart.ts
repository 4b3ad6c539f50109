/*
 * Returns the action behind the sheet's add button: it checks the discount, sends one unit through
 * `addUnit` and reports the outcome in an alert. Two refs outlive single renders: one carries an
 * unsettled try to the next press, the other tells whether the sheet is still there.
 */
import { useEffect, useRef } from 'react';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useSession } from '@/sales/sessions/SessionContext';
import { showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { addUnit, type OpenTry } from './addUnit';
import type { Discount } from './useDiscount';

/** Puts one unit of the product on the sheet into the cart of the running session. */
export function useAddToCart(productId: string | undefined, discount: Discount, closeSheet: () => void) {
  const navigation = useAppNavigation();
  const { canOpen } = useAccess();
  const { sessionId, customerId, opportunityId } = useSession();
  // `addUnit` writes into this object. If the cart held 2 units before a lost answer and holds 3
  // at the next press, that press counts as added and sends nothing.
  const open = useRef<OpenTry>({});
  const isShown = useRef(true);
  useEffect(() => {
    // Set again here because React may run an effect's cleanup and then the effect once more.
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const viewCart = () => {
    // The reset puts the cart on top of the main tabs, so going back leads there.
    if (navigation.isFocused())
      navigation.reset({ index: 1, routes: [{ name: 'MainTabs' }, { name: 'SalesBucket' }] });
  };

  return useSingleRun(async () => {
    if (!productId) return;
    if (discount.error) return showAlert('Invalid Price', discount.error);
    const { entry, limits } = discount;
    const price = {
      unitPrice: limits.basePrice,
      discountAmount: entry.amount,
      discountPercent: entry.percent,
    };
    const input = { productId, quantity: 1, ...price, sessionId, customerId, opportunityId };
    const answer = await addUnit(input, open.current);
    console.log('[ADD TO BUCKET]', input, answer);
    if (!answer.success) return showAlert('Error', answer.error || 'Failed to add item');
    showAlert(
      'Success',
      answer.requiresApproval ? 'Item added - discount approval required' : 'Item added to bucket',
      [
        ...(canOpen('SalesBucket') ? [{ text: 'View Bucket', onPress: viewCart }] : []),
        // By now another product's sheet may be open.
        { text: 'Scan Another', onPress: () => isShown.current && closeSheet() },
      ],
    );
  });
}
