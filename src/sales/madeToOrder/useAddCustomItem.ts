/*
 * Checks the draft, saves it as a cart line and asks the user where to go next. `add` stops at the
 * first missing thing, price before category, and otherwise passes the work to `record`, which
 * supplies the id for the write and calls back with success or refusal. Success offers a fresh
 * draft or leaving the screen.
 */
import { messageOf } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { formatCurrency } from '@/ui/amounts/money';
import { showAlert } from '@/ui/asking/alerts';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { customerOfSession } from '../saleCustomer';
import { useSession } from '../sessions/SessionContext';
import { addCustomItem } from './addCustomItem';
import { buildProductName, priceOf } from './customDraft';
import type { CustomBuilder } from './useCustomBuilder';

/**
 * Puts the finished item into the cart. Call it in the component that keeps the draft and not in the last step, which may be closed before
 * the answer comes.
 */
export function useAddCustomItem({ draft, startOver }: CustomBuilder) {
  const session = useSession();
  const leave = useLeaveScreen();
  const { record, saving } = useNewRecord();

  async function add() {
    if (priceOf(draft) <= 0) return showAlert('Price Required', 'Please enter the selling price');
    if (!draft.choices.category) return showAlert('Category Required', 'Please select a category');
    // Built once, so the question and the success message name the same item. Draft and session
    // are also those of the render in which `add` was called.
    const name = buildProductName(draft);
    await record({
      what: `“${name}” at ${formatCurrency(priceOf(draft))} for ${session.customerName || 'a walk-in customer'}`,
      write: (id) => addCustomItem(id, draft, customerOfSession(session)),
      saved: () =>
        showAlert('✅ Added to Cart', `${name} has been added to cart`, [
          { text: 'Add Another', onPress: startOver },
          { text: 'Go to Cart', onPress: leave },
        ]),
      refusal: (error) => ['Error', messageOf(error)],
    });
  }
  // `void` drops the promise, so `add` can serve directly as a press handler.
  return { add: () => void add(), adding: saving };
}

export type AddCustomItem = ReturnType<typeof useAddCustomItem>;
