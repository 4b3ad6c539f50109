import { readCart } from './cart/cart';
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

/** Looks whether the front desk has linked the walk-in to a customer meanwhile. Throws without an answer. */
export async function withLinkedCustomer(sale: SaleCustomer): Promise<SaleCustomer> {
  if (sale.customerId || !sale.sessionId) return sale;
  const { customer } = await readCart(sale.sessionId);
  return customer.id ? { ...sale, customerId: customer.id, customerName: customer.name ?? null } : sale;
}
