import type { CurrentSession } from './sessions/sessionState';

/** Whom a cart is for. Session, customer and opportunity always travel together, so that no two customers get mixed. */
export interface SaleCustomer {
  sessionId: string | null;
  /** Null for a walk-in. */
  customerId: string | null;
  customerName: string | null;
  opportunityId: string | null;
}

export const customerOfSession = ({
  sessionId,
  customerId,
  customerName,
  opportunityId,
}: CurrentSession): SaleCustomer => ({ sessionId, customerId, customerName, opportunityId });
