/*
 * Guards the two ways out of a cart: on to checkout, or ending the session. Checkout goes through
 * cheap checks first, then waits until the cart is saved, and only then reads the lines it hands
 * over. Ending a session asks first, then has the backend end it, and afterwards reads the cart
 * and the session again.
 */
import { useRef } from 'react';
import { useAccess } from '@/app/access/access';
import { sameAccount } from '@/app/backend/accountNumber';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { useAppNavigation } from '@/app/navigation/navigation';
import { customerOfSession, type SaleCustomer, withLinkedCustomer } from '@/sales/saleCustomer';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { failureOf } from '../failedAnswer';
import { type SessionContextValue, useSession } from '../sessions/SessionContext';
import type { Cart } from './cartStore';

/** "Complete Sale", which opens the checkout, and "End session". */
export function useSaleActions(cart: Cart) {
  const navigation = useAppNavigation();
  const access = useAccess();
  const session = useSession();
  // A run keeps the `cart` of the render it began in, while this ref follows later renders.
  // Comparing the two shows whether the screen has moved to another cart during a wait.
  const latest = useRef(cart);
  latest.current = cart;

  function openCheckout(sale: SaleCustomer) {
    // The salesperson may have turned to another customer's cart while this one was being saved.
    if (latest.current !== cart || !navigation.isFocused()) return;
    // Read from the store at this moment, because `settle` may have changed lines and totals since
    // the last render.
    const { items, totals } = cart.get();
    navigation.navigate('Checkout', {
      ...sale,
      bucketItems: items,
      totals: { subtotal: totals.subtotal, discount: totals.totalDiscount, total: totals.totalAmount },
    });
  }

  const [completeSale, completing] = useSingleRun(async () => {
    if (!session.isActive) {
      showAlert('Select Customer', 'Please select a customer before checkout');
      return;
    }
    if (!access.canView('Checkout')) {
      showAlert('Access Denied', 'You do not have permission to access Checkout.');
      return;
    }
    // `settle` skips a discount that can't be read and can still answer true, so without this
    // check checkout would open with the line's earlier discount.
    const unreadable = cart.unreadableLine();
    if (unreadable) {
      showAlert(
        'Invalid Discount',
        `Enter the discount on ${unreadable.productName} as an amount in ${getTenantCurrency()}, such as 150.`,
      );
      return;
    }
    const served = customerOfSession(session);
    // The two waits don't depend on each other, so they run side by side. If the customer look-up
    // fails, the sale goes on with the customer as the session knows them.
    const [isSettled, sale] = await Promise.all([
      cart.settle(),
      withLinkedCustomer(served).catch(() => served),
    ]);
    if (!isSettled) {
      showAlert('Cart not saved', 'The last changes did not arrive. Check the cart and try again.');
      return;
    }
    if (!cart.get().items.length) return;
    // The flag is read after `settle`, since each saved change can alter whether a line needs
    // approval. "Continue" goes through `openCheckout` too, so its checks are made again after the
    // question.
    if (!cart.get().totals.requiresApproval) {
      openCheckout(sale);
      return;
    }
    showAlert(
      'Manager Approval Needed',
      'Some discounts exceed your limit. The quote will still be created, but it will be flagged and sent for manager approval.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Continue', onPress: () => openCheckout(sale) },
      ],
    );
  });

  const [endSession] = useSingleRun(async ({ sessionId }: SessionContextValue) => {
    // Remembers the account before the request. If another one is signed in when the answer comes,
    // nothing is shown or reloaded for it.
    const same = sameAccount();
    const answer = await session.endSession({
      ...(sessionId && { sessionId }),
      outcome: 'not_interested',
      outcomeNotes: 'Session ended by user',
      emptiesCart: true,
    });
    if (!same()) return;
    if (!answer.success) return tellFailure(failureOf(answer, 'Failed to end session'), 'Error');
    void cart.load();
    await session.refreshSession();
  });

  // The name in the question and the session handed to `endSession` come from the same render, so
  // the id that is sent belongs to the customer who was asked about.
  const askToEndSession = () =>
    showAlert(
      'End Session',
      `Are you sure you want to end the session with ${session.customerName || 'this customer'}?`,
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'End Session', style: 'destructive', onPress: () => void endSession(session) },
      ],
    );

  return { completeSale, completing, askToEndSession };
}
