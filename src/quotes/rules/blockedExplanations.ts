import { allowedActions, isAllowed, type QuoteActionContext, quoteState } from './quoteStates';

/** Why an action is refused, and what to do instead. */
export interface BlockedExplanation {
  title: string;
  because: string;
  whatToDo: string;
  goTo?: BlockedLink;
  policy?: string;
}

/** A screen of the app with its params. */
export type BlockedTarget =
  [screen: 'OrderDetail', params: { orderId: string }] | [screen: 'QuoteForm', params: Record<string, never>];

interface BlockedLink {
  label: string;
  /** The same place in the web application. */
  webPath: string;
  mobile: { screen: BlockedTarget[0]; params: BlockedTarget[1] };
}

const NEW_QUOTE: BlockedLink = {
  label: 'Create a new quotation',
  webPath: '/sales/quotations?new=1',
  mobile: { screen: 'QuoteForm', params: {} },
};

const DISCOUNT_POLICY = 'Quotes above the discount limit convert only after approval.';

/** `said(' on ', date)` is " on 2026-03-05", and empty without a date. */
const said = (lead: string, value?: string | null, end = '') => (value ? lead + value + end : '');

function orderLink({ convertedOrderId: orderId, convertedOrderNumber }: QuoteActionContext) {
  if (!orderId) return {};
  const goTo: BlockedLink = {
    label: `Open Sales Order ${convertedOrderNumber ?? ''}`.trim(),
    webPath: `/sales/orders/${orderId}`,
    mobile: { screen: 'OrderDetail', params: { orderId } },
  };
  return { goTo };
}

/** Explains why the quote's state forbids an action, and what to do instead. Null when the action is allowed. */
export function explainBlocked(action: string, context: QuoteActionContext): BlockedExplanation | null {
  if (isAllowed(action, context)) return null;
  const state = quoteState(context.status);

  if (action === 'delete') {
    return {
      title: 'Quotations are never deleted',
      because:
        'A quotation is a business record of what was offered, and once converted it sits behind a sales order, its invoices and its payments.',
      whatToDo:
        'Cancel the quotation instead, with a reason. It stays visible in history and nothing downstream is destroyed.',
      ...orderLink(context),
      policy: 'Financial records are retired by status, never removed.',
    };
  }
  if (action === 'edit_design_lines') {
    const quotation = context.quoteNumber ? `Quotation ${context.quoteNumber}` : 'This quotation';
    return {
      title: 'Engineering lines are frozen',
      because: `${quotation} is ${state}. Once a quotation leaves draft the customer has seen its prices, so the design lines bound to estimates no longer change.`,
      whatToDo:
        'Cancel this quotation and quote the estimate again to change the design scope. Commercial edits (terms, notes) still follow the ordinary rules.',
      policy: 'Engineering lines change only while a quotation is a draft.',
    };
  }
  if (action === 'convert' && context.discountApprovalStatus === 'pending_approval') {
    return {
      title: 'Waiting on discount approval',
      because: 'A discount on this quotation exceeds the approval limit, and a manager has not yet decided.',
      whatToDo:
        'Wait for the approval to come through, or reduce the discount to within your limit and save the quotation again.',
      policy: DISCOUNT_POLICY,
    };
  }
  if (action === 'convert' && context.discountApprovalStatus === 'rejected') {
    return {
      title: 'Discount was rejected',
      because: 'The approver declined the discount on this quotation.',
      whatToDo: 'Reduce the discount to within your limit, save the quotation, and convert it again.',
      policy: DISCOUNT_POLICY,
    };
  }
  if (state === 'converted') return explainConverted(action, context);
  if (state === 'cancelled') {
    const { cancelledAt, cancelledByName, cancellationReason } = context;
    return {
      title: 'This quotation was cancelled',
      because: `It was cancelled${said(' on ', cancelledAt)}${said(' by ', cancelledByName)}.${said(' Reason: ', cancellationReason, '.')}`,
      whatToDo: 'Create a new quotation to re-quote this customer.',
      goTo: NEW_QUOTE,
      policy: 'A cancelled quotation is kept as history and never reopened.',
    };
  }
  if (state === 'rejected') {
    return {
      title: 'The customer declined this offer',
      because:
        'This quotation was marked rejected, and a declined offer is kept unchanged as the record of what was turned down.',
      whatToDo: 'Create a new quotation for a revised offer.',
      goTo: NEW_QUOTE,
      policy: 'A rejected quotation is history, not a draft.',
    };
  }
  if (state === 'expired' && action === 'convert') {
    return {
      title: 'This quotation has expired',
      because: `Its validity lapsed${said(' on ', context.validUntil)}, so the pricing may no longer be current.`,
      whatToDo:
        'Edit the quotation to extend its validity date — that returns it to Sent — or create a new quotation at today’s prices.',
      policy: 'An expired quotation is re-validated before it commits anything.',
    };
  }
  const available = allowedActions(context).join(', ') || 'viewing, sharing and downloading only';
  return {
    title: 'Not available at this stage',
    because: `A quotation in ${context.status} status does not support “${action}”.`,
    whatToDo: `Available here: ${available}.`,
    policy: 'Quotation actions follow the lifecycle order.',
  };
}

function explainConverted(action: string, context: QuoteActionContext): BlockedExplanation {
  const order = context.convertedOrderNumber || 'the sales order it created';
  const link = orderLink(context);
  if (action === 'convert') {
    return {
      title: 'Already converted',
      because: `This quotation was already converted to ${order}. A quotation converts once.`,
      whatToDo: 'Open the existing sales order — that is the live record of this sale.',
      ...link,
      policy: 'One quotation produces at most one sales order.',
    };
  }
  if (action === 'cancel') {
    return {
      title: 'Cancel the sales order instead',
      because: `This quotation has a live sales order against it (${order}).`,
      whatToDo:
        'Cancel the sales order. Cancelling there reverses the commitment properly; the quotation stays as the record of what the customer accepted.',
      ...link,
      policy: 'Commitment lives on the order, so it is released on the order.',
    };
  }
  return {
    title: 'This quotation is locked',
    because: `It was converted to ${order}, and is now the historical record of what the customer accepted.`,
    whatToDo: 'To add products, change quantities or adjust pricing, amend the sales order instead.',
    ...link,
    policy: 'A converted quotation is frozen; the order carries the commitment.',
  };
}
