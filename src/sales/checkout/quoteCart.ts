import { commitRecord } from '@/app/backend/commit/commitRecord';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { answerOf, check, mayFail, textWith, type Write } from '@/app/backend/commit/writes';
import { causeOf } from '@/app/backend/failures';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import type { QuoteCreateInput, QuoteRecord } from '@/quotes/quoteRecords';
import { deriveQuoteHeaderTotals } from '@/quotes/rules/lineArithmetic';
import { approvalWrites, hasAsked } from '@/quotes/service/quoteApproval';
import { quoteWrites } from '@/quotes/service/quotes';
import type { BucketItem } from '../cart/bucketItems';
import { readCart, removalOf } from '../cart/cart';
import type { SaleCustomer } from '../saleCustomer';
import { endOfSession } from '../sessions/sessions';

export interface CheckedOutCart {
  items: BucketItem[];
  /** The customer of the quote, and their session, whose cart it is. */
  sale: SaleCustomer;
  /** Lines, tax, delivery, validity and notes, as chosen at checkout. */
  terms: Partial<QuoteCreateInput>;
  totalDiscount: number;
}

/** Thrown when the cart has changed since the checkout was opened. No quote was made. */
export class CartChanged extends Error {
  constructor(
    message = 'The cart no longer holds these items as they are shown here. Another phone may have changed or quoted them: go back to the cart.',
  ) {
    super(message);
  }
}

/**
 * Turns a cart into a draft quote, in one commit with what follows from it: the approvers are asked about discounts over the limit,
 * the cart is emptied and its session ends. Answers whether anybody could be asked.
 */
export async function quoteCart(id: string, checkout: CheckedOutCart) {
  const { sale, terms, items } = checkout;
  // Undefined for a walk-in: the front desk may link them to a customer between two tries, which doesn't make it another quote.
  const entered = { ...terms, id, customer_id: sale.customerId ?? undefined };
  const { row, answers } = await commitRecord<QuoteRecord>(
    { table: 'quotes', entered, subject: ['customer_id', 'items', 'tax_percentage'] },
    () => writesOf(id, checkout),
  ).catch((error) => {
    if (!causeOf(error, AlreadyRecorded)) throw error;
    // The earlier press has emptied the cart, so there is nothing to make another quote of.
    throw new CartChanged(
      'Your earlier press has saved this cart as a quote. Open the quote to change it: what you have changed here since is not in it.',
    );
  });
  return { quote: row, isFlagged: items.some(isFlagged), isAsked: hasAsked(answers) };
}

async function writesOf(id: string, checkout: CheckedOutCart): Promise<Write[]> {
  const { items } = checkout;
  // Reads the number that the backend has given to the new quote.
  const numbered = check('quotes', { id }, {});
  const quoteNumber = answerOf(numbered, 'after', 'quote_number');
  const [{ quote, ended }, approval] = await Promise.all([
    quoteOfCart(id, checkout),
    approvalOf(id, checkout, quoteNumber),
  ]);
  const outcomeNotes = textWith`Quote ${quoteNumber} created`;
  return [
    ...items.map(isAsShown),
    ...quote,
    numbered,
    ...approval,
    ...removalOf(items),
    // The quote is kept even if its session can't be ended.
    ...(ended ? [mayFail([endOfSession({ sessionId: ended, outcome: 'quoted', outcomeNotes })])] : []),
  ];
}

/** Checks that the cart line is still as the checkout shows it, since the salesperson may have changed or quoted it on another phone. */
const isAsShown = ({ id, quantity }: BucketItem) =>
  check('sales_bucket', { id }, { status: 'active', quantity });

async function quoteOfCart(id: string, { items, sale, terms, totalDiscount }: CheckedOutCart) {
  const { userId, companyId } = getUserAndCompany();
  // The front desk may have linked the walk-in to a customer meanwhile, so the customer is read with the cart.
  const { items: lines, customer } = await readCart(sale.sessionId);
  const isUnchanged = ({ id, quantity, discountAmount }: BucketItem) =>
    lines.some(
      (line) => line.id === id && line.quantity === quantity && line.discount_amount === discountAmount,
    );
  if (!items.every(isUnchanged)) throw new CartChanged();

  const quote = await quoteWrites({
    ...terms,
    id,
    company_id: companyId,
    customer_id: sale.customerId ?? customer.id,
    customer_name: sale.customerId ? sale.customerName : customer.name,
    opportunity_id: sale.opportunityId,
    discount_amount: totalDiscount,
    created_by: userId,
    discount_approval_status: items.some(isFlagged) ? 'pending_approval' : null,
  });

  // A session whose cart has other lines goes on.
  const isOver = lines.every((line) => items.some((item) => item.id === line.id));
  return { quote, ended: isOver ? sale.sessionId : null };
}

const isFlagged = (item: BucketItem) => item.requiresApproval;

/** The request to the approvers; empty when no discount needs one, or when there is nobody to ask. */
async function approvalOf(
  id: string,
  { items, sale, terms, totalDiscount }: CheckedOutCart,
  quoteNumber: string,
): Promise<Write[]> {
  const flagged = items.filter(isFlagged);
  if (!flagged.length) return [];
  const { userId, companyId } = getUserAndCompany();
  const quote = {
    id,
    company_id: companyId,
    quote_number: quoteNumber,
    // Must be the quote's own total. A request over another total is taken for one made before the quote was edited.
    ...deriveQuoteHeaderTotals(terms.items ?? [], { ...terms, discount_amount: totalDiscount }),
  };
  const discounts = {
    items: flagged,
    bucketItemIds: flagged.map((item) => item.id),
    ...(sale.sessionId && { sessionId: sale.sessionId }),
  };
  return approvalWrites(quote, userId, discounts);
}
