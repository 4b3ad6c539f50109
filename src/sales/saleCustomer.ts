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

/** The same sale for the customer to whom the front desk may have linked its walk-in meanwhile. Throws when that can't be read. */
export async function withLinkedCustomer(sale: SaleCustomer): Promise<SaleCustomer> {
  if (sale.customerId || !sale.sessionId) return sale;
  const { customer } = await readCart(sale.sessionId);
  return customer.id ? { ...sale, customerId: customer.id, customerName: customer.name ?? null } : sale;
}
