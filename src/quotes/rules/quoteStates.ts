/** Every state that a quote can carry. */
const QUOTE_STATES = [
  'draft',
  'sent',
  'accepted',
  'rejected',
  'expired',
  'converted',
  'cancelled',
  'viewed',
  'revised',
] as const;

const QUOTE_ACTIONS = [
  'edit',
  'send',
  'accept',
  'reject',
  'convert',
  'cancel',
  'delete',
  'edit_design_lines',
] as const;

export type QuoteAction = (typeof QUOTE_ACTIONS)[number];

/** The facts about one quote that decide what may be done with it. */
export interface QuoteActionContext {
  status: string;
  discountApprovalStatus?: string | null;
  convertedOrderId?: string | null;
  convertedOrderNumber?: string | null;
  validUntil?: string | null;
  quoteNumber?: string | null;
  cancelledAt?: string | null;
  cancelledByName?: string | null;
  cancellationReason?: string | null;
}

const ALIASES: Readonly<Record<string, string>> = { viewed: 'sent', revised: 'draft' };

const ALLOWED: Readonly<Record<string, readonly QuoteAction[]>> = {
  draft: ['edit', 'edit_design_lines', 'send', 'convert', 'cancel'],
  sent: ['edit', 'accept', 'reject', 'convert', 'cancel'],
  accepted: ['edit', 'convert', 'cancel'],
  rejected: ['cancel'],
  expired: ['edit', 'cancel'],
};

type StateFacts = Pick<QuoteActionContext, 'status' | 'discountApprovalStatus'>;

/** The state that the rules go by: "viewed" is a sent quote, "revised" a draft. */
export const quoteState = (status: string) => ALIASES[status] ?? status;

/** The stored statuses of the quotes on which an action is open. */
export const statusesAllowing = (action: QuoteAction) =>
  QUOTE_STATES.filter((status) => ALLOWED[quoteState(status)]?.includes(action));

/** A discount that waits for its approval, or was refused, keeps the quote from becoming an order. */
export function allowedActions({ status, discountApprovalStatus }: StateFacts): QuoteAction[] {
  const undecided = discountApprovalStatus === 'pending_approval' || discountApprovalStatus === 'rejected';
  return (ALLOWED[quoteState(status)] ?? []).filter((action) => action !== 'convert' || !undecided);
}

export const isAllowed = (action: string, context: StateFacts) =>
  allowedActions(context).some((allowed) => allowed === action);
