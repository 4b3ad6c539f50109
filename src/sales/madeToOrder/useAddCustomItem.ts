import { useRef } from 'react';
import { newId } from '@/app/backend/ids';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { addToBucketV2 } from '../cart/addToCart';
import { useSession } from '../sessions/SessionContext';
import { buildProductName, generateCustomSku, priceOf, specOf } from './customDraft';
import type { CustomBuilder } from './useCustomBuilder';

/** Puts the finished item into the cart. */
export function useAddCustomItem({ draft, startOver }: CustomBuilder) {
  const { sessionId, customerId, opportunityId } = useSession();
  const leave = useLeaveScreen();
  // The same draft keeps its id, so that a second try after a lost answer adds no second line.
  const attempt = useRef({ draft, id: newId() });
  if (attempt.current.draft !== draft) attempt.current = { draft, id: newId() };

  const [add, adding] = useSingleRun(async () => {
    const price = priceOf(draft);
    if (price <= 0) {
      showAlert('Price Required', 'Please enter the selling price');
      return;
    }
    if (!draft.choices.category) {
      showAlert('Category Required', 'Please select a category');
      return;
    }
    const name = buildProductName(draft);
    const answer = await addToBucketV2({
      productId: null,
      quantity: draft.quantity,
      sessionId,
      customerId,
      opportunityId,
      lineId: attempt.current.id,
      customProduct: {
        product_id: null,
        product_name: name,
        sku: generateCustomSku(draft),
        quantity: draft.quantity,
        unit_price: price,
        cost_price: draft.costPrice ?? 0,
        discount_percent: 0,
        is_custom: true,
        custom_data: specOf(draft),
      },
    });
    if (!answer.success) {
      console.error('Failed to add custom product:', answer.error);
      showAlert('Error', answer.error || 'Failed to add to cart');
      return;
    }
    showAlert('✅ Added to Cart', `${name} has been added to cart`, [
      { text: 'Add Another', onPress: startOver },
      { text: 'Go to Cart', onPress: leave },
    ]);
  });
  return { add: () => void add(), adding };
}
