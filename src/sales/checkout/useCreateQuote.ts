import { usePreventRemove } from '@react-navigation/native';
import { useRef } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { getCurrentCompanyId, getCurrentUserId } from '@/app/backend/client';
import { tryTwice } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { approvalLines } from '@/approvals/discounts/discountRequest';
import type { QuoteCreateInput, QuoteRecord } from '@/quotes/quoteRecords';
import { askForApproval } from '@/quotes/service/quoteApproval';
import { tellOfApproval } from '@/quotes/tellOfApproval';
import { type SaleCustomer, withLinkedCustomer } from '@/sales/saleCustomer';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import type { BucketItem } from '../cart/bucketItems';
import { useSession } from '../sessions/SessionContext';
import { quoteCart } from './cartQuote';
import { areStillInCart, emptyQuotedCart, holdsLines } from './placeQuote';

interface Sale {
  sale: SaleCustomer;
  items: BucketItem[];
  totalDiscount: number;
  /** What the salesperson has settled at checkout. */
  terms: Partial<QuoteCreateInput>;
}

/** Turns a checked-out cart into a quote, with all that follows: approval, empty cart, ended session, the list of quotes. */
export function useCreateQuote({ sale: shown, items, totalDiscount, terms }: Sale) {
  const navigation = useAppNavigation();
  const session = useSession();
  const { sessionId: cartSession, customerId: cartCustomer } = useRouteParams('Checkout');
  const finished = useRef(false);
  const flagged = items.filter((item) => item.requiresApproval);

  async function write(companyId: string): Promise<QuoteRecord | null> {
    try {
      const sale = await withLinkedCustomer(shown);
      return await quoteCart({
        ...terms,
        company_id: companyId,
        customer_id: sale.customerId,
        customer_name: sale.customerName,
        opportunity_id: sale.opportunityId,
        quote_date: tenantToday(),
        discount_amount: totalDiscount,
        created_by: getCurrentUserId(),
        discount_approval_status: flagged.length > 0 ? 'pending_approval' : null,
      });
    } catch (error) {
      console.error('🧾 [CREATE QUOTE] Failed:', error);
      tellFailure(error, 'Error');
      return null;
    }
  }

  async function closeSale({ quote_number }: QuoteRecord) {
    if (!(await emptyQuotedCart(items))) {
      showAlert(
        'Cart not emptied',
        `Quote ${quote_number} exists, but its items are still in the cart. Please remove them by hand.`,
      );
    }
    // A walk-in who has given a name only here has a session under that name too.
    const visits = new Set([shown.sessionId, cartCustomer ? null : cartSession]);
    await Promise.all([...visits].map((sessionId) => sessionId && endVisit(sessionId, quote_number)));
  }

  async function endVisit(sessionId: string, quoteNumber: string) {
    // After "Change" it is the session of a customer who may be filling a cart of their own.
    if ((await holdsLines(sessionId)) ?? sessionId !== cartSession) return;
    const outcomeNotes = `Quote ${quoteNumber} created`;
    const ended = await tryTwice(
      async () => (await session.endSession({ sessionId, outcome: 'quoted', outcomeNotes })).success,
    );
    console.log('🧾 [CREATE QUOTE] Session ended:', ended);
  }

  const [createQuote, creating] = useSingleRun(async () => {
    const companyId = getCurrentCompanyId();
    if (!companyId) {
      showAlert('Error', 'Company context not found');
      return;
    }
    const same = sameAccount();
    if (!(await areStillInCart(items, cartSession))) {
      showAlert(
        'Cart changed',
        'The cart no longer holds these items as they are shown here. Another phone may have changed or quoted them: go back to the cart.',
      );
      return;
    }
    const quote = await write(companyId);
    if (!quote) return;
    console.log('🧾 [CREATE QUOTE] Created:', quote.quote_number);
    const asked =
      quote.discount_approval_status === 'pending_approval' &&
      (await askForApproval(quote, quote.created_by, {
        ...approvalLines(flagged),
        ...(shown.sessionId && { sessionId: shown.sessionId }),
      }));
    // The next employee on this phone has a cart and a session of their own.
    if (!same()) return;
    if (asked) tellOfApproval('Created', quote, asked);
    await closeSale(quote);
    finished.current = true;
    navigation.reset({ index: 1, routes: [{ name: 'MainTabs' }, { name: 'Quotes' }] });
  });

  // Nobody leaves while the quote is half made.
  usePreventRemove(creating, ({ data }) => {
    if (finished.current) navigation.dispatch(data.action);
  });

  return { createQuote: () => void createQuote(), creating };
}
