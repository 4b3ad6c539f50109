/*
 * Writes the cart as a quote through `useNewRecord`, then refreshes the sales session and resets
 * the navigation to the quotes. Removal of the screen is held back while the write runs, except
 * for the one that success itself brings about.
 */
import { usePreventRemove } from '@react-navigation/native';
import { useRef } from 'react';
import { causeOf, messageOf } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { tellOfApproval } from '@/quotes/tellOfApproval';
import { formatCurrency } from '@/ui/amounts/money';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSession } from '../sessions/SessionContext';
import { CartChanged, type CheckedOutCart, quoteCart } from './quoteCart';

/** Turns a checked-out cart into a quote, and leads to the list of quotes. */
export function useCreateQuote(checkout: CheckedOutCart, total: number) {
  const navigation = useAppNavigation();
  const session = useSession();
  // A ref and not state, so the guard below sees the change at once, without a render in between.
  const finished = useRef(false);
  const { record, saving } = useNewRecord();

  const createQuote = () =>
    record({
      what: `the quote for ${checkout.sale.customerName || 'a walk-in customer'} over ${formatCurrency(total)}`,
      write: (id) => quoteCart(id, checkout),
      // `finished` has to be set before the reset, which removes this screen while `saving` may
      // still be true. The refresh isn't awaited, so it doesn't delay the way to the quotes.
      saved({ quote, isFlagged, isAsked }) {
        if (isFlagged) tellOfApproval('Created', quote, isAsked ? 'asked' : 'no approvers');
        void session.refreshSession();
        finished.current = true;
        navigation.reset({ index: 1, routes: [{ name: 'MainTabs' }, { name: 'Quotes' }] });
      },
      // A changed cart is told in its own words; other failures get a prefix.
      refusal: (error) =>
        causeOf(error, CartChanged)
          ? ['Cart changed', messageOf(error)]
          : ['Error', `Failed to create quote: ${messageOf(error, 'Unknown error')}`],
    });

  // Keeps the screen open until the answer is there, which leads to the quotes.
  usePreventRemove(saving, ({ data }) => {
    if (finished.current) navigation.dispatch(data.action);
  });

  return { createQuote: () => void createQuote(), creating: saving };
}
