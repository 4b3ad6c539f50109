/*
 * Turns the sheet's product and discount into a cart line and reports the outcome. The price is
 * taken from the discount when the button is pressed, then shown in the description and sent with
 * the session's customer. A successful answer leads to a choice between opening the cart and
 * scanning on; a failed one is thrown and ends in an error alert.
 */
import { useEffect, useRef } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { QrScanResult } from '@/inventory/codes/resolveCode';
import { addToBucketV2 } from '@/sales/cart/addToCart';
import { failureOf } from '@/sales/failedAnswer';
import { useSession } from '@/sales/sessions/SessionContext';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import type { Discount } from './useDiscount';

/** Puts one unit of the product on the sheet into the cart of the running session. */
export function useAddToCart({ productId, name }: QrScanResult, discount: Discount, closeSheet: () => void) {
  const navigation = useAppNavigation();
  const { sessionId, customerId, customerName, opportunityId } = useSession();
  const { record, saving } = useNewRecord();
  const isShown = useRef(true);
  useEffect(() => {
    // Set again here because React's strict mode runs the cleanup and then the effect once more on
    // mount, which would otherwise leave it false.
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const viewCart = () => {
    // The alert can outlast the screen, so the stack is replaced only while this screen is in
    // front. Index 1 opens the cart with the main tabs beneath it to go back to.
    if (navigation.isFocused())
      navigation.reset({ index: 1, routes: [{ name: 'MainTabs' }, { name: 'SalesBucket' }] });
  };

  async function add() {
    if (!productId) return;
    // The button stays pressable with a wrong price, so this check is what stops the sale.
    if (discount.error) return showAlert('Invalid Price', discount.error);
    const { entry, limits } = discount;
    // The unit price is the price before the discount: 10% off 800 is sent as 800, 80 and 10,
    // while the description shows 720.
    const price = {
      unitPrice: limits.basePrice,
      discountAmount: entry.amount,
      discountPercent: entry.percent,
    };
    await record({
      what: `“${name}” at ${formatCurrency(limits.basePrice - entry.amount)} for ${customerName || 'a walk-in customer'}`,
      async write(id) {
        const input = { id, productId, quantity: 1, ...price, sessionId, customerId, opportunityId };
        const answer = await addToBucketV2(input);
        console.log('[ADD TO BUCKET]', input, answer);
        // An unsuccessful answer arrives as a value, so it has to be thrown or it would count as
        // saved.
        if (!answer.success) throw failureOf(answer, 'Failed to add item');
        return answer;
      },
      saved: ({ requiresApproval }) =>
        showAlert(
          'Success',
          requiresApproval ? 'Item added - discount approval required' : 'Item added to bucket',
          [
            { text: 'View Bucket', onPress: viewCart },
            // Another product may have been scanned since, whose sheet must stay open.
            { text: 'Scan Another', onPress: () => isShown.current && closeSheet() },
          ],
        ),
      refusal: (error) => ['Error', messageOf(error)],
    });
  }
  return { addToCart: () => void add(), isAdding: saving };
}
